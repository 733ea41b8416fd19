#include "vehicles/mech_figure.h"

#include "engine/draw.h"
#include "sprites/vehicles.h"

Vec2 MechFigure::shoulder(const GameObject& self, int side, double size) const {
    return self.position() + torsoAdd + polar(armSpace * size, self.chassiDir + 90 * side);
}

void MechFigure::draw_mech(const GameObject& self, double size) const {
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
        part(spr::mech_arm, shoulder(self, side, size), 1, headDir + armTurn * side, looks.armCol);
    part(spr::mech_head, self.position(), 1, headDir, looks.headCol);
}
