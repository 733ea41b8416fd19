/*
 * Sets a building up, dresses it and carries it through construction. create() gives it default
 * looks and an alarm; dress() replaces the looks and ends in build(), which stacks the slices
 * afresh and fills hp, so a rebuild also heals. An ordered house goes through
 * start_construction(), rise() and finish_construction() in that order, with its real colours and
 * height kept in the fin fields meanwhile.
 */
#include "environment/building.h"

#include "effects/fade_effects.h"
#include "engine/draw.h"
#include "sprites/effects.h"
#include "sprites/world.h"

void objBuild::create() {
    objAllPar::create();
    typeObj = TypeObj::build;
    image_speed = 0;
    image_angle = choose(0, 180, 90, 270);
    topLayers = 1;
    dress({.colour = make_colour_rgb(20, 18, 10), .roof = make_colour_rgb(200, 180, 100)});
    // The delay leaves put_building() time to call dress(), which sets the blueprint only after
    // create() has returned.
    set_alarm(furnish, 1);
}

// Only an unset sprite or angle leaves the present one alone. The other looks are overwritten,
// with defaults where the caller names none, so layers falls back to 8.
void objBuild::dress(const BuildingLooks& looks) {
    if (looks.sprite) sprite_index = looks.sprite;
    layersDef = looks.layers;
    layerDisM = looks.height;
    szAdd = looks.growth;
    image_blend = looks.colour;
    image_blendTop = looks.roof;
    layerDest = looks.ruin;
    propScript = looks.blueprint;
    eaves = looks.eaves;
    if (looks.angle) image_angle = *looks.angle;
    build();
}

void objBuild::build() {
    stack_slices();
    // The order counts when there is just one slice: it ends up as the roof, frame 2.
    slices.front().ind = 1;
    slices.back().ind = 2;
    if (eaves && layers > 2) slices[slices.size() - 2].ind = 3;
    // Four storeys at 15 each make 60 hp, and a zheight of 6.
    hp = layerHpDef * layers;
    zheight = layers * 1.5;
}

void objBuild::on_alarm(int number) {
    switch (number) {
        case furnish:
            if (propScript) propScript->furnish(*this);
            break;
        case fall:
            lose_storey();
            break;
        case smoulder:
            smoke_on();
            break;
        default:
            break;
    }
}

void objBuild::destroy() {
    for (const Part& part : parts) instance_destroy(part.part);
    instance_destroy(myFloorMask);
}

BuildingLooks family_house() {
    const double red = 150 + random(100), green = 150 + random(100), blue = 150 + random(100);
    return {.sprite = choose(spr::build_house_1, spr::build_house_2, spr::build_house_3, spr::build_house_4),
            .layers = 4,
            .height = 0.02,
            .colour = c_white,
            .roof = make_colour_rgb(red, green, blue),
            .eaves = true};
}

void objShoreApp::create() {
    objBuild::create();
    dress(family_house());
}

void objSignedBuild::create() {
    objBuild::create();
    signInd = random(sprite_get_number(sign));
    signAng = random(360);
}

// ---- Ordered by players

void objBuild::start_construction() {
    constructed = false;
    image_alpha = 0.8;
    typeCollision = typeBCollision = false;
    finColTop = image_blendTop;
    finColBot = image_blend;
    finHeight = layerDisM;
    image_blend = make_colour_rgb(96, 50, 40);  // bricks
    image_blendTop = make_colour_rgb(206, 122, 92);
    build();
    // Comes after build(), since rise() changes the last slice of the new stack.
    rise(0);
}

void objBuild::rise(double share) {
    risen = share;
    // Never quite flat: a storey of 0.03 is 0.003 at share 0, 0.0165 at a half and whole at 1.
    layerDisM = finHeight * (0.1 + 0.9 * share);
    const bool roofed = share > 0.65;
    slices.back().ind = roofed ? 2 : 0;
    slices.back().col = roofed ? make_colour_rgb(226, 170, 104) : image_blendTop;
}

void objBuild::finish_construction() {
    image_alpha = 1;
    typeCollision = typeBCollision = constructed = true;
    instance_destroy(myFloorMask);
    image_blendTop = finColTop;
    image_blend = finColBot;
    if (finHeight > 0) layerDisM = finHeight;
    // Replaces the brick slices and the wooden roof, now that the real colours and height are
    // back.
    build();

    constexpr int apart = 32;
    const Rect ground = bbox();
    // One puff for each whole 32 pixels both ways: a sprite of 160 by 100 gives 5 columns and 3
    // rows.
    for (int row = 0; row < static_cast<int>(sprite_height() / apart); ++row)
        for (int column = 0; column < static_cast<int>(sprite_width() / apart); ++column) {
            const Vec2 at{ground.left + apart * column + random_range(-8, 8),
                          ground.top + apart * row + random_range(-8, 8)};
            const Color colour = choose(image_blendTop, image_blend);
            ef_fade<objFadeEfSky>(at, spr::fx_dust, colour,
                                  {.alpha = 0.5,
                                   .size = 0.4 + random(0.2),
                                   .speed = {random_range(-2, 2), random_range(-2, 2)},
                                   .spin = choose(2.0, -2.0),
                                   .start = 5 + random(5),
                                   .disSpd = 0.01 + random(0.03)});
        }
}
