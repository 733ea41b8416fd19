// Houses, lamps, fences and walls: all that is built. Walls of ordinary houses stand
// among people; roofs and tall blocks lie above them.
#include <algorithm>
#include <array>
#include <cmath>
#include <functional>

#include "economy/construction/structures.h"
#include "economy/garage_door.h"
#include "effects/look.h"
#include "effects/plx_over.h"
#include "enemies/electric.h"
#include "enemies/syndi_wall.h"
#include "enemies/tower.h"
#include "engine/mask.h"
#include "engine/sprite_data.h"
#include "environment/basket_goal.h"
#include "environment/building.h"
#include "environment/fence.h"
#include "environment/roof_details.h"
#include "environment/street_light.h"
#include "environment/traffic_light.h"
#include "environment/wall.h"
#include "picture/pass.h"
#include "ship/portal.h"
#include "sprites/economy.h"
#include "sprites/effects.h"
#include "sprites/ui.h"
#include "sprites/world.h"
#include "vehicles/car.h"
#include "world/grid.h"
#include "world/placement.h"

namespace {

// Soot and holes in the roof of a battered house: one mark after the other, and each grows. They lie where
// the roof is wide enough, always at the same places of a house.
template <class Draw>
void for_each_scar(const objBuild& self, const DrawRecord& roof, Draw draw) {
    const double battered = self.battered();
    if (battered <= 0) return;
    // Damage is shared out over six marks. At a battered of 0.5 the loop places three: the first
    // two are fully grown and the third is half grown. At 0.25 it places two, at 0.75 and 0.25 of
    // their growth.
    constexpr double scars = 6, margin = 18;
    const SpriteInfo& info = sprite_info(roof.sprite);
    TurnedMask walls;
    // The mask is neither scaled nor turned, because places are tried in the sprite's own
    // coordinates. Only an accepted place is scaled, turned and moved to where the roof is drawn.
    walls.set(&sprite_frame(info, 0).mask, 1, 1, 0);  // no terrace
    const auto on_roof = [&](Vec2 at) {
        // A place counts only if the points 18 pixels from it on all four sides are on the roof
        // too, so that a mark doesn't hang over the edge.
        return std::ranges::all_of(std::array{0, 90, 180, 270},
                                   [&](int way) { return walls.covers(at + polar(margin, way)); });
    };
    // The position of the house is the seed, so nothing needs to be stored and the marks don't
    // jump between frames. At x 100, y 50 it is 72.5: the first place is the middle of the sprite,
    // the second is at -0.2451 of its width and -0.4302 of its height. A random number here would
    // make them flicker.
    const double own = self.x * 0.37 + self.y * 0.71;
    const auto spread = [&](int i, double by) { return std::fmod(std::fabs(own) + i * by, 1.0) - 0.5; };
    int scar = 0;
    // i counts tries and scar counts marks that were placed. A refused place costs a try but no
    // mark, and a narrow roof may end with fewer marks after 24 tries. Places depend on i alone,
    // so more damage adds marks without moving the earlier ones.
    for (int i = 0; i < 24 && scar < scars * battered; ++i) {
        const Vec2 at{spread(i, 0.7549) * info.width, spread(i, 0.5698) * info.height};
        if (!on_roof(at)) continue;
        const double grown = clamp(battered * scars - scar, 0, 2) / 2;
        const Vec2 shown =
            Vec2{roof.x, roof.y} + rot_cord(at.x * roof.xscale, at.y * roof.yscale, roof.angle);
        draw(DrawRecord{spr::decal_scorch, static_cast<double>(i), shown.x, shown.y, 0.5 + 0.45 * grown,
                        0.5 + 0.45 * grown, i * 77.0, make_colour_rgb(22, 18, 18), 0.7 * roof.alpha});
        // From half damage on, every second mark gets a hole over its soot. The frame falls with
        // the mark's number and rises with damage: at 0.5 the marks 0 and 2 show frames 1 and 0,
        // at full damage the marks 0, 2 and 4 show 3, 2 and 1. The halving of scar is of whole
        // numbers.
        if (battered >= 0.5 && scar % 2 == 0)
            draw(DrawRecord{spr::decal_roof_hole, std::max(0.0, 4 * battered - 1 - scar / 2), shown.x,
                            shown.y, 1.1 + 0.4 * grown, 1.1 + 0.4 * grown, roof.angle + 90 * i,
                            make_colour_rgb(190, 156, 128), roof.alpha});
        ++scar;
    }
}

// The scars go into the list right behind their roof. They are therefore painted on it, and roofs
// that are added later can still cover both.
void keep_battered_roof(std::vector<DrawRecord>& roofs, const objBuild& self, int first = 0) {
    keep_roof(roofs, self, first);
    if (roofs.empty() || self.slices.empty()) return;
    // This has to be a copy: push_back below may move the list's memory, and a reference to its
    // last record would then dangle while the scars are still being worked out from it.
    const DrawRecord roof = roofs.back();
    for_each_scar(self, roof, [&](const DrawRecord& scar) { roofs.push_back(scar); });
}

// From far away only the roofs of ordinary houses are left.
void house(const objBuild& self) {
    if (gt(look().buildA, 0)) {
        draw_solid(self, 1, look().buildA);
        draw_wall_scars(self, self.battered(), 1, look().buildA);
    }
    // This stands outside the test above, so the roof is kept even when the walls are not drawn.
    // Its first slice height has to match that of the walls, or the roof would float off them.
    keep_battered_roof(frame.midTops, self, 1);
}

void body(const Layered& self) { draw_solid(self, 1); }

void pillar(const Layered& self) {
    draw_solid(self, 1);
    keep_roof(frame.midTops, self, 1);
}

// The last slice at a height equal to its own index, which fits stacks that are drawn from height
// 0: of five slices it is number 4 at height 4. The stack must have at least one slice.
DrawRecord roof_of(const Layered& self) {
    const int top = static_cast<int>(self.slices.size()) - 1;
    return slice_record(self, top, top);
}

// Only sprite, frame and colour are replaced. Place, scale, angle and alpha stay those of the
// roof, so the sign leans and turns with it.
DrawRecord garage_sign(const Layered& self) {
    DrawRecord sign = roof_of(self);
    sign.sprite = spr::sign_garage;
    sign.frame = 0;
    sign.colour = c_white;
    return sign;
}

// Ordered by players. While its walls rise, a scaffold goes up with them.
void ordered(const objOrdered& self) {
    if (self.constructed) {
        draw_solid(self, 1);
        draw_wall_scars(self, self.battered(), 1);
        keep_battered_roof(frame.midTops, self, 1);
        if (is<objConGarage>(self)) frame.midTops.push_back(garage_sign(self));
        return;
    }
    const double width = self.sprite_width(), height = self.sprite_height();
    const int top = static_cast<int>(self.slices.size()) - 1;
    draw_solid(self, 1, look().buildA);
    // No scaffold stands around the first 0.3 of the rise, nor around anything whose shorter side
    // is below 90: a building of 80 by 200 gets none.
    if (self.risen < 0.3 || std::min(width, height) < 90) return;
    // draw_solid began at height 1, so the top slice lies one step above its index. The scaffold
    // uses the same height to end where the walls end.
    const DrawRecord walls = slice_record(self, top, top + 1);
    // How far the top leans away from the foot in the picture. The four corner poles share this
    // offset, so they are parallel and their tops meet the frame that is drawn last.
    const Vec2 up = Vec2{walls.x, walls.y} - self.position();
    for (const double x : {-0.5, 0.5})
        for (const double y : {-0.5, 0.5}) {
            const Vec2 foot = self.position() + rot_cord(x * width, y * height, self.image_angle);
            draw_sprite_ext(spr::px_line, 0, foot.x, foot.y, point_distance({}, up), 5,
                            point_direction({}, up), make_colour_rgb(200, 150, 60), 1);
        }
    draw_sprite_ext(spr::building_site, 2, walls.x, walls.y, width / 160, height / 160, self.image_angle,
                    c_white, 1);
}

// Platforms on top of each other, without walls. The gun turns on the highest.
void gun_tower(const Layered& self) {
    // The last topLayers slices are left out of this loop. With five slices and one top layer,
    // slices 0 to 3 are drawn at heights 1 to 4.
    for (int i = 0; i < static_cast<int>(self.slices.size()) - self.topLayers; ++i)
        draw_record(slice_record(self, i, i + 1));
    keep_roof(frame.midTops, self, 1);
}

// Their roofs are drawn again above people, right over these.
void landmark(const Layered& self) { draw_solid(self); }
void draw_landmarks() {
    each<objBuildModule, objRestau, objWepStore, objToolStore, objPoliceStation, objHospital>(landmark);
}
// Kept apart from landmark, because draw_landmarks is also used by draw_lit_windows, which wants
// the walls without scars.
void landmark_scars(const objBuild& self) { draw_wall_scars(self, self.battered()); }

// ---- Poles with something at their top

Vec2 pole(const GameObject& self, Vec2 foot) {
    // The result is the offset from the foot to the top, not a place in the world: callers add it
    // to the foot. The lean comes from the position without its shake, so a shaken pole moves as a
    // whole and doesn't bend.
    const Vec2 top = lean(self, self.layerDisM);
    draw_sprite_ext(spr::px_line, 0, foot.x, foot.y, point_distance({}, top), 3, point_direction({}, top),
                    make_colour_rgb(90, 92, 100), self.image_alpha);
    return top;
}

// shade runs from 0, the colour as it is, to 1, black.
void head(const GameObject& self, Vec2 at, double shade = 0) {
    draw_sprite_ext(self.sprite_index, self.image_index, at.x, at.y, 1, 1, self.image_angle,
                    merge_colour(self.image_blend, c_black, shade), self.image_alpha);
}

// The place where lamp and signal put their heads, worked out without drawing a pole. Lenses, lamp
// heads and glows that are drawn again in draw_lit_windows depend on both ways giving the same
// point.
Vec2 head_of(const GameObject& self) {
    return self.position() + Vec2{self.xshake, self.yshake} + lean(self, self.layerDisM);
}

void lens(const objRoadLight& self) {
    const Color lit = self.shown();
    // Red sits at one end of the box, yellow in the middle, and any other colour at the far end.
    // rot_cord turns this offset with the box.
    const double along = lit == c_red ? -6.8 : lit == c_yellow ? 0 : 6.8;
    const Vec2 at = head_of(self) + rot_cord(1, along, self.image_angle);
    const auto disc = [&](double size, Color colour) {
        draw_sprite_ext(spr::disc_white, 0, at.x, at.y, size, size, 0, colour, self.image_alpha);
    };
    disc(0.026, lit);
    disc(0.012, merge_colour(lit, c_white, 0.75));
}

void lamp_head(const GameObject& self) { head(self, head_of(self)); }

void lamp_glow(const objStreetLight& self) {
    const Vec2 at = head_of(self) + polar(self.sprite_width() * 0.85, self.image_angle);
    // At a brightness of 1 the glow has an alpha of 0.55. The caller sets the blend mode.
    const double shines = self.brightness();
    draw_sprite_ext(spr::light_small, 0, at.x, at.y, 0.9, 0.7, self.image_angle,
                    make_colour_rgb(255, 206, 140), 0.55 * shines);
}

void basket(const GameObject& self) { head(self, self.position() + pole(self, self.position())); }

void lamp(const GameObject& self) {
    const Vec2 foot = self.position() + Vec2{self.xshake, self.yshake};
    head(self, foot + pole(self, foot));
}

// A deep box: the dark ones below the head are its sides. One of its three lenses is lit.
void signal(const objRoadLight& self) {
    const Vec2 shake{self.xshake, self.yshake};
    // The shake is part of top, which is measured from the position. It must not be added again
    // below.
    const Vec2 top = shake + pole(self, self.position() + shake);
    // Three darkened copies at 80, 86 and 93 percent of the way up make the depth of the box. They
    // come before the head, which has to lie over them.
    for (const double height : {0.8, 0.86, 0.93}) head(self, self.position() + top * height, 0.85);
    head(self, self.position() + top);
    lens(self);
}

// ---- Fences and walls

void fence_ends(const Layered& self) { draw_wall_ends(self); }
void fence(const Layered& self) { draw_wall(self); }

// Some are of roots or cloth, and sway.
void sway_with(const objWall& self) { sway(frame.time * 0.02, self.ef * 0.008); }
// Does it lean over water? Then all that stands by it is before it, also houses and crowns that are higher.
bool leans_over_water(const objWall& self) {
    // Things lean away from the camera, so the ground that counts is 128 to the far side of the
    // wall. If across points 128 to the west and the wall stands 200 east of the eye, the product
    // is negative, side becomes -1, and the place 128 to the east is looked up.
    const Vec2 across = polar(128, self.image_angle + 90), from_eye = self.position() - frame.eye;
    const double side = across.x * from_eye.x + across.y * from_eye.y < 0 ? -1 : 1;
    return world_grid().look_at(self.x + across.x * side, self.y + across.y * side).water;
}
// Called once with true and once with false in a drawing. As the answer depends only on the wall
// and the eye, each wall is drawn in one of the two calls. Both loops need the same test.
void draw_walls(bool over_water) {
    each<objWall>([=](const objWall& self) {
        if (leans_over_water(self) != over_water) return;
        // Set anew for each wall, and in both loops: `each` resets the shader only after its last
        // thing, so a wall would otherwise sway like the one before it.
        sway_with(self);
        draw_wall_ends(self, 1);
    });
    each<objWall>([=](const objWall& self) {
        if (leans_over_water(self) != over_water) return;
        sway_with(self);
        draw_wall(self, 1);
    });
}

// ---- Above people

std::vector<const objBuild*> towers;  // kept for its memory only

void tower(const objBuild& self) { towers.push_back(&self); }

// Those in the middle of the picture hide those further out.
void draw_towers() {
    // The pointers are borrowed and hold for this drawing only. draw_lit_windows walks the same
    // list in the same order, so this has to run before it.
    towers.clear();
    each<objBuildTall>(tower);
    // Farthest first: towers nearer to the eye are painted later, over the others.
    std::ranges::sort(towers, std::greater(),
                      [](const objBuild* one) { return point_distance(one->position(), frame.eye); });
    for (const objBuild* one : towers) {
        draw_solid(*one);
        draw_wall_scars(*one, one->battered());
        keep_battered_roof(frame.highTops, *one);
    }
}

// Draws at once, where keep_battered_roof would put the same into a list. Landmarks are drawn from
// height 0, so roof_of falls exactly on their top slice.
void roof(const objBuild& self) {
    draw_record(roof_of(self));
    for_each_scar(self, roof_of(self), [](const DrawRecord& scar) { draw_record(scar); });
}

void sign(const objSignedBuild& self, Vec2 off, Color colour, double alpha) {
    const Vec2 at = self.position() + lean(self, self.layerDisM) * self.layers + off;
    draw_sprite_ext(self.sign, self.signInd, at.x, at.y, 1, 1, frame.time * 0.2 + self.signAng, colour,
                    alpha);
}

void roof_with_sign(const objSignedBuild& self) {
    roof(self);
    // The shadow is the same sign in black, moved by 8 along the fall of shadows. It has to come
    // before the coloured one.
    sign(self, frame.shadow * 8, c_black, shadow_alpha);
    sign(self, {}, self.signCol, 1);
}

void lit_sign(const objSignedBuild& self) { sign(self, {}, self.signCol, 0.25); }

void police_sign(const Layered& self) {
    DrawRecord marking = roof_of(self);
    // The marking is the last frame of the roof's own sprite, so it fits the roof without a place
    // of its own.
    marking.frame = sprite_get_number(marking.sprite) - 1;
    marking.colour = c_yellow;
    draw_record(marking);
}

void police_roof(const objBuild& self) {
    roof(self);
    police_sign(self);
}

void hospital_cross(const Layered& self) {
    const DrawRecord middle = roof_of(self);
    for (const int turn : {0, 90})
        draw_sprite_ext(spr::px_centre, 0, middle.x, middle.y, 50, 16, middle.angle + turn,
                        make_colour_rgb(160, 235, 215), 1);
}

// It hides what stands inside.
void garage_roof(const Layered& self) {
    draw_sprite_ext(self.sprite_index, 1, self.x, self.y, 0.8, 0.8, self.image_angle, c_black, 1);
    draw_record(roof_of(self));
    draw_record(garage_sign(self));
}

void draw_landmark_roofs() {
    each<objRestau, objWepStore, objToolStore>(roof_with_sign);
    each<objPoliceStation>(police_roof);
    each<objHospital>(roof);
}

// ---- Roofs and what lies on them, each with an outline of its own

void draw_roofs(const std::vector<DrawRecord>& roofs) {
    // The outline stays on after this function, also for the details that callers draw next. They
    // have to end it with shader_reset.
    outline_of(look().elightTSzM, 2, 0.8);
    for (const DrawRecord& roof : roofs) draw_record(roof);
}

void roof_detail(const RoofDetail& self) {
    const Vec2 at = self.position() + lean(self, self.plx);
    draw_sprite_ext(self.sprite_index, self.image_index, at.x, at.y, self.image_xscale, self.image_yscale,
                    self.image_angle, self.image_blend, self.image_alpha);
}

void roof_machine(const RoofMachine& self) {
    roof_detail(self);
    // The second part sits plx2 higher than the first and so leans further. Its frame comes from
    // the clock, without stored state: at a speed of 0.5 it is 5 frames further after 10 units of
    // time.
    const Vec2 at = self.position() + lean(self, self.plx + self.plx2) + Vec2{self.x2a, self.y2a};
    draw_sprite_ext(self.sprite_index2, self.image_index2 + frame.time * self.image_speed2, at.x, at.y,
                    self.image_xscale2, self.image_yscale2, self.image_angle2, self.image_blend2,
                    self.image_alpha2);
}

void raised(const objPlxOver& self) {
    const Vec2 at = self.position() + lean(self, self.layerDisM);
    draw_sprite_ext(self.sprite_index, self.image_index, at.x, at.y, self.image_xscale, self.image_yscale,
                    self.image_angle, self.image_blend, self.image_alpha);
}

void respawn_mark(const objBuild& self) {
    if (!self.spawnHere || self.slices.empty()) return;
    const int top = static_cast<int>(self.slices.size()) - 1;
    // One step above the index of the top slice, since ordinary houses are stacked from height 1.
    const DrawRecord roof = slice_record(self, top, top + 1);
    draw_sprite_ext(spr::icon_respawn, 0, roof.x, roof.y, 1, 1, frame.time, c_white, 1);
}

}  // namespace

