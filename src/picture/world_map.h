// The whole world as one picture, painted once when it is ready. What moves or breaks later does not change
// it.
#pragma once

#include <string_view>
#include <vector>

#include "engine/color.h"
#include "engine/instance.h"
#include "engine/maths.h"
#include "engine/surface.h"

struct WorldMap {
    static constexpr int mapSz = 3000;                           // pixels a side
    static constexpr double mapPercent = mapSz / (150 * 256.0);  // pixels of the picture for one of the world
    static constexpr double mapZoom = 1;                         // how large it is shown
    static constexpr double closest = 0.7;                       // a few rooms need not fill the screen

    Surface picture;
    Rect land;                    // that there is, in the world
    Vec2 from;                    // the place in the world where the picture begins
    double percent = mapPercent;  // the home base is small, and so it is painted larger
    int exploredSpots = 0;        // cells of land that the players have seen
    int exploreSpots = 0;         // and all there are

    // Whose doors players look for. The place of a kind is the frame of its badge.
    struct ShopKind {
        std::string_view name;
        Color badge;
    };
    static constexpr ShopKind shop_kinds[] = {{"Garage", c_orange}, {"Weapons", c_orange}, {"Food", c_white}};
    struct Shop {
        Ref<Instance> house;
        Vec2 at;
        int kind = 0;
    };
    std::vector<Shop> shops;

    Surface sheet;      // what friends see of it, see draw_main_map
    Surface mmapOSurf;  // a cover for the picture, with holes where the players have been
};

WorldMap& world_map();

void paint_world_map();

// A chart: its sea, so that no street of the game runs on into the map, and on it the land. `strength`: of
// its colours.
void draw_chart(const Rect& sheet, double alpha);
void draw_chart_land(Vec2 corner, double scale, double strength);

// What there is to find, and where the running quest leads, on the map with this corner and scale.
void draw_map_signs(Vec2 corner, double scale);

// Badges of the shops that still stand, on a map with so many pixels for one of the world.
void draw_shops(Vec2 corner, double scale, double size);

// Around a place, over the whole screen, with what its signs mean.
void draw_large_map(Vec2 eye);
// The same around what the camera sees. Friends play on: theirs lies at the left, and is smaller.
void draw_main_map();
void explore(double x, double y);  // the camera is here: notes the cells around it as seen
void minimap_update();             // Spare: paints the cover. No map of today lies under it
