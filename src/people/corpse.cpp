#include "people/corpse.h"

#include "effects/decals.h"
#include "engine/sprite_data.h"

void objHCorpse::on_alarm(int) {
    for (const DrawRecord& part : parts) add_decal(part);
    instance_destroy(*this);
}

// Head and legs lie at the ends of the torso, each fallen a little to one side. The eyes are closed.
void leave_corpse(const objHuman& dead) {
    const HumanLook& looks = dead.looks;
    const double way = dead.chassiDir, size = looks.scaleDef - 0.2;
    const auto part = [&](SpriteId sprite, double frame, double distance, double turn, double scale) {
        const Vec2 at = dead.position() + polar(distance, way);
        return DrawRecord{sprite, frame, at.x, at.y, scale, scale, way + turn, 0xC0C0C0, 1};
    };
    auto& corpse = instance_create<objHCorpse>(dead.x, dead.y);
    corpse.parts = {
        part(sprite_info(looks.legDefSpr).companion, choose(9, 28), -12, 180 + random_range(-22, 22),
             size + 0.1),
        part(looks.torso, looks.torsoInd + 1, 0, random_range(-45, 45), size),
        part(looks.head, looks.headInd + 1, 12 + random(4), random_range(-22, 22), size),
    };
    corpse.parts[0].colour = merge_colour(c_black, looks.legCol, 0.75);
}
