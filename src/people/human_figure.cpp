#include "people/human_figure.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <utility>

#include "effects/camera.h"
#include "effects/look.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "engine/sprite_data.h"
#include "sprites/effects.h"
#include "world/grid.h"
#include "world/placement.h"

namespace {

constexpr int surfSz = 180;  // of the picture: bounds the body and all that it carries

// A hand pulls back under the body and comes round over the water.
HumanFigure::Arm arm_at(double turn, double reach) {
    using Arm = HumanFigure::Arm;
    constexpr double front = 14, hip = 160;
    const Arm treads{62 + 24 * dsin(2 * turn), 0.8};
    const double along = dcos(turn);
    const Arm strokes = turn < 180 ? Arm{along > 0 ? front : hip, 0.25 + 0.85 * std::abs(along)}
                                   : Arm{lerp(hip, front, (turn - 180) / 180), 0.95};
    return {lerp(treads.aside, strokes.aside, reach), lerp(treads.length, strokes.length, reach)};
}

// Less than players can see.
bool hardly_differ(const DrawRecord& one, const DrawRecord& other) {
    constexpr double pixels = 0.4, degrees = 1, share = 0.02;
    const auto near = [](double a, double b, double most) { return std::abs(a - b) < most; };
    return one.sprite == other.sprite && std::floor(one.frame) == std::floor(other.frame) &&
           one.colour == other.colour && near(one.x, other.x, pixels) && near(one.y, other.y, pixels) &&
           std::abs(angle_difference(one.angle, other.angle)) < degrees &&
           near(one.xscale, other.xscale, share) && near(one.yscale, other.yscale, share) &&
           near(one.alpha, other.alpha, share);
}

}  // namespace

double blood_on_ground(Vec2 at, int shape) {
    const FloorEf floor = world_grid().look(pos_cell(at.x), pos_cell(at.y)).floorEf;
    return shape + (floor == FloorEf::asphalt || floor == FloorEf::concrete ? 0 : blood_shapes);
}

void HumanFigure::add_torso(Parts& parts, const GameObject& self, Vec2 at, double dir, double pose,
                            double alpha) const {
    const double xs = self.image_xscale * allSz + torsoScale.x, ys = self.image_yscale * allSz + torsoScale.y;
    const SpriteId others = sprite_info(looks.torso).companion;
    const auto add = [&](SpriteId sprite, double frame) {
        parts.push_back({sprite, looks.torsoInd + frame, at.x, at.y, xs, ys, dir, looks.torsoCol, alpha});
    };
    if (lies) return add(others, lying_body);
    if (!swim && !arms) return add(looks.torso, pose);
    for (const int side : {1, -1}) {
        const Arm arm =
            arms ? (*arms)[side > 0 ? 0 : 1]
                 : arm_at(wrap_angle(strokes.turn + (side > 0 ? 0 : 180 * strokes.reach)), strokes.reach);
        const Vec2 shoulder = at + rot_cord(0, side * 14.5 * ys, dir);
        parts.push_back({others, looks.torsoInd + 1, shoulder.x, shoulder.y, xs * arm.length, side * ys,
                         dir - side * arm.aside, looks.torsoCol, alpha});
    }
    add(others, 0);
}

// A blot for each quarter of the health that is gone, holes in the syndicate's armour that still glow.
void HumanFigure::add_wounds(Parts& parts, const GameObject& self, Vec2 at, double dir, double alpha) {
    constexpr Vec2 places[] = {{1, 17}, {2, -18}, {11, -17}, {-9, 9}};
    const double lost = gt(self.maxHp, 0) ? 1 - self.hp / self.maxHp : 0;
    const Color colour = self.syndi ? black_blood : c_white;
    for (int i = 0; i < std::min<int>(std::size(places), std::lround(4 * lost)); ++i) {
        const Vec2 place = at + rot_cord(places[i].x, places[i].y, dir);
        parts.push_back({spr::fx_blood, double(blood_shapes + i), place.x, place.y, 0.5, 0.4, dir + 70 * i,
                         colour, alpha});
        if (self.syndi)
            parts.push_back(
                {spr::fx_splat, double(i), place.x, place.y, 0.18, 0.14, dir + 70 * i, torn_armour, alpha});
    }
}

// Everything below the weapon in the hands.
void HumanFigure::add_body(Parts& parts, const GameObject& self, Vec2 at, double leg_stretch,
                           double leg_alpha, double torso_alpha, double pose) const {
    const double xs = self.image_xscale * allSz, ys = self.image_yscale * allSz;
    at = at + torsoAt;
    const Vec2 hips =
        at + (lies ? polar(-lying_legs_at * allSz, self.chassiDir) : polar(legOut * xs, legDir));
    parts.push_back({leg, legInd, hips.x, hips.y, leg_stretch * xs, ys, legDir, looks.legCol, leg_alpha});
    if (waist > 0) {
        constexpr double deep = 22,
                         hidden = 14;  // the body from above, and what shoulders and legs cover of it
        const Vec2 belly = at + polar(0.5 * waist * xs, legDir);
        parts.push_back({sprite_info(looks.torso).companion, looks.torsoInd, belly.x, belly.y,
                         xs * (waist + hidden) / deep, ys * 0.72, legDir + 180, looks.torsoCol, torso_alpha});
    }
    const double dir = self.chassiDir + torsoWobb;
    for (const Carried& one : back) {
        if (swim) break;  // it hangs too deep to be seen
        const Vec2 place = at + polar(one.dis, dir + 180 + one.dir);
        parts.push_back({one.sprite, 0, place.x, place.y, xs, ys, dir + one.angle, c_white, torso_alpha});
    }
    add_torso(parts, self, at, dir + torsoWepBend, pose, torso_alpha);
    if (!swim) add_wounds(parts, self, at, dir + torsoWepBend, torso_alpha);
}

