#include "vehicles/outline.h"

#include <map>
#include <tuple>

#include "effects/particle_systems.h"
#include "engine/mask.h"
#include "engine/sprite_data.h"
#include "world/placement.h"

const BodyPoints& body_points(SpriteId sprite, double scale, int frame) {
    static std::map<std::tuple<int, int, double>, BodyPoints> known;
    const auto [place, is_new] = known.try_emplace({sprite.index, frame, scale});
    BodyPoints& points = place->second;
    if (!is_new || !sprite) return points;

    constexpr double step = 8;
    TurnedMask mask;
    mask.set(&sprite_frame(sprite_info(sprite), frame).mask, scale, scale, 0);
    const Rect box = mask.box();
    for (double y = box.top; y <= box.bottom; y += step)
        for (double x = box.left; x <= box.right; x += step) {
            const Vec2 point{x, y};
            if (!mask.covers(point)) continue;
            points.fill.push_back(point);
            bool at_edge = false;
            for (int angle = 0; angle < 360; angle += 45) at_edge |= !mask.covers(point + polar(step, angle));
            if (at_edge) points.edge.push_back(point);
        }
    return points;
}

void spark_along_rim(const GameObject& body, Vec2 ahead) {
    ParticleSystems& air = particle_systems();
    for (const Vec2 own : outline_of(body.sprite_index, 1)) {
        const Vec2 at = body.position() + rot_cord(own.x, own.y, body.image_angle) + ahead;
        if (!body.collision_point<objAllPar>(at.x, at.y)) continue;
        for (int i = 0; i < 3; ++i)
            part_particles_create(air.psAbove, random_near(at, 4), air.types.ptCrash, 1);
    }
}
