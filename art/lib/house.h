// What buildings have in common: a ground plan, storeys whose rim the game pulls up into walls (see
// docs/art.md), and the things that stand on flat roofs.
#pragma once
#include "art/lib/recipe.h"

// One to four convex outlines, clockwise on the screen. The same ones are painted and collide, so walls lie
// exactly on their edges.
class Plan {
public:
    // A rectangle, its corners cut off by so much.
    static Plan block(float left, float top, float right, float bottom, float cut = 0);
    static Plan round(float radius);
    friend Plan operator+(Plan a, const Plan& b);

    Shape shape() const;
    std::vector<MaskPolygon> mask() const;

    std::vector<std::vector<Point>> parts;
};

// The front of one storey, 16 px high, the same on all sides.
struct Facade {
    enum class Style {
        windows,    // one in each bay
        shutters,   // the same between shutters, or glass doors down to the floor
        ribbon,     // glass from end to end
        balconies,  // every other bay has one
        curtain,    // all glass, thin bars
        shop,       // large bright panes, doors between them
        panels,     // no window: seams between plates
        ribs,       // no window: corrugated sheet or planks
        boards      // no window: boards that lie one over the other
    } style = Style::windows;
    float bay = 16, window = 10;  // widths
    float wall = .66f, glass = .20f;
    Colour paint = white;  // of walls, where the game's tint is pale enough to show it
    int lit = 8;           // one window in so many is lit
    int seed = 1;
    float slab = 2.2f;    // the light edge of the floor
    Colour trim = white;  // of shutters
    bool doors = false;   // windows reach down to the floor
};

inline constexpr float storey_height = 16;

// Paints a storey: its front round the edge, and what is seen of it while it is open.
void put_storey(Canvas& canvas, const Plan& plan, const Facade& facade);

// A flat roof with its parapet, `over` px wider than the walls. Things are put on it at roof_height.
struct FlatRoof {
    float over = 2, parapet = 5, value = .72f;
    enum class Cover { plain, sheets, gravel, slabs } cover = Cover::plain;
    float sheet = 24;  // width of sheets or slabs
    int seed = 1;
    Colour paint = white;
};
inline constexpr float roof_height = 20;
void put_flat_roof(Canvas& canvas, const Plan& plan, const FlatRoof& roof);

// A pitched roof of tiles, rising from all edges of the plan to its ridges.
struct TileRoof {
    float over = 4, row = 6, tile = 7;
    float steep = .22f;
    int seed = 1;
    Colour paint = white;
};
void put_tile_roof(Canvas& canvas, const Plan& plan, const TileRoof& roof);

// The usual three frames: a storey, the ground floor, the roof; and for those that have it, the wall below
// the eaves. All collide as their plan, and as what the roof covers beside the walls: nobody could be seen
// there.
struct House {
    Plan plan;
    Facade storey, ground;
    std::function<void(Canvas& canvas, const Plan& plan)> roof;
    Plan covered = {};
    Facade eaves = {};
};
void paint_house(Recipes& recipes, const std::string& sprite, const House& house);
void stand_on(Recipes& recipes, const std::string& sprite, const Plan& plan);  // only the shape that collides

namespace on_roof {
void air_unit(Canvas& canvas, float x, float y, float size = 1, float degrees = 0);  // 26 x 18, one fan
void hatch(Canvas& canvas, float x, float y, float half_width, float half_height);
void stairs(Canvas& canvas, float x, float y, float half_width, float half_height);  // a hut with a door
void skylight(Canvas& canvas, float x, float y, float half_width, float half_height, int panes);
void solar(Canvas& canvas, float x, float y, int across, int down);  // 12 x 16 each
void pipe(Canvas& canvas, const std::vector<Point>& points, float radius = 2);
void vent(Canvas& canvas, float x, float y, float radius = 4);
void water_tank(Canvas& canvas, float x, float y, float radius);
void garden(Canvas& canvas, float x, float y, float half_width, float half_height, int seed, float light = 1);
void chimney(Canvas& canvas, float x, float y, float half_width, float half_height);
void landing_pad(Canvas& canvas, float x, float y, float radius);
}  // namespace on_roof
