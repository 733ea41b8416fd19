/*
 * Arranges painted sprites on one stage: cars in rows, then people, then a fleet of boats,
 * aircraft and machines, with lamps at night. Drawing goes by name: the name gives a number, and
 * that number picks both the sprite's row and its painted frames, so the two lists must run in the
 * same order. Parts of one figure are drawn from the bottom up, as later ones cover earlier ones
 * in a layer. The height reached by one block sets where the next begins, so a narrower stage with
 * more rows pushes the rest down.
 */
#include "art/scene.h"

#include <map>

#include "art/lib/stage.h"

namespace {

using Layer = Stage::Layer;

// Holds the lists and the stage by reference, so they must outlive it. A name that occurs twice
// ends up at its last row.
class Cast {
public:
    Cast(const std::vector<SpriteRow>& r, const std::vector<PaintedSprite>& s, Stage& on)
        : rows(r), sprites(s), stage(on) {
        for (std::size_t i = 0; i < rows.size(); ++i) numbers[rows[i].name] = i;
    }
    // An unknown name throws std::out_of_range. Frames past the end wrap, so step 22 of a sprite
    // with 8 shows number 6. There has to be at least one frame, as their count is the divisor.
    void draw(Layer layer, const std::string& name, int frame, float x, float y, const Stage::Pose& pose) {
        const std::size_t i = numbers.at(name);
        stage.draw(layer, rows[i], sprites[i][std::size_t(frame) % sprites[i].size()], x, y, pose);
    }
    int width(const std::string& name) const { return rows[numbers.at(name)].width; }

private:
    const std::vector<SpriteRow>& rows;
    const std::vector<PaintedSprite>& sprites;
    Stage& stage;
    std::map<std::string, std::size_t> numbers;
};

// Head and torso are whole sprite names, while the weapon is just what follows wep_held_. Empty
// hands are an empty string.
struct Person {
    std::string head;
    int face;
    std::string torso;
    int outfit;
    std::string weapon;
    int step;
};

void person(Cast& cast, const Person& p, float x, float y, float degrees) {
    const auto at = [&](float ahead) {
        const float angle = degrees * 3.14159f / 180;
        return std::pair{x + ahead * std::cos(angle), y + ahead * std::sin(angle)};
    };
    const std::string legs = p.torso == "torso_syndicate" ? "leg_syndicate" : "leg_human";
    // The game stretches legs along x; the stage cannot, so they are shown a little small.
    cast.draw(Layer::mid, legs, p.step, x, y, {.degrees = degrees, .scale = 1.15f});
    // Three torso frames an outfit: the first for empty hands, the third for a weapon. Outfit 4
    // with the uzi takes 4 * 3 + 2 = 14.
    cast.draw(Layer::mid, p.torso, p.outfit * 3 + (p.weapon.empty() ? 0 : 2), x, y, {.degrees = degrees});
    if (!p.weapon.empty()) {
        const auto [u, v] = at(22.4f);
        cast.draw(Layer::mid, "wep_held_" + p.weapon, 0, u, v, {.degrees = degrees});
    }
    const auto [u, v] = at(1.5f);
    // An ink copy 13 percent larger goes first and shows round the head as an outline. Drawn after
    // the head, it would cover it.
    cast.draw(Layer::mid, p.head, p.face * 2, u, v,
              {.degrees = degrees, .scale = 1.13f, .tint = ink, .alpha = .85f});
    cast.draw(Layer::mid, p.head, p.face * 2, u, v, {.degrees = degrees});
}

void car(Cast& cast, Stage& stage, const std::string& kind, float x, float y, float degrees, Colour tint,
         bool lights = true) {
    const std::string body = "car_body_" + kind;
    // For mili, frame 0 is an extra part, drawn last and turned 25 degrees back from the body, so
    // its plain and tinted frames are 1 and 2. The other kinds use 0 and 1.
    const int first = kind == "mili" ? 1 : 0;
    cast.draw(Layer::mid, body, first, x, y, {.degrees = degrees});
    cast.draw(Layer::mid, body, first + 1, x, y, {.degrees = degrees, .tint = tint});
    if (first) cast.draw(Layer::mid, body, 0, x, y, {.degrees = degrees - 25});
    const float angle = degrees * 3.14159f / 180, reach = float(cast.width(body)) * .5f;
    if (!lights) return;
    stage.light(x + std::cos(angle) * (reach + 70), y + std::sin(angle) * (reach + 70), 110,
                {.75f, .70f, .45f});
    stage.light(x - std::cos(angle) * reach, y - std::sin(angle) * reach, 36, {.8f, .06f, .04f});
}

// Boats, helicopters, the motorbike: floor pan and body, as cars.
void craft(Cast& cast, const std::string& name, float x, float y, float degrees, Colour tint) {
    cast.draw(Layer::mid, name, 0, x, y, {.degrees = degrees});
    cast.draw(Layer::mid, name, 1, x, y, {.degrees = degrees, .tint = tint});
}

// Offsets are fixed and nothing wraps. The last boat stands at x + 780, which is 880 for the
// caller's 100, so from a zoom of about 2.16 its middle lies past the right edge.
void fleet(Cast& cast, float x, float y) {
    cast.draw(Layer::low, "panzer_tracks", 2, x, y, {});
    cast.draw(Layer::mid, "car_body_panzer", 0, x, y, {.tint = hex(0xC8FFC8)});
    cast.draw(Layer::top, "panzer_turret", 0, x, y, {.degrees = -20, .tint = hex(0xC8FFC8)});
    for (const float axle : {-30.f, 29.f})
        cast.draw(Layer::low, "tyre_car", axle > 0 ? 1 : 3, x + 150 + axle, y, {});
    craft(cast, "car_body_lux", x + 150, y, 0, hex(0x35C4A8));
    cast.draw(Layer::mid, "car_body_adel", 2, x + 270, y, {});
    craft(cast, "moto_body", x + 375, y, 0, hex(0xE2574C));
    craft(cast, "moto_body_lying", x + 465, y, 0, hex(0xE2574C));
    craft(cast, "boat_jet", x + 590, y, 0, hex(0xF2EEE0));
    craft(cast, "boat_shoss", x + 780, y, 0, hex(0xF6F4EA));
    craft(cast, "heli_normo", x + 30, y + 115, 0, hex(0xF5D033));
    cast.draw(Layer::top, "rotor_blade", 1, x + 30, y + 115, {.degrees = 35});
    craft(cast, "heli_caryer", x + 250, y + 115, 0, hex(0x8A9A5E));
    // The offset serves as the angle too: one rotor is turned by 54 degrees, the other by -52.
    for (const float hub : {54.f, -52.f})
        cast.draw(Layer::top, "rotor_blade", 0, x + 250 + hub, y + 115, {.degrees = hub});
    const Colour mech = hex(0xF0B040);
    for (const float side : {-1.f, 1.f}) {
        // The side shifts the legs along x as well, one 8 ahead and one 8 behind, as in a stride.
        cast.draw(Layer::mid, "mech_leg", 0, x + 470 + side * 8, y + 115 + side * 15, {.tint = mech});
        cast.draw(Layer::mid, "mech_arm", 0, x + 470, y + 115 + side * 26, {.tint = mech});
    }
    cast.draw(Layer::mid, "mech_torso", 0, x + 470, y + 115, {.tint = mech});
    cast.draw(Layer::mid, "mech_head", 0, x + 476, y + 115, {.tint = mech});
    cast.draw(Layer::mid, "mech_hook", 0, x + 560, y + 115, {});
    cast.draw(Layer::mid, "base_droid", 0, x + 620, y + 115, {});
}

}  // namespace