// Roofs of ordinary houses, which towers lean over. Rubble and tiles have as many edges as leaves: in the
// moon all of them would shine white.
void draw_low_roofs() {
    constexpr ShaderValues<shOutlineLight> set;
    // This outline is for the raised things; draw_roofs then sets a stronger one of its own for
    // the roofs and their details.
    outline_of(1, 1);
    set("leaves", 0.8 * moon_share());
    each(raised);
    draw_roofs(frame.midTops);
    each<objRoofStuff1>(roof_detail);
    each<objRoofStuff2>(roof_machine);
    each<objBuild>(respawn_mark);
    set("leaves", 0);
    shader_reset();
}

namespace {

std::vector<const objBuild*> houses;  // kept for its memory only

// 1 where storeys of this house cover all of a car that stands there.
double hides(const objBuild& house, Vec2 place) {
    constexpr double fades = 30;
    const SpriteInfo& info = sprite_info(house.sprite_index);
    // Each storey is taken as a rectangle, shifted by its lean. A car is covered if it lies within
    // any of them, even when the foot of the house is far from it.
    const Vec2 storey = lean(house, house.layerDisM), away = place - house.position();
    double deepest = 0;
    for (std::size_t i = 0; i < house.slices.size(); ++i) {
        const Slice& slice = house.slices[i];
        // Turning back by the slice's angle lets the distance to its sides be read off directly.
        const Vec2 off = away - storey * static_cast<double>(i), own = rot_cord(off.x, off.y, -slice.ang);
        // How far inside the nearest side the place lies; negative outside, which the start value
        // of 0 discards. In a slice of 200 by 300, a car 85 from the middle across the width is 15
        // deep, and 15 of 30 gives 0.5.
        deepest = std::max(deepest, std::min(info.width * 0.5 * slice.xs - std::fabs(own.x),
                                             info.height * 0.5 * slice.ys - std::fabs(own.y)));
    }
    return std::min(1.0, deepest / fades);
}

// No car vanishes on its way: whoever drives shows through the houses that lean over the road, as a shape
// without its paint, or it would seem to drive on the roof.
void draw_hidden_cars() {
    constexpr double highest = 500, seen = 0.3, seen_of_players = 0.5;
    houses.clear();
    each<objBuildTall, objBuildPlain, objRestau, objWepStore, objToolStore, objPoliceStation, objHospital>(
        [](const objBuild& one) { houses.push_back(&one); });
    each<objCarParent>([&](const objCarParent& car) {
        // Cars without anyone in them get no shape.
        if (car.human.empty()) return;
        // The strongest cover counts, not the sum: two houses that each hide half of a car still
        // give 0.5.
        double hidden = 0;
        for (const objBuild* one : houses)
            if (point_distance(one->position(), car.position()) < highest)
                hidden = std::max(hidden, hides(*one, car.position()));
        // Fog paints everything in one flat colour and leaves the shape. It has to be off again
        // before the next thing is drawn.
        gpu_set_fog(true, car.player >= 0 ? player_colour(car.player) : c_black);
        // A player's car that is half covered shows at an alpha of 0.25, another at 0.15. In the
        // open both are at 0.
        draw_car_through(car, hidden * (car.player >= 0 ? seen_of_players : seen));
        gpu_set_fog(false);
    });
}

}  // namespace

