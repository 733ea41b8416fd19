// Family houses and the farm's sheds: tiled roofs, chimneys, terraces. Their fronts look to the right.
#include "art/lib/house.h"
#include "art/lib/noise.h"

namespace {

using namespace on_roof;

// Of two floors: glass doors to the garden, windows between shutters, and a wall of boards below the eaves.
constexpr Colour plaster{1, .96f, .88f};
// What home() hands to paint_house() for one house. front() fills the members in the order they
// are declared, so a new member must be added in both places.
struct Front {
    Facade storey, ground, eaves;
};
// Only the trim differs from house to house, and the boards below the eaves take none. Each call
// builds a whole new Front.
constexpr Front front(Colour trim) {
    return {{.style = Facade::Style::shutters,
             .bay = 34,
             .window = 11,
             .wall = .92f,
             .paint = plaster,
             .lit = 4,
             .trim = trim},
            {.style = Facade::Style::shutters,
             .bay = 40,
             .window = 16,
             .wall = .92f,
             .paint = plaster,
             .lit = 3,
             .slab = 2.4f,
             .trim = trim,
             .doors = true},
            {.style = Facade::Style::boards, .wall = .93f, .paint = plaster, .slab = 0}};
}

// The game's tint is nearly white here, so that roofs show their own colours.
constexpr Colour terracotta = hex(0xFF7F58), brick = hex(0xE8644C), slate = hex(0x8FB0D8),
                 ochre = hex(0xF7B25E), moss = hex(0x9CCB8A);

// A window in the slope of a roof.
void roof_window(Canvas& canvas, float x, float y, float half_width, float half_height) {
    canvas.put(box(x, y, half_width, half_height, 1), {grey(.98f), 38, 1, 1.4f, 1.1f});
    // The glass lies 1 lower than its frame and 2.4 inside it, so it is put second, over the
    // middle of the frame.
    canvas.put(box(x, y, half_width - 2.4f, half_height - 2.4f), {grey(.20f), 37, 0, 0, .4f, .6f});
    // A slanting gleam, sized by the window and not by the glass. At a half height of 6 the glass
    // and the gleam both reach 3.6 from the middle, so in a lower window the gleam would run over
    // the frame.
    canvas.paint(polygon({{x - half_width * .5f, y + half_height * .6f},
                          {x - half_width * .1f, y + half_height * .6f},
                          {x + half_width * .5f, y - half_height * .6f},
                          {x + half_width * .1f, y - half_height * .6f}}),
                 grey(.45f));
}

// Takes edges, as plans do, and turns them into the middle and half sizes that box() wants. The
// floor is sunk 4 below its rim.
void terrace(Canvas& canvas, float left, float top, float right, float bottom) {
    const float x = (left + right) / 2, y = (top + bottom) / 2, w = (right - left) / 2,
                h = (bottom - top) / 2;
    canvas.put(box(x, y, w, h, 1), {grey(.96f), roof_height + 4, 1, 1.6f, 1.1f});
    canvas.put(box(x, y, w - 4, h - 4), {grey(.70f), roof_height, 0, 0, .8f});
    // Joints between the boards, 6 apart and clear of the rim. From top 2 to bottom 66 they run at
    // 11, 17 and so on to 59.
    for (float line = top + 9; line < bottom - 5; line += 6)
        canvas.line({left + 5, line}, {right - 5, line}, .5f, .8f, .3f);
}

// A pool to look down on: light steps at one end, rings of light on its floor, a rim of pale stone.
void pool(Canvas& canvas, float x, float y, float half_width, float half_height) {
    const Shape water = box(x, y, half_width, half_height, 5);
    // The rim is the water's own shape grown by 4, put first so that the water covers all but a
    // border. A pool therefore needs 4 more on every side than its half sizes say.
    canvas.put(grow(water, 4), {hex(0xF7F0DE), roof_height + 6, 1.4f, 2, 1});
    canvas.put(water, {hex(0x27B7D8), roof_height + 1, 0, 0, .9f, .3f});
    canvas.each(water.bounds, [&](float u, float v, Sample& s) {
        // distance() is negative within a shape, so this is the depth in from the edge. Bounds are
        // a plain rectangle, and the test below drops its corners and the outermost 1 of the
        // water.
        const float inside = -water.distance(u, v);
        if (inside <= 1) return;
        const float bend = 3 * (fractal_noise(u * .09f + 40, v * .09f + 40, 21, 2) - .5f);
        // std::remainder gives the signed way to the nearest multiple, so each term is the
        // distance to the nearest of many parallel lines: 14 against 15 gives 1. The smaller of
        // two slanting sets makes a net, and bend, shared by both, makes it waver.
        const float net = std::min(std::fabs(std::remainder(u * .8f + v * .5f + 9 * bend, 15)),
                                   std::fabs(std::remainder(v * .9f - u * .4f + 9 * bend, 13)));
        // The limits are given high to low, so the pale tone is strongest beside the rim and has
        // gone 9 further in.
        s.colour = mix(hex(0x1FA6CE), hex(0x5FE0EE), smoothstep(9, 1, inside) * .6f);
        s.colour = mix(s.colour, hex(0xD8FBFF), .6f * smoothstep(1.3f, .3f, net));
        s.glow = .5f;
    });
}

// Both parts are laid out round 0, 0 and then placed with the same turn, so the coloured piece
// stays at its end of the bed: 5.6 + 2.4 = 8, flush with the white box.
void sunbed(Canvas& canvas, float x, float y, float degrees) {
    canvas.put(placed(box(0, 0, 8, 3.6f, 1.2f), x, y, degrees), {white, roof_height + 7, 1, 1.6f, .9f});
    canvas.put(placed(box(5.6f, 0, 2.4f, 2.8f, 1), x, y, degrees),
               {hex(0xF08A5A), roof_height + 9, 1, 1.2f, .5f});
}

void sunshade(Canvas& canvas, float x, float y, float radius) {
    canvas.each({x - radius, y - radius, x + radius, y + radius}, [&](float u, float v, Sample& s) {
        // atan2 gives -pi to pi. Adding 7 keeps the angle above zero, as int() cuts towards zero
        // and would otherwise make one double sector there.
        const float from_middle = std::hypot(u - x, v - y), angle = std::atan2(v - y, u - x) + 7;
        // The sine is zero at each multiple of pi / 4, which is also where the colour changes, so
        // the notches in the edge meet the seams of the eight sectors.
        const float edge = radius * (.94f + .06f * std::fabs(std::sin(angle * 4)));
        if (from_middle > edge) return;
        s.height = roof_height + 26 - from_middle * .5f;
        s.colour = grey(from_middle > edge - 1.1f ? .3f : int(angle / (pi / 4)) % 2 ? .98f : .60f);
    });
}

// L-shaped, a terrace in its corner.
void corner_house(Canvas& canvas, const Plan& plan) {
    // Terrace, pool, shade and beds must stay in the corner the plan leaves open, x from 0 to 66
    // and y from -6 to 66. The terrace goes first because the others are painted on top of it.
    terrace(canvas, 2, 2, 66, 66);
    pool(canvas, 26, 34, 13, 21);
    sunshade(canvas, 53, 18, 9);
    for (const float y : {38.f, 50.f}) sunbed(canvas, 53, y, 0);
    put_tile_roof(canvas, plan, {.seed = 2, .paint = terracotta});
    chimney(canvas, -44, 40, 8, 8);
    roof_window(canvas, 34, -49, 9, 7);
    roof_window(canvas, -18, 22, 6, 9);
}

void hipped_house(Canvas& canvas, const Plan& plan) {
    put_tile_roof(canvas, plan, {.seed = 4, .paint = slate});
    chimney(canvas, 22, -30, 8, 8);
    roof_window(canvas, 44, 14, 6, 9);
    roof_window(canvas, 44, -14, 6, 9);
    roof_window(canvas, -44, 0, 6, 10);
}

void two_wings(Canvas& canvas, const Plan& plan) {
    put_tile_roof(canvas, plan, {.seed = 6, .paint = brick});
    chimney(canvas, 0, -44, 7, 9);
    // Both windows belong to the narrow part between the wings, which spans -24 to 24 each way in
    // the plan given below.
    roof_window(canvas, 0, 12, 10, 6);
    roof_window(canvas, 0, -14, 10, 6);
}

void porch_house(Canvas& canvas, const Plan& plan) {
    // The terrace fills the same block that home() gets as covered ground for this house, so the
    // two change together.
    terrace(canvas, 34, -34, 68, 34);
    pool(canvas, 52, 4, 8, 19);
    sunbed(canvas, 52, -26, 0);
    put_tile_roof(canvas, plan, {.seed = 8, .paint = ochre});
    chimney(canvas, -30, 48, 8, 7);
    for (const float y : {-40.f, 0.f, 40.f}) roof_window(canvas, 14, y, 6, 8);
}

void skylight_house(Canvas& canvas, const Plan& plan) {
    put_tile_roof(canvas, plan, {.seed = 10, .paint = moss});
    canvas.put(box(0, 0, 27, 17, 2), {grey(.98f), 40, 1.4f, 2, 1.2f});
    // Two panes in one frame. Each reaches from 1.6 to 22.4 off the middle, which leaves a bar 3.2
    // wide between them.
    for (const float x : {-12.f, 12.f}) {
        canvas.put(box(x, 0, 10.4f, 13, 1), {grey(.22f), 39, 0, 0, .5f, .6f});
        canvas.paint(polygon({{x - 7, 9}, {x - 2, 9}, {x + 7, -9}, {x + 2, -9}}), grey(.48f));
    }
    chimney(canvas, -38, -34, 7, 7);
}

// ---- A barn, along x: planks, a gate in each gable, and a roof that is steeper below

const Plan barn = Plan::block(-45, -33, 45, 33);
constexpr Colour barn_red{1, .50f, .74f};

// Frame 1 is the ground floor with a gate of two leaves, frame 0 the floor above with a smaller
// hatch.
void barn_storey(Canvas& canvas, int frame) {
    put_storey(canvas, barn, {.style = Facade::Style::ribs, .wall = .74f, .paint = barn_red, .slab = 1});
    const bool ground = frame == 1;
    const float half = ground ? 15 : 8;
    canvas.each([&](float x, float y, Sample& s) {  // white frames and crosses
        // The gate is drawn lying flat, its foot at the gable (x = 45 or -45) and its top towards
        // the middle. The 45 is the half length of the barn's plan.
        const float up = 45 - std::fabs(x), out = std::fabs(y), lintel = ground ? 15 : 13;
        if (s.alpha <= 0 || up < 0 || up > lintel + 1.4f || out > half + 1.4f) return;
        // Both values run from 0 at the middle of a leaf to 1 at its borders, and where they agree
        // the cross is drawn. On the ground out = 7.5 is the middle of a leaf, so each leaf gets a
        // cross of its own.
        const float leaf = ground ? std::fabs(out - half / 2) / (half / 2) : out / half,
                    rise = std::fabs(up / lintel * 2 - 1);
        const bool bar =
            out > half - 1 || up > lintel - 1 || (ground && out < .9f) || std::fabs(leaf - rise) < .16f;
        s.colour = bar ? grey(1) : barn_red * .42f;
    });
}

void barn_roof(Canvas& canvas, int look) {
    const Colour paint = look == 1 ? Colour{1, .93f, .98f} : barn_red;  // thatch, or painted boards
    const Shape roof = box(0, 0, 50, 39, 1);
    // half must equal the roof box's half height, so that the slope comes down to roof_height just
    // at the edge.
    constexpr float half = 39, knee = 21;
    canvas.put(roof, {grey(.98f), roof_height, 0, 0, 1.2f});
    canvas.each(roof.bounds, [&](float x, float y, Sample& s) {
        const float down = std::fabs(y), edge = -roof.distance(x, y);
        if (edge < 2.4f) return;  // a white board all round
        const bool low = down > knee;
        float value = (low ? .60f : .90f) * (y > 0 ? .86f : 1);
        // With 100 added x stays positive under the roof, so int() rounds down throughout and no
        // board at zero is twice as wide.
        const int board = int((x + 100) / 6);
        // The second number is 0 to 3, one for each slope, so a board changes its shade at the
        // knee and at the ridge.
        value *= .95f + .10f * random_at(board, low * 2 + (y > 0), look + 40);
        if (look == 1)
            value *= .90f + .2f * fractal_noise(x * .5f + 60, y * .07f + 60, 41, 2);
        else if (std::fmod(x + 100, 6.f) < .8f)
            value *= .74f;
        if (std::fabs(down - knee) < .7f) value *= .60f;
        s.colour = down < 1.8f ? grey(.98f) : paint * value;
        // Both slopes meet at the knee: 18 * .9 = 16.2 above roof_height. The flatter one adds 21
        // * .35 = 7.35 up to the ridge.
        s.height = roof_height + (low ? (half - down) * .9f : (half - knee) * .9f + (knee - down) * .35f);
    });
    if (look == 2) {  // a hole mended with sheet iron
        canvas.put(box(-20, -11, 11, 7, .6f, 4), {grey(.92f), 48, .8f, 1, 1});
        for (int i = 0; i < 5; ++i) canvas.paint(box(-28 + float(i) * 4, -11, .6f, 6, 0, 4), grey(.60f));
    }
    for (const float along : {-24.f, 24.f}) {  // vents in the ridge
        canvas.put(box(along, 0, 7, 3.4f, 1), {grey(.98f), 50, 1, 2, 1});
        canvas.paint(box(along, 0, 5.4f, .8f), grey(.5f));
    }
}

}  // namespace

