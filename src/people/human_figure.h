// How a person looks at this moment: legs, torso and head, each turned on its own, a weapon in the hands and
// others on the back. Whoever has such a figure moves its parts in each step; the rest is here.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/draw.h"
#include "engine/surface.h"
#include "people/human_record.h"

// Pictures of blood have four shapes, first on hard ground, then drunk by grass and clothes.
inline constexpr int blood_shapes = 4;
double blood_on_ground(Vec2 at, int shape);
inline constexpr Color black_blood = make_colour_rgb(70, 255, 255);  // of the syndicate: the red is gone
inline constexpr Color torn_armour = make_colour_rgb(255, 130, 50);

struct HumanFigure : HumanTraits {
    // Legs
    SpriteId leg = HumanLook::human_legs;
    double legInd = 0, legDir = 0;
    double legXs = 1, legA = 1;  // stretched along their direction; opacity
    double legOut = 0;           // how far along it they begin
    double waist = 0;            // how much of the body shows between shoulders and legs: of who leans over

    // Torso. It faces where the whole body faces: chassiDir
    double torsoIndAdd = 0;  // 1 strained, 2 holding something
    double torsoWepBend = 0;
    Vec2 torsoAt;     // from the middle of the body
    Vec2 torsoScale;  // added to its scale
    double torsoA = 1;
    double torsoWobb = 0;  // its turn in the rhythm of the steps

    bool lies = false;  // stretched out, in the air or on the ground

    // Arms that move on their own, the right one first. Without them the torso has its own painted on.
    struct Arm {
        double aside = 0, length = 0;  // degrees from straight ahead, and how long it looks from above
    };
    std::optional<std::array<Arm, 2>> arms;

    // Swimming: legs lie under the water.
    bool swim = false;
    struct Strokes {
        double turn = 0;   // degrees: a hand is ahead at 0, at the hip at 180, and comes back over the water
        double reach = 0;  // 1: long ones; 0: it treads water
        double lean = 1;   // head and shoulders lie ahead; 0 before a wall, or they would lie on it
    } strokes;

    // Head
    double headDir = 0, headIndAdd = 0;  // 1: eyes closed
    Vec2 headAt;
    double headA = 1;

    // Weapon in the hands
    SpriteId wepDraSpr;
    double wepInd = 0;
    Vec2 wepD;  // from the middle of the body
    double wepDir = 0, wepDirBend = 0, wepA = 1;

    struct Carried {  // on the back
        SpriteId sprite;
        double dir = 0, dis = 0, angle = 0;
    };
    std::array<Carried, 2> back;

    double allSz = 1;  // of all parts

    // Of who lies: the frame of the torso's companion, and how far legs and head are from its middle.
    static constexpr double lying_body = 2, lying_legs_at = 28, lying_head_at = 19;

    void draw_human_dra(const GameObject& self);  // its own picture, when it looks different
    void draw_human(const GameObject& self, double scale = 1,
                    double alpha = 1) const;  // the picture, where the person is
    void draw_shadow(const GameObject& self, Vec2 offset, double scale, double alpha) const;
    void draw_human_swim(const GameObject& self) const;  // under the surface of the sea

private:
    using Parts = std::vector<DrawRecord>;
    void add_torso(Parts& parts, const GameObject& self, Vec2 at, double dir, double pose,
                   double alpha) const;
    static void add_wounds(Parts& parts, const GameObject& self, Vec2 at, double dir, double alpha);
    void add_body(Parts& parts, const GameObject& self, Vec2 at, double leg_stretch, double leg_alpha,
                  double torso_alpha, double pose) const;
    DrawRecord head(const GameObject& self, Vec2 at, double alpha) const;

    Picture picture;
    Parts painted;  // what it shows
    bool just_painted = false;
};
