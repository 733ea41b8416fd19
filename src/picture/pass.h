// What the passes of the world's picture share: the frame's values, and how the instances of a type are
// drawn. Only the sources of the renderer include this. world_renderer.cpp has the passes in their order.
//
// To have a type drawn, add a line to the pass that it belongs to:
//     each(crate);                        has a function of its own: void crate(const objCrate&)
//
//     each<objRock, objHydrant>(shaken);  look like many others; one after the other
#pragma once

#include <cmath>
#include <vector>

#include "engine/draw.h"
#include "engine/surface.h"
#include "world/day_clock.h"
#include "world/layered.h"

class objCarParent;
class objHuman;

// One drawing of the world.
struct Frame {
    double time = 0;                            // the clock of all that turns and sways
    Vec2 eye;                                   // where the camera stands
    double zoom = 1;                            // pixels of the world for one of the picture
    double density = 1;                         // how many of the picture's are painted: see picture_density
    Rect view;                                  // what it sees
    double lamplight = 1;                       // how strongly lamps show: little by day
    Vec2 shadow;                                // where shadows fall: a length of 1
    double wet = 0;                             // 1 in full rain
    Vec2 wind;                                  // where it blows: a length of 1 in a storm
    std::vector<DrawRecord> lamps;              // all that shine, as strong as they look now
    std::vector<DrawRecord> houseLights;        // soft ones without relief
    bool flashed = false;                       // flash or sway was called
    std::vector<DrawRecord> midTops, highTops;  // roofs, drawn after all that they may cover
};
extern Frame frame;
inline constexpr double shadow_alpha = 0.6;

// ---- Instances

// Things are drawn when they stand in the view or this close to it. Long ones need more.
inline constexpr double usual_reach = 256;

template <class T, class Draw>
void each_of(Draw draw, double reach) {
    const Rect near = frame.view.grown(reach);
    frame.flashed = false;
    RosterWalk walk(awake_of_kind(type_of<T>()), next_birth());
    while (const Instance* one = walk.next())
        if (near.contains(one->position())) draw(static_cast<const T&>(*one));
    if (frame.flashed) shader_reset();
}
template <class T>
void each(void (*draw)(const T&), double reach = usual_reach) {
    each_of<T>(draw, reach);
}
template <class... Types, class Draw>
requires(sizeof...(Types) > 0) void each(Draw draw, double reach = usual_reach) {
    (each_of<Types>(draw, reach), ...);
}

inline void plain(const Instance& self) { draw_self(self); }
void shaken(const GameObject& self);
void shaken_copy(const GameObject& self, Vec2 at, double alpha = 1);  // elsewhere

// ---- Stacks of slices: stacks.cpp. `first`: height of the lowest one, in slices

void draw_solid(const Layered& self, int first = 0, double alpha = 1);  // walls between them; without roofs
// Pieces of one long wall or fence hide each other's ends: draw all ends first, then all else.
void draw_wall_ends(const Layered& self, int first = 0, double alpha = 1);
void draw_wall(const Layered& self, int first = 0, double alpha = 1);
void draw_wall_fronts(const Layered& self, int first = 0, double alpha = 1);  // draw_wall without its top
void draw_wall_top(const Layered& self, int first = 0, double alpha = 1);
void draw_wall_scars(const Layered& self, double battered, int first = 0, double alpha = 1);  // 0 to 1
DrawRecord slice_record(const Layered& self, int slice, int height, double alpha = 1);
void keep_roof(std::vector<DrawRecord>& roofs, const Layered& self, int first = 0);  // to be drawn later

// How far a layer of a thing leans away from the middle of the picture, for each step of height.
inline Vec2 lean(const Instance& self, double height) {
    return (self.position() - frame.eye) * (height / frame.zoom);
}

double ring_size();  // in the world: from far away, where people are tiny, rings grow
void draw_friends_ring(const GameObject& body, Vec2 at, double size = 1,
                       double alpha = 1);  // of who is in it
void draw_friends_rings(double alpha);     // of everybody

// Of what flies: `draw` paints it where it is told, as dark as it is told. `soft`: how far its edge runs out.
template <class Draw>
void draw_soft_shadow(Vec2 at, double soft, double dark, Draw draw) {
    constexpr double copies = 6;
    const double each_dark = 1 - std::pow(1 - dark, 1 / copies);
    for (double copy = 0; copy < copies; ++copy) draw(at + polar(soft, 360 * copy / copies), each_dark);
}

