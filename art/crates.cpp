// Supply crates: a lid with a sign that opens at its lower edge, over a lower half.
#include "art/lib/recipe.h"

namespace {

using Sign = void (*)(Canvas& canvas, float squeeze, float middle);

// Signs lie on the lid and get narrower with it as it rises.
void gun_sign(Canvas& canvas, float squeeze, float middle) {
    const Shape gun = box(1, -4, 14, 3.4f, 1) | box(-8, 3.5f, 3.2f, 7, 1, 14) |
                      rim(ellipse(-1.5f, 1.5f, 3.2f, 3), 1) | box(13, -8, 1.4f, 1.4f);
    canvas.paint(placed(stretched(gun, 1, squeeze), 0, middle), grey(.22f));
}

void cartridge_sign(Canvas& canvas, float squeeze, float middle) {
    for (int i = -1; i <= 1; ++i) {
        const Shape shell = box(0, 3, 2.8f, 7, .8f) | ellipse(0, -5, 2.8f, 5);
        canvas.paint(placed(stretched(shell, 1, squeeze), float(i) * 8, middle), grey(.22f));
        canvas.paint(placed(stretched(box(0, 8, 3.4f, 1.2f), 1, squeeze), float(i) * 8, middle), grey(.5f));
    }
}

void supply_sign(Canvas& canvas, float squeeze, float middle) {
    const Shape vest =
        polygon({{-10, -9}, {-5, -9}, {-3, -4}, {3, -4}, {5, -9}, {10, -9}, {10, 9}, {-10, 9}}, 1.4f);
    canvas.paint(placed(stretched(vest, 1, squeeze), 0, middle), grey(.22f));
    canvas.paint(placed(stretched(box(0, 2.4f, 6, 1.3f) | box(0, 2.4f, 1.3f, 5), 1, squeeze), 0, middle),
                 grey(.78f));
}

// Frame 0 lies shut, frame 7 stands up at the hinge, its upper edge.
void lid(Canvas& canvas, int frame, Sign sign) {
    const float open = smoothstep(0, 7, float(frame)), squeeze = 1 - .86f * open;
    const float top = -31, half = 31 * squeeze, middle = top + half, lift = 14 + 24 * open;
    canvas.put(box(0, middle, 31, half, 3), {grey(.80f - .12f * open), lift, 2.4f, 3, 1.1f, .2f});
    const Shape panel = box(0, middle, 25, std::max(.5f, half - 6 * squeeze), 2);
    canvas.emboss(panel, -1.4f, 1.2f, .06f);
    for (const float side : {-1.f, 1.f}) {
        canvas.put(box(side * 28, middle, 2.4f, half - .8f, 1),
                   {grey(.62f), lift + 1, 1, 1, .5f, .3f});  // bands
        canvas.put(box(side * 15, top + 62 * squeeze - 2, 3.4f, 2, .8f),
                   {grey(.44f), lift + 2, 1, 1.4f, .6f, .6f});  // latches
    }
    sign(canvas, squeeze, middle);
}

void lower_half(Canvas& canvas, float half) {
    canvas.put(box(0, 0, half, half, 4), {grey(.62f), 10, 2, 3, 1.1f, .2f});
    canvas.put(box(0, 0, 28, 28, 2), {grey(.20f), 3});
    for (int i = 0; i < 5; ++i)  // what is in it, wrapped
        canvas.put(box(-20 + float(i) * 10, 0, 4, 23, 1.6f), {grey(i % 2 ? .46f : .56f), 7, 2.6f, 3, .8f});
    for (const float y : {-12.f, 12.f}) canvas.put(box(0, y, 25, 1.5f, .6f), {grey(.34f), 8, .8f, .8f, .4f});
}

}  // namespace

static const Family crates("crates.cpp", [](Recipes& recipes) {
    recipes.paint("box_weapon", looks::grey, [](Canvas& canvas, int frame) { lid(canvas, frame, gun_sign); });
    recipes.paint("box_ammo", looks::grey, [](Canvas& canvas, int frame) {
        lower_half(canvas, 31);  // it is drawn without a lower half of its own
        lid(canvas, frame, cartridge_sign);
    });
    recipes.paint("box_item", looks::grey,
                  [](Canvas& canvas, int frame) { lid(canvas, frame, supply_sign); });
    recipes.paint("box_base", looks::grey, [](Canvas& canvas, int) { lower_half(canvas, 33.2f); });
});
