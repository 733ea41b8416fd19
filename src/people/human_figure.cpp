#include "people/human_figure.h"

#include "effects/camera.h"
#include "effects/look.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "engine/sprite_data.h"
#include "sprites/effects.h"
#include "world/placement.h"

namespace {

constexpr int surfSz = 180;  // of the picture: bounds the body and all that it carries

struct Arm {
    double aside, length;  // degrees from straight ahead, and how long it looks from above
};

// A hand pulls back under the body and comes round over the water.
Arm arm_at(double turn, double reach) {
    constexpr double front = 14, hip = 160;
    const Arm treads{62 + 24 * dsin(2 * turn), 0.8};
    const double along = dcos(turn);
    const Arm strokes = turn < 180 ? Arm{along > 0 ? front : hip, 0.25 + 0.85 * std::abs(along)}
                                   : Arm{lerp(hip, front, (turn - 180) / 180), 0.95};
    return {lerp(treads.aside, strokes.aside, reach), lerp(treads.length, strokes.length, reach)};
}

}  // namespace

void HumanFigure::draw_torso(const GameObject& self, Vec2 at, double dir, double arms, double alpha) const {
    const double xs = self.image_xscale * allSz + torsoScale.x, ys = self.image_yscale * allSz + torsoScale.y;
    const SpriteId parts = sprite_info(looks.torso).companion;
    const auto draw = [&](SpriteId sprite, double frame) {
        draw_sprite_ext(sprite, looks.torsoInd + frame, at.x, at.y, xs, ys, dir, looks.torsoCol, alpha);
    };
    if (lies) return draw(parts, lying_body);
    if (!swim) return draw(looks.torso, arms);
    for (const int side : {1, -1}) {
        const Arm arm =
            arm_at(wrap_angle(strokes.turn + (side > 0 ? 0 : 180 * strokes.reach)), strokes.reach);
        const Vec2 shoulder = at + rot_cord(0, side * 14.5 * ys, dir);
        draw_sprite_ext(parts, looks.torsoInd + 1, shoulder.x, shoulder.y, xs * arm.length, side * ys,
                        dir - side * arm.aside, looks.torsoCol, alpha);
    }
    draw(parts, 0);
}

// Everything below the weapon in the hands.
void HumanFigure::draw_body(const GameObject& self, double x, double y, double leg_stretch, double leg_alpha,
                            double torso_alpha, double arms) const {
    const double xs = self.image_xscale * allSz, ys = self.image_yscale * allSz;
    x += torsoAt.x;
    y += torsoAt.y;
    const Vec2 hips = lies ? polar(-lying_legs_at * allSz, self.chassiDir) : Vec2{};
    draw_sprite_ext(leg, legInd, x + hips.x, y + hips.y, leg_stretch * xs, ys, legDir, looks.legCol,
                    leg_alpha);
    const double dir = self.chassiDir + torsoWobb;
    for (const Carried& one : back) {
        if (swim) break;  // it hangs too deep to be seen
        const Vec2 place = polar(one.dis, dir + 180 + one.dir);
        draw_sprite_ext(one.sprite, 0, x + place.x, y + place.y, xs, ys, dir + one.angle, c_white,
                        torso_alpha);
    }
    draw_torso(self, {x, y}, dir + torsoWepBend, arms, torso_alpha);
}

// Turned against half of the torso's swing, so that it keeps looking ahead.
void HumanFigure::draw_head(const GameObject& self, double x, double y, double alpha) const {
    const Vec2 at = headAt + (lies ? polar(lying_head_at * allSz, self.chassiDir) : Vec2{});
    draw_sprite_ext(looks.head, looks.headInd + headIndAdd, x + at.x, y + at.y, self.image_xscale * allSz,
                    self.image_yscale * allSz, headDir - torsoWobb * 0.5, looks.headCol, alpha);
}

// A little larger, below the body: it keeps dark clothes off a dark street.
void HumanFigure::draw_bright_edge(const GameObject& self, Vec2 middle) {
    const double own_size = allSz;
    allSz *= 1.1;
    gpu_set_fog(true, make_colour_rgb(186, 196, 212));
    draw_body(self, middle.x, middle.y, legXs, legA, torsoA, torsoIndAdd);
    gpu_set_fog(false);
    allSz = own_size;
}

void HumanFigure::draw_human_dra(const GameObject& self) {
    constexpr double tiny = 6;    // from this far away, nobody sees a person move
    constexpr double near = 320;  // further out of the picture nobody is drawn
    const objCamera* eye = camera();
    const bool seen = world_view().rect().grown(near).contains(self.position()) && !(eye && eye->zoom > tiny);
    if (picture.width() == 0)
        picture = Picture(surfSz, surfSz);
    else if (!seen)
        return;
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
    const double middle = surfSz * 0.5;
    if (!swim) draw_bright_edge(self, {middle, middle});
    draw_body(self, middle, middle, legXs, legA, torsoA, torsoIndAdd);
    if (!swim)  // both hands tread water
        draw_sprite_ext(wepDraSpr, wepInd, middle + wepD.x, middle + wepD.y, self.image_xscale * allSz,
                        self.image_yscale * allSz, wepDir + wepDirBend, c_white, wepA);

    if (swim) {  // back and hips lie under the water, where draw_human_swim shows them
        const Vec2 hips = Vec2{middle, middle} + torsoAt + polar(-17, self.chassiDir);
        gpu_set_blendmode(Blend::subtract);
        draw_sprite_ext(spr::light_soft, 0, hips.x, hips.y, 0.36, 0.5, self.chassiDir, c_white, 1);
        gpu_set_blendmode(Blend::normal);
    }

    // The head has an outline of its own, to stand out from the shoulders.
    set("steps", 0.5, by.outlM * headA);
    draw_head(self, middle, middle, headA);
    shader_reset();
    surface_reset_target();
}

// The trembling shows twice as strong on people.
void HumanFigure::draw_human(const GameObject& self, double scale, double alpha) const {
    draw_picture_ext(picture, self.x + 2 * self.xshake, self.y + 2 * self.yshake, scale, scale, 0, c_white,
                     alpha);
}

void HumanFigure::draw_human_swim(const GameObject& self) const {
    const double x = self.x + self.xshake, y = self.y + self.yshake;
    const double alpha = 0.4 + headA * 0.5;
    draw_body(self, x, y, 0.7, alpha, alpha, 0);
    draw_head(self, x, y, alpha);
}