void draw_high_roofs() {
    draw_roofs(frame.highTops);
    each<objRoofStuff1T>(roof_detail);
    each<objRoofStuff2T>(roof_machine);
    // The shapes go over roofs and their details, or these would hide them again; helicopters then
    // fly over both.
    draw_hidden_cars();
    draw_high_helicopters();
    shader_reset();
}

void draw_mid_buildings() {
    each<objBuildPlain, objShoreApp>(house);
    draw_landmarks();
    each<objRestau, objWepStore, objToolStore, objPoliceStation, objHospital>(landmark_scars);
    each<objGarageDoor>(plain);  // walls stand before it
    each<objTransport>(pillar);
    each(ordered);
    each<objSyndiTower>(gun_tower);
    each<objSyndiElecGen, objSyndiElecSpin>(shaken);
    each<objBasketGoal>(basket);
    each<objStreetLight>(lamp);
    each(signal);
}

void draw_sea_walls() { draw_walls(true); }

void draw_fences_and_walls() {
    each<objFenceTop>(fence_ends);
    each<objFenceTop>(fence);
    each<objBuildModule>(garage_roof);
    draw_walls(false);
    each<objSyndiWall>(body);
}

// Fills towers and frame.highTops, which draw_high_roofs and draw_lit_windows use later.
void draw_top_buildings() {
    draw_towers();
    draw_landmark_roofs();
}