// Turned against half of the torso's swing, so that it keeps looking ahead.
DrawRecord HumanFigure::head(const GameObject& self, Vec2 at, double alpha) const {
    at = at + headAt + (lies ? polar(lying_head_at * allSz, self.chassiDir) : Vec2{});
    return {looks.head,
            looks.headInd + headIndAdd,
            at.x,
            at.y,
            self.image_xscale * allSz,
            self.image_yscale * allSz,
            headDir - torsoWobb * 0.5,
            looks.headCol,
            alpha};
}

// Painted anew only when a part has moved and players may see it: of themselves in each picture, of others in
// every second.
void HumanFigure::draw_human_dra(const GameObject& self) {
    constexpr double tiny = 6;    // from this far away, nobody sees a person move
    constexpr double near = 128;  // further out of the picture nobody is drawn
    const objCamera* eye = camera();
    const bool seen = world_view().rect().grown(near).contains(self.position()) && !(eye && eye->zoom > tiny);
    if (picture.width() == 0)
        picture = Picture(surfSz, surfSz);
    else if (!seen || std::exchange(just_painted, false))
        return;
    static Parts parts;  // kept for its memory only
    parts.clear();
    const Vec2 middle{surfSz * 0.5, surfSz * 0.5};
    add_body(parts, self, middle, legXs, legA, torsoA, torsoIndAdd);
    const std::size_t body = parts.size();
    if (!swim)  // both hands tread water
        parts.push_back({wepDraSpr, wepInd, middle.x + wepD.x, middle.y + wepD.y, self.image_xscale * allSz,
                         self.image_yscale * allSz, wepDir + wepDirBend, c_white, wepA});
    parts.push_back(head(self, middle, headA));
    if (surface_exists(picture) && std::ranges::equal(parts, painted, hardly_differ)) return;
    painted = parts;
    just_painted = self.player < 0;

    constexpr ShaderValues<shOutlineLight> set;
    const Look& by = look();
    const Texture face = sprite_get_texture(looks.head, looks.headInd + headIndAdd);
    surface_set_target(picture);
    draw_clear_alpha(c_black, 0);
    // One shader for all parts of all people: then a crowd is painted in one call.
    shader_set(shOutlineLight);
    set("outlCol", by.outlR, by.outlG, by.outlB, by.outlA);
    set("texel_size", face.texel_width, face.texel_height);
    set("colorM", 1, 1, 1);  // the hour colours them with the rest of the world
    set("colorA", 0, 0, 0);
    set("steps", 0, 0);
    if (!swim) {  // a bright edge, which keeps dark clothes off a dark street
        gpu_set_fog(true, make_colour_rgb(186, 196, 212));
        for (DrawRecord part : std::span(parts).first(body)) {
            part.xscale *= 1.1;
            part.yscale *= 1.1;
            draw_record(part);
        }
        gpu_set_fog(false);
    }
    for (const DrawRecord& part : std::span(parts).first(parts.size() - 1)) draw_record(part);

    if (swim) {  // back and hips lie under the water, where draw_human_swim shows them
        const Vec2 hips = middle + torsoAt + polar(-17, self.chassiDir);
        gpu_set_blendmode(Blend::subtract);
        draw_sprite_ext(spr::light_soft, 0, hips.x, hips.y, 0.36, 0.5, self.chassiDir, c_white, 1);
        gpu_set_blendmode(Blend::normal);
    }

    // The head has an outline of its own, to stand out from the shoulders.
    set("steps", 0.5, by.outlM * headA);
    draw_record(parts.back());
    shader_reset();
    surface_reset_target();
}

// The trembling shows twice as strong on people.
void HumanFigure::draw_human(const GameObject& self, double scale, double alpha) const {
    draw_picture_ext(picture, self.x + 2 * self.xshake, self.y + 2 * self.yshake, scale, scale, 0, c_white,
                     alpha);
}

void HumanFigure::draw_shadow(const GameObject& self, Vec2 offset, double scale, double alpha) const {
    draw_picture_ext(picture, self.x + offset.x, self.y + offset.y, scale, scale, 0, c_black, alpha);
}

void HumanFigure::draw_human_swim(const GameObject& self) const {
    const Vec2 at{self.x + self.xshake, self.y + self.yshake};
    const double alpha = 0.4 + headA * 0.5;
    Parts parts;
    add_body(parts, self, at, 0.7, alpha, alpha, 0);
    parts.push_back(head(self, at, alpha));
    for (const DrawRecord& part : parts) draw_record(part);
}
