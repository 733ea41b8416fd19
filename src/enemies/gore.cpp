#include "enemies/gore.h"

#include "render/decals.h"
#include "sprites/enemies.h"
#include "sprites/render.h"

void dress_gore(objFadeEf& piece, Vec2 from, Color colour, const Gore& looks) {
    if (looks.outward > 0) {
        const Vec2 flight = polar(looks.outward, point_direction(from, piece.position()));
        piece.hs = flight.x;
        piece.vs = flight.y;
    } else {
        piece.hs = random_range(-looks.speed, looks.speed);
        piece.vs = random_range(-looks.speed, looks.speed);
    }
    piece.hsm = piece.vsm = looks.slow;
    piece.image_xscale = piece.image_yscale = looks.size + random(looks.sizeMore);
    piece.xsadd = piece.ysadd = looks.growth;
    piece.spin = random_range(-looks.spin, looks.spin);
    piece.sprite_index = spr::visitor_blob;
    piece.ind = piece.image_index = random(sprite_get_number(spr::visitor_blob));
    piece.image_angle = random(360);
    piece.image_alpha = looks.alpha;
    piece.image_blend = colour;
    piece.start = looks.hold + random(looks.holdMore);
    piece.disSpd = 0.05 + random(0.05);
}

void gore_ring(Vec2 at, Color colour, double growth) {
    auto& ring = instance_create<objFadeEfHigh>(at.x, at.y);
    ring.sprite_index = spr::fx_ring;
    ring.image_blend = colour;
    ring.image_alpha = 0.9;
    ring.image_xscale = ring.image_yscale = 0.2;
    ring.xsadd = ring.ysadd = growth;
    ring.start = 5;
}

void gore_bloom(Vec2 at, Color colour) {
    auto& lump = instance_create<objFadeEfHigh>(at.x, at.y);
    lump.sprite_index = spr::visitor_blob;
    lump.image_blend = colour;
    lump.image_alpha = 0.9;
    lump.image_angle = random(360);
    lump.ind = lump.image_index = random(sprite_get_number(spr::visitor_blob));
    lump.indspd = 1;
    lump.image_xscale = lump.image_yscale = 2;
    lump.xsadd = lump.ysadd = 0.05;
    lump.start = 10;
    lump.disSpd = 0.05;
}

void splat_ground(Vec2 at, Color colour, double size) {
    add_decal({spr::fx_splat, random(sprite_get_number(spr::fx_splat)), at.x, at.y, size, size, random(360),
               colour, 0.8});
}

void fading_stain(Vec2 at, Color colour, double size) {
    auto& stain = instance_create<objFadeEfDecal>(at.x, at.y);
    stain.sprite_index = spr::fx_splat;
    stain.ind = stain.image_index = random(sprite_get_number(spr::fx_splat));
    stain.image_angle = random(360);
    stain.image_xscale = stain.image_yscale = size;
    stain.image_blend = colour;
    stain.xsadd = stain.ysadd = -0.005 / 2;
    stain.start = 100;
    stain.disSpd = 0.005;
}
