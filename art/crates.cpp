// Supply crates: a lid with a sign that opens at its lower edge, over a lower half.
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// Signs lie on a plate of the lid and get narrower with it as it rises.
using Sign = void (*)(Canvas& canvas, float squeeze, float middle, float height);

void plate(Canvas& canvas, float squeeze, float middle, float height, Colour colour) {
    canvas.put(box(0, middle, 17, 14 * squeeze, 2), {colour, height, 1, 1.4f, .8f, .1f});
}

void gun_sign(Canvas& canvas, float squeeze, float middle, float height) {
    plate(canvas, squeeze, middle, height, paper);
    const Shape gun = box(1, -4, 14, 3.4f, 1) | box(-8, 3.5f, 3.2f, 7, 1, 14) |
                      rim(ellipse(-1.5f, 1.5f, 3.2f, 3), 1) | box(13, -8, 1.4f, 1.4f);
    canvas.paint(placed(stretched(gun, 1, squeeze), 0, middle), black);
}

void cartridge_sign(Canvas& canvas, float squeeze, float middle, float height) {
    plate(canvas, squeeze, middle, height, iron);
    for (int i = -1; i <= 1; ++i) {
        const auto part = [&](const Shape& shape) {
            return placed(stretched(shape, 1, squeeze), float(i) * 10, middle);
        };
        canvas.put(part(box(0, -3, 2.8f, 3) | ellipse(0, -6, 2.8f, 5)),
                   {hex(0xC8693A), height + 2, 2.4f, 2.4f, .7f, .7f});
        canvas.put(part(box(0, 4, 3.4f, 6, .6f)), {brass, height + 2.4f, 2.8f, 2.8f, .7f, .8f});
        canvas.paint(part(box(0, 8, 3.4f, .6f)), brass * .5f);
    }
}

void supply_sign(Canvas& canvas, float squeeze, float middle, float height) {
    plate(canvas, squeeze, middle, height, paper);
    const Shape vest =
        polygon({{-10, -9}, {-5, -9}, {-3, -4}, {3, -4}, {5, -9}, {10, -9}, {10, 9}, {-10, 9}}, 1.4f);
    canvas.paint(placed(stretched(vest, 1, squeeze), 0, middle), hex(0x3B6E9E));
    canvas.paint(placed(stretched(box(0, 2.4f, 6, 1.3f) | box(0, 2.4f, 1.3f, 5), 1, squeeze), 0, middle),
                 paper);
}

// Frame 0 lies shut, frame 7 stands up at the hinge, its upper edge. The game colours the boards; straps,
// corners and sign keep their own colours.
void lid(Canvas& canvas, int frame, Sign sign) {
    const float open = smoothstep(0, 7, float(frame)), squeeze = 1 - .86f * open;
    const float top = -31, half = 31 * squeeze, middle = top + half, lift = 14 + 24 * open;
    const auto at = [&](float y) { return middle + y * squeeze; };  // of the shut lid, from its middle
    canvas.put(box(0, middle, 31, half, 3), {grey(.80f - .12f * open), lift, 2.4f, 3, 1.1f, .2f, 0, 1});
    for (const float y : {-15.5f, 0.f, 15.5f}) canvas.line({-30, at(y)}, {30, at(y)}, .7f, 1.4f, .5f);
    for (const float side : {-1.f, 1.f}) {
        canvas.put(box(side * 22, middle, 2.8f, half - .4f, .8f), {dark_steel, lift + 1, 1, 1.2f, .7f, .5f});
        for (const float y : {-25.f, 25.f}) {
            canvas.put(box(side * 26.4f, at(y), 4.2f, 5.6f * squeeze, 1.4f),
                       {steel, lift + 1.4f, 1, 1.4f, .7f, .6f});
            canvas.paint(ellipse(side * 27, at(y), 1.3f, 1.3f * squeeze), black);
        }
        canvas.put(box(side * 22, at(28.5f), 4.2f, 2.6f * squeeze, .8f),
                   {steel, lift + 2, 1, 1.4f, .7f, .7f});  // latches
    }
    sign(canvas, squeeze, middle, lift + 1);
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
    const std::pair<const char*, Sign> trims[] = {
        {"box_weapon_trim", gun_sign}, {"box_ammo_trim", cartridge_sign}, {"box_item_trim", supply_sign}};
    for (const auto& [name, sign] : trims)
        recipes.compose(name, [sign = sign](const SpriteRow& row, int frame) {
            Canvas canvas(row);
            lid(canvas, frame, sign);
            return plain_part(shade(canvas, looks::prop));
        });
});