Picture paint_scene(const std::vector<SpriteRow>& rows, const std::vector<PaintedSprite>& sprites, float zoom,
                    bool night) {
    constexpr int width = 1900, height = 1400;
    Stage stage(width, height, zoom, hex(0x4A4A55));
    Cast cast(rows, sprites, stage);
    const float right = float(width) / zoom, bottom = float(height) / zoom;

    // Read side by side with the paints below: the loop counts these names, so a new one needs its
    // paint at the same place.
    const char* traffic[] = {"adel", "taxi",   "popo", "vann", "lux",     "oso",      "lorry",
                             "trav", "eraser", "ambu", "vus",  "vengine", "enforcer", "mili"};
    constexpr std::uint32_t paints[] = {0x3E66C9, 0xFFA040, 0xFFFFFF, 0x4FA3D9, 0xF5D033, 0xE2574C, 0x6FB36A,
                                        0xF2EEE0, 0xB23AD0, 0xFFFFFF, 0xC8A878, 0xE0483C, 0x7A8290, 0xFFFFFF};
    float x = 80, y = 60;
    for (std::size_t i = 0; i < std::size(traffic); ++i) {
        // Wraps before placing, not after. At zoom 2 the stage is 950 wide and the limit 880: cars
        // stand at 80 to 740, the sixth would be at 905 and starts a new row, and 14 cars take
        // three.
        if (x > right - 70) x = 80, y += 80;
        car(cast, stage, traffic[i], x, y, i % 5 == 3 ? 180.f : 0.f, hex(paints[i]));
        x += 165;
    }

    const Person people[] = {{"head_civilian", 0, "torso_civilian", 1, "", 4},
                             {"head_civilian", 1, "torso_civilian", 5, "", 18},
                             {"head_civilian", 2, "torso_civilian", 6, "", 6},
                             {"head_civilian", 3, "torso_civilian", 2, "", 20},
                             {"head_civilian", 4, "torso_civilian", 0, "", 3},
                             {"head_civilian", 5, "torso_civilian", 4, "uzi", 8},
                             {"head_civilian", 6, "torso_civilian", 7, "sawedoff", 5},
                             {"head_civilian", 7, "torso_civilian", 8, "", 21},
                             {"head_police", 0, "torso_police", 0, "pistol", 7},
                             {"head_soldier", 1, "torso_soldier", 0, "assault", 22},
                             {"head_enforcer", 0, "torso_enforcer", 0, "tacshotgun", 6},
                             {"head_syndicate", 0, "torso_syndicate", 0, "ak", 8},
                             {"head_syndicate", 1, "torso_syndicate", 1, "repeater", 20},
                             {"head_worker", 0, "torso_worker", 0, "", 5},
                             {"head_worker", 1, "torso_worker", 1, "", 19},
                             {"head_civilian", 5, "torso_paramedic", 0, "", 8},
                             {"head_criminal", 0, "torso_civilian", 7, "revolver", 4},
                             {"head_criminal", 1, "torso_civilian", 4, "ak", 21},
                             {"head_criminal", 2, "torso_civilian", 3, "sniper", 6},
                             {"head_criminal", 3, "torso_civilian", 0, "rpg", 0}};
    x = 60, y += 95;
    for (std::size_t i = 0; i < std::size(people); ++i) {
        if (x > right - 60) x = 60, y += 90;
        // Spreads the headings over -60 to 59 degrees, the same in each run: the first three are
        // -60, -13 and 34.
        person(cast, people[i], x, y, float(int(i * 47) % 120 - 60));
        x += people[i].weapon.empty() ? 80 : 115;
    }
    fleet(cast, 100, y + 130);
    if (night)
        for (float lamp = 150; lamp < right; lamp += 420)
            stage.light(lamp, bottom * .72f, 230, {.95f, .70f, .38f});
    return stage.finish(night);
}