static const Family homes("homes.cpp", [](Recipes& recipes) {
    // covered stays an empty plan for houses without a terrace. The same plan goes to the walls
    // and, through paint_house(), to the roof.
    const auto home = [&](const char* sprite, Colour trim, const Plan& plan, auto roof,
                          const Plan& covered = {}) {
        const Front look = front(trim);
        paint_house(recipes, sprite, {plan, look.storey, look.ground, roof, covered, look.eaves});
    };
    home("build_house_1", hex(0x3F8F86), Plan::block(-66, -66, 66, -6) + Plan::block(-66, -6, 0, 66),
         corner_house, Plan::block(0, -6, 66, 66));
    home("build_house_2", hex(0x4E6FA8), Plan::block(-62, -58, 62, 58), hipped_house);
    home("build_house_3", hex(0x9A4A3C),
         Plan::block(-62, -68, 62, -24) + Plan::block(-24, -24, 24, 24) + Plan::block(-62, 24, 62, 68),
         two_wings);
    home("build_house_4", hex(0x6F8A4C), Plan::block(-58, -70, 34, 70), porch_house,
         Plan::block(34, -34, 68, 34));
    home("build_house_5", hex(0x6B5A8C), Plan::block(-56, -52, 56, 52), skylight_house);
    // The shed does not go through home(), since it has storeys and roofs of its own. Frames 0 and
    // 1 are storeys, and from 2 on they are roofs, counted again from 0.
    recipes.paint("build_farm_shed", looks::roof, [](Canvas& canvas, int frame) {
        if (frame < 2)
            barn_storey(canvas, frame);
        else
            barn_roof(canvas, frame - 2);
    });
    stand_on(recipes, "build_farm_shed", barn);
});
