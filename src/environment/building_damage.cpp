// How buildings fall. Hits don't break them at once: each adds to the storeys that are still to fall, and
// those come down one by one, also when the shooting is over.
#include <algorithm>
#include <cmath>

#include "effects/blast_look.h"
#include "effects/camera.h"
#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/particle_emitter.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "environment/building.h"
#include "environment/floor_decor.h"
#include "environment/street_light.h"
#include "players/profiles.h"
#include "sounds/world.h"
#include "sprites/effects.h"
#include "world/grid.h"
#include "world/sfx.h"

namespace {

constexpr int steps_between_falls = 10, steps_between_puffs = 10;
constexpr double reach = 40;  // of what falls from its walls

void smoke(ParticleSystem& system, Vec2 at, const Rect& ground, double amount) {
    part_emit(system, particle_types().ptSmoke,
              {.x = at.x,
               .y = at.y,
               .halfWidth = (ground.right - ground.left) / 2,
               .halfHeight = (ground.bottom - ground.top) / 2,
               .growth = 3,
               .amount = amount,
               .timer = 5});
}

Vec2 somewhere_in(const Rect& area) {
    return {random_range(area.left, area.right), random_range(area.top, area.bottom)};
}

void throw_debris(const objBuild& house, Vec2 from, double speed, double dir, double spin) {
    const Vec2 velocity = polar(speed, dir);
    const Color colour = merge_colour(house.image_blend, c_black, 0.1 + random(0.5));
    ef_fade<objFadeEfGround>(from, spr::fx_rubble, colour,
                             {.frame = random(sprite_get_number(spr::fx_rubble)),
                              .angle = random(360),
                              .size = 0.6 + random(1),
                              .speed = velocity,
                              .speedM = {0.6 + random(0.25), 0.6 + random(0.25)},
                              .spin = random_range(-spin, spin),
                              .spinM = 0.8 + random(0.15),
                              .start = 50 + random(100),
                              .disSpd = 0.05});
}

// Players eat, heal, shop and repair here.
bool is_needed(const objBuild& house) {
    return is<objRestau>(house) || is<objHospital>(house) || is<objWepStore>(house) ||
           is<objToolStore>(house) || is<objBuildModule>(house);
}

}  // namespace

// Only players can raze what they need: whatever else hits it leaves the storeys without which it falls.
double objBuild::loss_by(const GameObject& by) const {
    // Explosions count in full, all else at half: a dmg of 20 takes 20 or 10.
    const double loss = by.explosion ? by.dmg : by.dmg / 2;
    const GameObject* attacker = get(by.shooter);
    if (!is_needed(*this) || (attacker && attacker->player >= 0)) return loss;
    // Stops hp at one storey above layerDest. With layerDest 1 that is 30: at hp 40 a loss of 25
    // becomes 10, and at 30 or below nothing is lost.
    return clamp(hp - layerHpDef * (layerDest + 1), 0, loss);
}

void objBuild::hurt(GameObject& by) {
    // At hp 0 the falls already queued are enough to raze it, so further hits add none and leave
    // hitter alone.
    if (gt(hp, 0)) {
        GameObject* attacker = get(by.shooter);
        if (syndi && attacker) attacker->acting().syndiEnemy = syndiEnemyTmrDef;
        const double damage = loss_by(by);
        // The last hit counts, also one by nobody. It is kept because the falls come later than
        // the shots, and raze() must still know whom to credit.
        hitter = by.player;
        shake_obj(*this, 0.1, 0.008);
        hp -= damage;
        sfx_play(x, y, choose(snd::building_hit_1, snd::building_hit_2, snd::building_hit_3), 1,
                 0.8 + random(0.5), {300, 2000});
        break_storeys(damage);
    }
    objAllPar::hurt(by);
}

double objBuild::battered() const {
    // For 8 storeys that fall at 1, whole is 120 and withstands 105, so hp 60 gives 60 / 105,
    // about 0.57. layersDef is the height it was built with, so fallen storeys don't change the
    // scale.
    const double whole = layerHpDef * layersDef, withstands = layerHpDef * (layersDef - layerDest);
    return withstands > 0 ? clamp((whole - hp) / withstands, 0, 1) : 0;
}