// ---- Layers: pictures as large as the view times their factor, drawn in the coordinates of the world

void open_layer(Surface& layer, double factor, Color colour = c_black, double alpha = 0);  // cleared
void draw_layer(const Surface& layer, double factor, double alpha = 1);
void close_layer();
double night_share();  // 0 by day, 1 at midnight
double low_sun();      // 1 around sunrise and sunset, until the moon is brighter
double moon_share();   // 1 from late evening on
double twilight();     // 1 halfway between sun and moon, when the sky still glows
double in_light(double day, double dusk, double night);  // what fits the light of now, or lies between
Color water_of_the_hour();
inline constexpr Tint moonlight{0.36, 0.54, 0.86};

// ---- Looks of what is drawn next. `each` ends those of its things: nobody needs to clean up

void flash(double red, double green, double blue);  // added to its colours: hits and pulses
inline void flash(double white) { flash(white, white, white); }
// Of people and mechs: they redden, and it can still be told who it is.
void flash_hit(double cola, Tint glow = {});
inline Color of_fire(Color colour) {  // no fire is without blue
    return colour == c_yellow ? make_colour_rgb(255, 200, 112) : colour;
}
void sway(double phase, double strength);  // in the wind
Vec2 gust(const Instance& self);           // how far the wind bends it just now: a length of up to 1
void outline_of(double edge, double width, double strength = 1);  // ink and lit edges, until shader_reset
void outline_of_pictures();  // that are laid between the layers: the same ink

// ---- Vehicles: pass_vehicles.cpp

void draw_car_through(const objCarParent& self, double alpha);  // crowns, which are already drawn
double covered(const GameObject& body);  // how far crowns have cleared up over it, 0 to 1
void draw_wrecks();
void draw_motorbikes();
void draw_cars();
void draw_boats();
void draw_grounded_helicopters();
void draw_low_helicopters();   // among people
void draw_high_helicopters();  // over the roofs
void draw_helicopter_shadows();
void draw_rotors();  // of all that fly: without ink, over everything
void draw_flames();  // of vehicles and wrecks, with light

// The sky is mirrored in the paint of bodies that are already drawn.
void begin_sheen();
void mirror_sky(Vec2 middle, Vec2 extent, double angle);
void end_sheen();

// ---- Ships: pass_ships.cpp

void draw_low_ships();  // on their way into the pit of the hangar
void draw_mid_ships();  // in flight: over all but roofs and crowns
void draw_top_ships();  // on long flights
void draw_ship_shadows();
void draw_ship_shields();  // with light
void draw_ship_wrecks();

// ---- The passes, in their order

void light_muzzles();  // of guns that fire: lamps, too
void light_torches();
void gather_ground_light();
void draw_sea();
void draw_ground();
void draw_ground_marks();
void draw_home_base();  // its walls and doors, and the rock that it is dug into
void draw_flyers_shadows();

void draw_low_props();
void draw_pressed_bushes();
void draw_low_vehicles();

void draw_people_behind_walls();
void draw_sea_walls();
void draw_mid_pickups();
void draw_mid_actors();
void draw_mid_props();
void draw_bushes();
void draw_mid_buildings();
void draw_mid_visitors();
void draw_fences_and_walls();
void draw_crops();
void draw_mid_drops();
void draw_leaping_people();               // over all of these
void draw_inked(const objHuman& person);  // who is in no layer: with ink and lit edges, as all who walk

void draw_top();
void draw_giants();
void draw_top_buildings();
void draw_leapers();  // over all that stands
void draw_fallers();

void draw_marks();       // on the ground, below all things
void shine_on_ground();  // the beams of sirens
void draw_lights_on_low_things();
void draw_plans();        // of what players are about to build
void draw_quest_rings();  // under people
void paint_smoke();       // and dust and fire, on layers of half the size
void draw_effects();
void draw_high_fire();  // of what is as high as a house
void draw_low_crowns();
void draw_high_crowns();
void add_crowns_to_shadows();
void draw_low_roofs();
void draw_high_roofs();
void paint_clouds();
void draw_weather();
void draw_sky();
void draw_lit_windows();  // of houses, on black
void draw_overlay();
