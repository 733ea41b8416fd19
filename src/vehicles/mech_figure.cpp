#include "vehicles/mech_figure.h"

#include "engine/draw.h"
#include "sprites/vehicles.h"

namespace {
// Drawn larger than what can be hit: it must look as heavy as it is.
constexpr double looming = 1.7, arms_out = 1.3, hips_out = 1.9, feet = 1.2;
}  // namespace

Vec2 MechFigure::shoulder(const GameObject& self, int side, double size) const {
    return self.position() + torsoAdd + polar(armSpace * size, self.chassiDir + 90 * side);
}

Vec2 MechFigure::muzzle(const GameObject& self, int side, double size) const {
    return shoulder(self, side, size * arms_out) + polar(37 * size * looming, headDir + armTurn * side);
}

Vec2 MechFigure::foot(const GameObject& self, int side, double size) const {
    const double out = side > 0 ? legRunXs1 : legRunXs2;
    return self.position() + torsoAdd + polar(legSpace * hips_out * size, legDir + 90 * side) +
           polar((34 * out + 15) * size * looming, legDir);
}

// The arms hang under the plates of the shoulders.
void MechFigure::draw_mech(const GameObject& self, double size) const {
    const double drawn = size * looming;
    const auto part = [&](SpriteId sprite, Vec2 at, double length, double angle, Color colour,
                          double across = 1) {
        for (const int layer : {0, 1})  // its paint, and bare metal
            draw_sprite_ext(sprite, layer, at.x + self.xshake, at.y + self.yshake, length * drawn,
                            across * drawn, angle, layer ? c_white : colour, self.image_alpha);
    };
    const auto bright_edge = [&](SpriteId sprite, Vec2 at, double angle) {  // it stands clear of its legs
        constexpr double wider = 1.07;
        gpu_set_fog(true, merge_colour(looks.headCol, c_white, 0.7));
        part(sprite, at, wider, angle, c_white, wider);
        gpu_set_fog(false);
    };
    const Vec2 torso = self.position() + torsoAdd;
    for (const int side : {1, -1}) {
        const Vec2 hip = polar(legSpace * hips_out * size, legDir + 90 * side);
        part(spr::mech_leg, torso + hip, side > 0 ? legRunXs1 : legRunXs2, legDir, looks.legCol);
        part(spr::mech_foot, foot(self, side, size), feet, legDir, looks.legCol, feet);
    }
    for (const int side : {1, -1})
        part(spr::mech_arm, shoulder(self, side, size * arms_out), 1, headDir + armTurn * side, looks.armCol);
    bright_edge(spr::mech_torso, torso, self.chassiDir);
    part(spr::mech_torso, torso, 1, self.chassiDir, looks.torsoCol);
    part(spr::mech_head, self.position(), 1, headDir, looks.headCol);
}