// From half its strength on, until it falls.
void objBuild::smoke_on() {
    // Returns without setting the alarm, so the puffs stop here until break_storeys() starts them
    // at the next hit.
    if (battered() < 0.5) return;
    set_alarm(smoulder, steps_between_puffs);
    const Rect ground = bbox();
    const Vec2 size{ground.right - ground.left, ground.bottom - ground.top};
    const double pale = 0.1 + random(0.4);
    // From the roof, or out of a window on the side that is seen.
    const bool window = choose(false, true);
    // Half a unit towards the camera; times the size, that puts the hole at the side facing it, 80
    // pixels out on a house 160 wide. Without a camera it stays in the middle.
    const Vec2 out = camera() ? polar(0.5, point_direction(position(), camera()->position())) : Vec2{};
    const Vec2 hole = position() + (window ? Vec2{size.x * out.x, size.y * out.y} : size * 0.15);
    ef_fade<objFadeEfSky>(seen_aloft(hole, layerDisM * layers * (window ? 0.3 + random(0.4) : 1)),
                          spr::fx_dust, merge_colour(make_colour_rgb(44, 42, 46), c_white, pale),
                          {.alpha = 0.75,
                           .angle = random(360),
                           .size = 0.35 + random(0.2),
                           .growth = 0.015,
                           .speed = {0.5 + random(0.4), -0.6 - random(0.4)},
                           .spin = random_range(-1, 1),
                           .start = 20,
                           .disSpd = 0.01});
}

void objBuild::break_storeys(double damage) {
    // Storeys are counted in fractions: a damage of 40 adds 2.67, so two fall and 0.67 waits for
    // the next hit.
    layerBreakStack += damage / layerHpDef;
    // A countdown that runs is left alone, or each hit would cut the pause between falls short.
    if (alarm(fall) < 0 && ge(layerBreakStack, 1)) set_alarm(fall, 1);
    // Left alone too while it runs, or steady fire would keep putting off the next puff.
    if (alarm(smoulder) < 0) set_alarm(smoulder, steps_between_puffs);
}

void objBuild::lose_storey() {
    if (lt(layerBreakStack, 1)) return;
    layerBreakStack -= 1;
    set_alarm(fall, steps_between_falls);

    shake_obj(*this, 0.2, 0.005);
    const Rect ground = bbox();
    smoke(particle_systems().psMid, position(), ground, 10);
    // layers still counts the storey that falls, so this is the height to which the top sinks.
    smoke(particle_systems().psAbove, seen_aloft(position(), layerDisM * (layers - 1)), ground, 10);
    for (int chunks = 4 + irandom(2); chunks > 0; --chunks) {
        const Vec2 from = somewhere_in(ground);
        const double way = point_direction(position(), from) + random_range(-22, 22);
        throw_debris(*this, from, 4 + random(5), way, 20);
    }

    // The lowest one goes and the others sink, but the pictures of the ground floor and the roof stay.
    for (std::size_t i = 0; i + 1 < slices.size(); ++i) {
        // Each place keeps its own frame and takes all else, colour too, from the slice above.
        // Frames 1, 0, 0, 2 become 1, 0, 0, and the last one is made the roof again below.
        const double ind = slices[i].ind;
        slices[i] = slices[i + 1];
        slices[i].ind = ind;
    }
    slices.pop_back();
    layers -= 1;
    // Soot adds up over the falls: 8 storeys that fall at 1 get 0.4 / 7, about 0.057, each time.
    // max() keeps the divisor from 0.
    const double soot = 0.4 / std::max(1, layersDef - layerDest);
    for (Slice& slice : slices) slice.col = merge_colour(slice.col, make_colour_rgb(34, 30, 30), soot);
    // height points into the part, so it may be used only while that lives. It is null for a part
    // without plx.
    for (const Part& part : parts)
        if (part.height && instance_alive(part.part)) *part.height -= layerDisM;

    // With layerDest 1, a house of 8 storeys is razed at its seventh fall. Nothing may follow, as
    // raze() destroys the house.
    if (layers <= layerDest) return raze();
    slices.back().ind = 2;
    sfx_play(x, y, snd::storey_collapse, 1, 0.8 + random(0.5), {500, 2000});
}

