#include "people/corpse.h"

#include <algorithm>
#include <cmath>

#include "effects/decals.h"
#include "engine/sprite_data.h"
#include "people/persons.h"
#include "sprites/effects.h"

void objHCorpse::on_alarm(int) {
    if (!of_player) instance_destroy(*this);
}
void objHCorpse::destroy() { add_body(parts); }

double objHCorpse::settled() const { return 1 - std::max(0, alarm(0)) / static_cast<double>(settling); }

DrawRecord objHCorpse::part_now(std::size_t one) const {
    const DrawRecord &from = landed[one], &to = parts[one];
    const double by = settled();
    return {to.sprite,
            lerp(from.frame, to.frame, by),
            lerp(from.x, to.x, by),
            lerp(from.y, to.y, by),
            lerp(from.xscale, to.xscale, by),
            lerp(from.yscale, to.yscale, by),
            from.angle + by * angle_difference(to.angle, from.angle),
            merge_colour(from.colour, to.colour, by),
            lerp(from.alpha, to.alpha, by)};
}

namespace {

bool lies_free(Vec2 at, double way, double size) {
    constexpr double thick = 10;
    for (const double along : {HumanFigure::lying_head_at, 0.0, -HumanFigure::lying_legs_at}) {
        const Vec2 part = at + polar(along * size, way);
        for (const objAllPar& one : collision_circle_list<objAllPar>(part.x, part.y, thick))
            if (stops_machines(one) && std::hypot(one.hs, one.vs) < 1) return false;
    }
    return true;
}

// Nobody comes to rest in a fence or under a parked car, but close beside it. Who drives passes over him.
Vec2 resting_place(const objHuman& dead, double size) {
    constexpr double farthest = 60, step = 6, turn = 30;
    for (double away = 0; away <= farthest; away += step)
        for (double angle = 0; angle < (away > 0 ? 360 : turn); angle += turn) {
            const Vec2 at = dead.position() + polar(away, dead.chassiDir + angle);
            if (lies_free(at, dead.chassiDir, size)) return at;
        }
    return dead.position();
}

}  // namespace

// Head and legs lie at the ends of the torso, each fallen a little to one side. The eyes are closed. Grass
// and dust are dark below.
void leave_corpse(const objHuman& dead) {
    const HumanLook& looks = dead.looks;
    const double way = dead.chassiDir, size = looks.scaleDef - 0.1;
    const Vec2 place = resting_place(dead, size);
    const auto part = [&](SpriteId sprite, double frame, double distance, double turn, double scale) {
        const Vec2 at = place + polar(distance, way);
        return DrawRecord{sprite, frame, at.x, at.y, scale, scale, way + turn, 0xC0C0C0, 1};
    };
    const int legs = choose(9, -1);  // bent a little, the one way or the other
    auto& corpse = instance_create<objHCorpse>(place.x, place.y);
    corpse.of_player = is<objHumanPlayer>(dead);
    corpse.parts = {
        part(spr::decal_blood, blood_on_ground(place, irandom(3)), 2, random(360), size),
        part(sprite_info(looks.legDefSpr).companion, legs, -HumanFigure::lying_legs_at * size,
             180 + random_range(-12, 12), size),
        part(sprite_info(looks.torso).companion, looks.torsoInd + HumanFigure::lying_body, 0,
             random_range(-8, 8), size),
        part(spr::fx_blood, blood_shapes + dead.headDir / 90, -4, dead.headDir, 0.8 * size),
        part(looks.head, looks.headInd + 1, HumanFigure::lying_head_at * size, random_range(-33, 33), size),
    };
    corpse.parts[0].colour = corpse.parts[3].colour = dead.syndi ? black_blood : c_white;
    corpse.parts[1].colour = merge_colour(c_black, looks.legCol, 0.75);

    const double was = dead.image_xscale * dead.allSz;
    corpse.landed = corpse.parts;
    const auto as_it_fell = [&](int one, double distance, double angle, Color colour) {
        DrawRecord& fell = corpse.landed[static_cast<std::size_t>(one)];
        const Vec2 at = dead.position() + polar(distance * dead.allSz, way);
        fell.x = at.x;
        fell.y = at.y;
        fell.xscale = fell.yscale = was;
        fell.angle = angle;
        fell.colour = colour;
    };
    corpse.landed[0].xscale = corpse.landed[0].yscale = 0.4;
    as_it_fell(1, -HumanFigure::lying_legs_at, dead.legDir, looks.legCol);
    corpse.landed[1].frame = dead.legInd;
    corpse.landed[1].xscale *= dead.legXs;
    as_it_fell(2, 0, way, looks.torsoCol);
    as_it_fell(4, HumanFigure::lying_head_at, dead.headDir, looks.headCol);
}
