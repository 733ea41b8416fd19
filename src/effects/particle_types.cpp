/*
 * Holds the first looks of the particles as compile-time constants and copies them into each
 * ParticleTypes that is made. The constants never change: whoever recolours a type changes a
 * member, which particle_types hands out by reference from the particle systems. Such a change
 * shows for everybody who uses that member, while a new ParticleTypes begins with the plain looks
 * again.
 */
#include "effects/particle_types.h"

#include "effects/particle_systems.h"
#include "sprites/effects.h"

namespace {

// The types below are constexpr, so this and make_colour_rgb must both work at compile time.
constexpr Color rgb(int red, int green, int blue) { return make_colour_rgb(red, green, blue); }
// A whole circle in degrees; it stops at 359 because 360 is the same angle as 0. It serves for
// orientation as well as direction.
constexpr ParticleRange any_way{0, 359};

// Designated initialisers must follow the order of the fields in ParticleType, and a field left
// out keeps its default. The alphas end at 0, as in all types here, so that particles fade away
// instead of vanishing at once.
constexpr ParticleType crash{.shape = spr::pt_line,
                             .size = {0.45, 1.2, -0.02, -0.07},
                             .xscale = 0.41,
                             .yscale = 0.41,
                             .add = true,
                             .colours = {rgb(246, 234, 40), rgb(255, 52, 0), c_white},
                             .alphas = {1, 0.54, 0},
                             .life_min = 29.58,
                             .life_max = 43.66,
                             .orientation = {0, 359, 5, 5},
                             .speed = {0.87, 3.68, -0.07, 0.26},
                             .direction = {0, 359, -0.02, 5}};

// mix goes with a list of two colours, here as in fire and trail; the types that list three leave
// it off.
constexpr ParticleType shatter{.shape = spr::pt_disk,
                               .size = {0.07, 0.07, 0.07, 0.77},
                               .mix = true,
                               .colours = {rgb(255, 255, 2), rgb(247, 255, 0)},
                               .alphas = {1, 0.53, 0},
                               .life_min = 18.31,
                               .life_max = 16.9,
                               .orientation = any_way};

// Starts as a copy of crash, so a change to the colours, alphas, size or life of crash reaches
// this one, too. It is about a fifth as wide, 0.09 against 0.41, and its speed starts from 0.02 to
// 0.21 instead of 0.87 to 3.68, so it stays near where it appeared.
constexpr ParticleType point = [] {
    ParticleType spark = crash;
    spark.shape = spr::pt_disk;
    spark.xscale = 0.09;
    spark.yscale = 0.07;
    spark.speed = {0.02, 0.21, -0.02, 0.26};
    return spark;
}();

constexpr ParticleType blast{.shape = spr::pt_ring,
                             .size = {0.02, 0.02, 0.35},
                             .add = true,
                             .colours = {rgb(255, 0, 0), rgb(255, 165, 0), rgb(255, 255, 0)},
                             .alphas = {1, 0.73, 0},
                             .life_min = 15.49,
                             .life_max = 16.9,
                             .orientation = any_way,
                             .speed = {0.02, 0.02}};

// Shares all but the colours with blast, which must therefore stand above it. All three colours
// are replaced, or a warm one would remain; the middle one lies halfway between its neighbours.
constexpr ParticleType energy_blast = [] {
    ParticleType ring = blast;
    ring.colours[0] = c_white;
    ring.colours[1] = merge_colour(c_white, c_aqua, 0.5);
    ring.colours[2] = c_aqua;
    return ring;
}();

// Both limits of life are 30, so particles that appear together also end together.
constexpr ParticleType fire{.shape = spr::pt_explosion,
                            .size = {0.02, 0.02, 0.07},
                            .add = true,
                            .mix = true,
                            .soft = true,
                            .colours = {rgb(255, 8, 8), rgb(242, 195, 41)},
                            .alphas = {1, 0.32, 0},
                            .life_min = 30,
                            .life_max = 30,
                            .orientation = {0, 359, 0, 5},
                            .speed = {0.82, 0.82, 0, 5},
                            .direction = {0, 359, 5, 4.39}};

constexpr ParticleType explode{.shape = spr::pt_smoke,
                               .size = {0.54, 1.24, -0.02},
                               .add = true,
                               .soft = true,
                               .colours = {rgb(255, 0, 0), rgb(255, 165, 0), rgb(255, 255, 0)},
                               .alphas = {0.5, 0.26, 0},
                               .life_min = 4.22,
                               .life_max = 21.13,
                               .orientation = any_way,
                               .speed = {6, 10, -0.1},
                               .direction = {0, 359, 0, 33}};

// Alphas of 0, 1, 0 let it form slowly and then thin out; the other types here are strongest at
// the start.
constexpr ParticleType smoke{.shape = spr::pt_explosion,
                             .size = {-0.82, 1.1, 0.02, 0.02},
                             .xscale = 0.35,
                             .yscale = 0.38,
                             .soft = true,
                             .colours = {rgb(63, 63, 63), rgb(105, 105, 105), rgb(238, 238, 238)},
                             .alphas = {0, 1, 0},
                             .life_min = 21.13,
                             .life_max = 80.28,
                             .orientation = {0, 359, 1.24, 0.45},
                             .speed = {-0.3, 0.3},
                             .direction = any_way};

// It has the longest life of the types here, up to 105.63, so at an equal rate more of these are
// in the air at once.
constexpr ParticleType trail{.shape = spr::pt_smoke,
                             .size = {0.45, 0.77},
                             .add = true,
                             .mix = true,
                             .soft = true,
                             .colours = {rgb(33, 33, 33), rgb(120, 120, 120)},
                             .alphas = {0.94, 0.53, 0},
                             .life_min = 83.1,
                             .life_max = 105.63,
                             .orientation = {0, 359, 2.93, 5},
                             .speed = {0.12, 0.45},
                             .direction = any_way};

constexpr ParticleType repair{.shape = spr::pt_spark,
                              .size = {0.3, 0.3, 0.07},
                              .add = true,
                              .alphas = {0.8, 0.52, 0},
                              .life_min = 15.49,
                              .life_max = 15.49,
                              .direction = any_way};

// Its direction starts at 0 alone, where the other types that name one span the circle. It names
// no colours, so each copy has the default until somebody sets them.
constexpr ParticleType engine_burst{.shape = spr::pt_sphere,
                                    .size = {1, 1.62, -0.1},
                                    .add = true,
                                    .soft = true,
                                    .alphas = {0.7, 0.5, 0},
                                    .life_min = 19.72,
                                    .life_max = 35.21,
                                    .orientation = any_way,
                                    .speed = {15, 20, -1.28, 4.34},
                                    .direction = {0, 0, 0, 2}};

constexpr ParticleType grass_scatter{.shape = spr::pt_line,
                                     .size = {0.36, 0.36, -0.01},
                                     .colours = {rgb(7, 92, 140), rgb(49, 130, 222), rgb(78, 28, 38)},
                                     .alphas = {1, 0.5, 0},
                                     .life_min = 43.66,
                                     .life_max = 87.32,
                                     .orientation = {0, 359, 0.02, 20},
                                     .speed = {0.4, 2, -0.01},
                                     .direction = {0, 359, 0, 30}};

}  // namespace

// Some members take a constant of another name: ptBreak is shatter, ptSmokeB is trail.
ParticleTypes::ParticleTypes()
    : ptCrash(crash),
      ptBreak(shatter),
      ptPoint(point),
      ptFire(fire),
      ptEneBlast(energy_blast),
      ptBlast(blast),
      ptExplode(explode),
      ptSmoke(smoke),
      ptSmokeB(trail),
      ptRepair(repair) {
    // fill makes four separate copies, so recolouring the one of a player leaves the others alone.
    ptEngineBurst.fill(engine_burst);
    ptGrassScatter.fill(grass_scatter);
}

ParticleTypes& particle_types() { return particle_systems().types; }