namespace {
// Small fires among the ruins, which show them at night. Each burns as long as it likes.
void smoulder_on(const Rect& ground) {
    ParticleSystems& air = particle_systems();
    const Vec2 middle{(ground.left + ground.right) / 2, (ground.top + ground.bottom) / 2};
    const double way = random(360), out = (ground.right - ground.left) / 4;
    // Three fires at uneven turns around the middle, a quarter of the width out, all shifted by
    // one random angle.
    for (const double turn : {0, 140, 230}) {
        const Vec2 at = middle + polar(out, way + turn);
        const double burns = 400 + random(500);
        part_emit(air.psMid, air.types.ptFire,
                  {.x = at.x,
                   .y = at.y,
                   .halfWidth = 9,
                   .halfHeight = 9,
                   .amount = 0.14,
                   .timer = burns,
                   .glow = 0.6});
        part_emit(air.psMid, air.types.ptSmoke,
                  {.x = at.x, .y = at.y, .halfWidth = 12, .halfHeight = 12, .amount = 0.06, .timer = burns});
    }
}

// Pieces of its roof and floors lie on what is left of its walls, the higher the more storeys came down. Long
// buildings leave one heap beside the other.
void heap(const Rect& ground, int looks, Color walls, Color roof, int storeys) {
    constexpr double plan = 160;  // so wide was the building in the picture
    const double width = ground.right - ground.left, height = ground.bottom - ground.top;
    const double spread = 1 + 0.015 * storeys;
    // One heap for each square or so: 320 by 160 gives 2 columns, and 1 row, as 0.5 rounds up.
    // max() keeps at least one along the short side.
    const int columns = std::max<int>(1, std::lround(width / height)),
              rows = std::max<int>(1, std::lround(height / width));
    const auto lay = [&](Vec2 at, double part, Color colour, double size) {
        const int turns = irandom(3);
        const Vec2 scale = Vec2{width / columns, height / rows} * (size * spread / plan);
        // Two frames for each look, walls and then roof: block uses 2 and 3. On odd turns the
        // picture lies at a right angle, so its x scale runs along the ground's height and the two
        // are swapped.
        add_decal({spr::decal_fallen, 2 * looks + part, at.x, at.y, turns % 2 ? scale.y : scale.x,
                   turns % 2 ? scale.x : scale.y, 90.0 * turns, colour, 1});
    };
    for (int i = 0; i < columns * rows; ++i) {
        const Vec2 at{ground.left + width * (i % columns + 0.5) / columns,
                      ground.top + height * (i / columns + 0.5) / rows};
        lay(at, 0, walls, 1);
        // One layer up to 7 storeys, two from 8, three from 16, each smaller and less darkened
        // than the one below.
        for (int layer = 0; layer <= storeys / 8; ++layer)
            lay(at, 1, merge_colour(roof, c_black, 0.25 - 0.1 * layer), 1 - 0.2 * layer);
    }
}

// Whatever stands so close is under the rubble.
template <class Thing>
void bury(GameObject& house, const Rect& below) {
    for (Thing& one : collision_rectangle_list<Thing>(below.left, below.top, below.right, below.bottom)) {
        // hp goes first: breaks() turns down a death while hp is above 0.
        one.hp = 0;
        one.death(house);
    }
}
}  // namespace

void objBuild::raze() {
    const Rect ground = bbox();
    smoke(particle_systems().psMid, position(), ground, 15);
    ef_dust(ground);
    smoulder_on(ground);
    if (explosion) ef_explode(position(), house_blast);
    const Rect below = ground.grown(reach);
    bury<objStreetLight>(*this, below);
    bury<objFloorDecor>(*this, below);
    enum { house, block, armour };
    const Color dust = make_colour_rgb(214, 204, 190);
    // Takes layersDef, since layers has shrunk to layerDest or less by now.
    heap(ground,
         syndi   ? armour
         : eaves ? house
                 : block,
         merge_colour(image_blendTop, dust, syndi ? 0.3 : 0.7), merge_colour(image_blendTop, dust, 0.25),
         layersDef);
    for (int chunks = 3 + irandom(2); chunks > 0; --chunks) {
        const Vec2 from = somewhere_in(ground);
        const double way = random(360);
        throw_debris(*this, from, 1 + random(3), way, 24);
    }
    sfx_play(x, y, snd::building_razed, 1, 0.8 + random(0.5), {500, 2500});
    if (hitter >= 0) stat_add(Stat::structuresRazed, 1, hitter);
    // Comes last, because the steps above read the house; destroy() then takes its parts along.
    instance_destroy(*this);
}