// In the order of the picture, so that roofs and towers hide the windows behind them.
void draw_lit_windows() {
    // Paints roofs so that they cover windows drawn before them. It expects shLitWindows to be set
    // and leaves it set, although it switches shaders in between; whoever calls it has to reset.
    const auto black = [](const std::vector<DrawRecord>& roofs) {
        constexpr ShaderValues<shLitWindows> set;
        set("roof", 1);
        for (const DrawRecord& roof : roofs) draw_record(roof);
        set("roof", 0);
        shader_reset();
        gpu_set_fog(true, c_black);
        each<objBuildModule>(garage_roof);
        draw_landmark_roofs();
        gpu_set_fog(false);
        shader_set(shLitWindows);
    };
    shader_set(shLitWindows);
    // The same test as in house: where walls are left out, their windows must not shine either.
    if (gt(look().buildA, 0)) each<objBuildPlain, objShoreApp>(body);
    draw_landmarks();
    each<objConHouse>([](const objConHouse& self) {
        // Buildings whose walls are still rising show no windows.
        if (self.constructed) body(self);
    });
    each<objStreetLight>(lamp_head);
    black(frame.midTops);
    shader_reset();
    each<objPoliceStation>(police_sign);
    each<objHospital>(hospital_cross);
    each<objRestau, objWepStore, objToolStore>(lit_sign);
    shader_set(shLitWindows);
    // Reuses the list of draw_towers, still sorted from far to near, so nearer towers cover the
    // windows of those behind.
    for (const objBuild* one : towers) draw_solid(*one);
    black(frame.highTops);
    shader_reset();
    each(lens);
    // Glows add to what is there, so they brighten each other where they overlap. The mode has to
    // go back to normal, or all that is drawn later would be added too.
    gpu_set_blendmode(Blend::add);
    each(lamp_glow);
    gpu_set_blendmode(Blend::normal);
}
