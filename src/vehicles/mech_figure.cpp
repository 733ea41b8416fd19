#include "vehicles/mech_figure.h"

#include "engine/draw.h"
#include "sprites/effects.h"
#include "sprites/vehicles.h"

Vec2 MechFigure::shoulder(const GameObject& self, int side, double size) const {
    return self.position() + torsoAdd + polar(armSpace * size, self.chassiDir + 90 * side);
}

// Larger than what can be hit: it must look as heavy as it is.
void MechFigure::draw_mech(const GameObject& self, double size) const {
    constexpr double looming = 1.35;
    const double arms = size * 1.15;  // close to where their shots begin
    size *= looming;
    const Vec2 shake{self.xshake, self.yshake};
    const auto part = [&](SpriteId sprite, Vec2 at, double length, double angle, Color colour) {
        draw_sprite_ext(sprite, 0, at.x + shake.x, at.y + shake.y, length * size, size, angle, colour,
                        self.image_alpha);
    };
    const Vec2 torso = self.position() + torsoAdd;
    const Vec2 hip = polar(legSpace * size, legDir + 90);
    part(spr::mech_leg, torso + hip, legRunXs1, legDir, looks.legCol);
    part(spr::mech_leg, torso - hip, legRunXs2, legDir, looks.legCol);
    part(spr::mech_torso, torso, 1, self.chassiDir, looks.torsoCol);
    for (const int side : {1, -1})
        part(spr::mech_arm, shoulder(self, side, arms), 1, headDir + armTurn * side, looks.armCol);
    part(spr::mech_head, self.position(), 1, headDir, looks.headCol);
    const Vec2 visor = self.position() + shake + polar(7 * size, headDir);
    draw_sprite_ext(spr::light_small, 0, visor.x, visor.y, 0.11 * size, 0.2 * size, headDir,
                    make_colour_rgb(190, 245, 255), self.image_alpha);
}
