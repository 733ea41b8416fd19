// One picture of each district, its houses in the colours and heights that the game gives them.
#include "art/lib/noise.h"
#include "art/lib/stage.h"
#include "art/scene.h"

namespace {

using Layer = Stage::Layer;

// Takes channels from 0 to 255 and gives them from 0 to 1. It is constexpr because the table of
// districts is built from it.
constexpr Colour rgb(int r, int g, int b) { return {float(r) / 255, float(g) / 255, float(b) / 255}; }

struct Tower {
    std::string sprite;
    float x, y, degrees;
    int storeys;
    float height;  // of one storey: how far it leans, for each pixel from the middle of the picture
    Colour below, above;
    // Scale of the lowest storey, and what each storey after the first adds to it. A negative grow
    // makes the house narrower towards the top.
    float start = 1, grow = .03f;
    // Holds two things: the last digit is the frame drawn as the roof, and a value above 9 also
    // gives the top three storeys walls from frame 2. So 12 means roof frame 2 with special top
    // walls.
    int roof = 2;
};

class Town {
public:
    // The lists and the stage are kept by reference and must outlive the Town. Both lists must be
    // in the same order, since one index serves for both.
    Town(const std::vector<SpriteRow>& r, const std::vector<PaintedSprite>& s, Stage& on, Point middle)
        : rows(r), sprites(s), stage(on), eye(middle) {}

    // Searches from the front, so the first of two equal names wins. An unknown name throws rather
    // than leaving a hole in the picture.
    std::size_t number(const std::string& name) const {
        for (std::size_t i = 0; i < rows.size(); ++i)
            if (rows[i].name == name) return i;
        throw std::runtime_error("no sprite " + name);
    }
    // The frame number wraps around, so asking for frame 3 of a sprite with two gives frame 1. The
    // sprite needs at least one frame. Height moves the place but does not change the scale, which
    // the pose must carry.
    void draw(Layer layer, const std::string& name, int frame, float x, float y, const Stage::Pose& pose,
              float height = 0) {
        const std::size_t i = number(name);
        const Point at = lean(x, y, height);
        stage.draw(layer, rows[i], sprites[i][std::size_t(frame) % sprites[i].size()], at.x, at.y, pose);
    }
    // A tile of a ground page, on the cell whose middle is x, y.
    void floor(const std::string& page, int tile, float x, float y, Colour tint) {
        // Pages have four tiles to a row, each slot 512 by 256. Tile 9 is column 1, row 2, so it
        // starts at 513, 513 before the origin is taken off. The added 1 and the width of 254 keep
        // a pixel away from the neighbouring tiles; the piece is then stretched to the full 256.
        const std::size_t i = number(page);
        const float left = float(tile % 4 * 512) - rows[i].origin_x + 1,
                    top = float(tile / 4 * 256) - rows[i].origin_y + 1;
        stage.pull(Layer::floor, rows[i], sprites[i][0],
                   {{{left, top}, {left + 254, top}, {left + 254, top + 254}, {left, top + 254}}},
                   {{{x - 128, y - 128}, {x + 128, y - 128}, {x + 128, y + 128}, {x - 128, y + 128}}},
                   {tint, tint, tint, tint});
    }
    // Walls between the storeys, then the roof, as the game draws them.
    void build(const Tower& t) {
        const std::size_t i = number(t.sprite);
        const SpriteRow& row = rows[i];
        // Levels 0 and 1 have the same scale, so the lowest storey is upright. With the defaults,
        // level 4 has 1 + .03 * 3 = 1.09.
        const auto size = [&](int storey) { return t.start + t.grow * float(std::max(0, storey - 1)); };
        // The lowest level already takes the first step towards the upper colour, 1/16 of the way
        // in a house of 16 storeys, and the top level reaches it fully.
        const auto colour = [&](int storey) {
            return mix(t.below, t.above, float(std::max(1, storey)) / float(t.storeys));
        };
        for (int low = 0; low < t.storeys; ++low) {
            // The ground floor takes frame 1 and the rest frame 0. With roof 12 and 8 storeys,
            // floors 5, 6 and 7 take frame 2. These indices do not wrap as in draw, so a house
            // needs at least two frames.
            const PaintedFrame& frame =
                sprites[i][low == 0 ? 1 : std::size_t(t.roof > 9 && low > t.storeys - 4 ? 2 : 0)];
            // The head of one storey is computed just like the foot of the next, so walls meet
            // without a gap.
            const Point foot = lean(t.x, t.y, t.height * float(low)),
                        head = lean(t.x, t.y, t.height * float(low + 1));
            for (const MaskPolygon& polygon : outline(frame))
                for (int k = 0; k < polygon.corner_count; ++k)
                    wall(row, frame, t, polygon.corners[std::size_t(k)],
                         polygon.corners[std::size_t((k + 1) % polygon.corner_count)], foot, head, size(low),
                         size(low + 1), colour(low), colour(low + 1));
        }
        // Place and scale are those at which the topmost walls ended; any other values would tear
        // the roof off them.
        draw(Layer::top, t.sprite, t.roof % 10, t.x, t.y,
             {.degrees = t.degrees, .scale = size(t.storeys), .tint = t.above}, t.height * float(t.storeys));
    }

private:
    // Polygon masks are used as they are. A circle becomes two halves of seven corners: the first
    // runs from 0 to 150 degrees and ends at -r, the second from 180 to 330 and ends at r. Corners
    // follow the growing angle, the order that wall needs to tell outside from inside.
    static std::vector<MaskPolygon> outline(const PaintedFrame& frame) {
        if (frame.mask.kind != MaskShape::Kind::circle) return frame.mask.polygons;
        std::vector<MaskPolygon> ring(2);  // twelve sides
        for (int i = 0; i < 12; ++i) {
            const float angle = float(i) * pi / 6, r = frame.mask.radius();
            MaskPolygon& half = ring[std::size_t(i / 6)];
            half.corners[std::size_t(half.corner_count++)] = {r * std::cos(angle), r * std::sin(angle)};
            if (i % 6 == 5) half.corners[std::size_t(half.corner_count++)] = {i == 5 ? -r : r, 0};
        }
        return ring;
    }
    // Pushes a point away from the middle in proportion to its distance. With the eye at x 768, a
    // point at 896 and height .48 moves by 128 * .48, about 61 pixels; a point right under the eye
    // stays put.
    Point lean(float x, float y, float height) const {
        return {x + (x - eye.x) * height, y + (y - eye.y) * height};
    }
    void wall(const SpriteRow& row, const PaintedFrame& frame, const Tower& t, MaskPoint from, MaskPoint to,
              Point foot, Point head, float lower, float upper, Colour dark, Colour light) {
        const float cosine = std::cos(t.degrees * pi / 180), sine = std::sin(t.degrees * pi / 180);
        // Scales and turns a corner about the middle of the house, then sets it down at the given
        // base.
        const auto at = [&](MaskPoint p, Point base, float size) {
            return Point{base.x + (p.x * cosine - p.y * sine) * size,
                         base.y + (p.x * sine + p.y * cosine) * size};
        };
        const Point a = at(from, foot, lower), b = at(to, foot, lower);
        const float length = std::hypot(b.x - a.x, b.y - a.y);
        // Only walls whose outer side faces the middle of the picture are drawn, because houses
        // lean away from it and hide the others. Very short edges are dropped first, which also
        // keeps the divisions below from dividing by zero.
        if (length < .5f || (b.y - a.y) * (eye.x - a.x) + (a.x - b.x) * (eye.y - a.y) <= 0) return;
        const float side = std::hypot(to.x - from.x, to.y - from.y);
        // The wall picture is a strip along the edge of the frame, 16 deep at most and never more
        // than half the sprite, so it cannot run past the middle.
        const float depth = std::min({16.f, float(row.width) / 2, float(row.height) / 2});
        // Unit vector across the edge, pointing into the house.
        const Point in{(from.y - to.y) / side, (to.x - from.x) / side};
        // Light comes from above and a little from the left. A wall facing straight up the picture
        // gets .76 + .22 * .87, about .95 of its colour; one facing down gets about .57.
        const float sun = -((b.y - a.y) * .5f + (a.x - b.x) * .87f) / length, share = .76f + .22f * sun;
        // The inner side of the strip goes to the head of the wall and the outer side, one pixel
        // within the outline, to its foot. All three lists must keep the same corner order, or the
        // picture twists.
        stage.pull(Layer::mid, row, frame,
                   {{{from.x + in.x * depth, from.y + in.y * depth},
                     {to.x + in.x * depth, to.y + in.y * depth},
                     {to.x + in.x, to.y + in.y},
                     {from.x + in.x, from.y + in.y}}},
                   {{at(from, head, upper), at(to, head, upper), b, a}},
                   {light * share, light * share, dark * share, dark * share});
    }

    const std::vector<SpriteRow>& rows;
    const std::vector<PaintedSprite>& sprites;
    Stage& stage;
    Point eye;
};

constexpr int cells_across = 6, cells_down = 4;
constexpr float cell = 256;

struct Place {
    float x, y;
    // Cells with a road are not counted, so the numbers run on without gaps and the choices by
    // remainder stay regular.
    int number;  // of the house in this picture
};

void city(Town& town, const Place& p) {
    const float x = p.x, y = p.y;
    const Colour purple = rgb(80, 30, 100), sky = rgb(110, 160, 200);
    // One picture has 15 houses, so all twelve kinds appear and the first three come twice.
    switch (p.number % 12) {
        case 0:
            return town.build({"build_apartment_1", x, y, 0, 16, .03f, purple, sky});
        case 1: {
            town.build({"build_office_1", x, y, 0, 4, .03f, rgb(0, 50, 100), rgb(50, 100, 200)});
            // The height .12 is that of the office roof, 4 storeys of .03. The signs and markings
            // further down follow the same rule, such as 5 storeys of .02 giving .10 for the
            // police; change both together.
            town.draw(Layer::top, "roof_unit_a", 0, x, y - 32, {.scale = 1.5f}, .12f);
            return town.draw(Layer::top, "roof_fan", 0, x, y - 32, {.scale = 1.5f}, .12f);
        }
        case 2:
            // Roof 1 shows the ground-floor frame as the roof, with its ring of lamps.
            return town.build(
                {"build_club_1", x, y, 90, 3, .03f, rgb(180, 150, 250), rgb(180, 150, 250), 1, .03f, 1});
        case 3:
            return town.build(
                {"build_hospital", x, y, 0, 8, .03f, rgb(80, 170, 100), rgb(200, 255, 230), 1, .03f, 12});
        case 4: {
            town.build({"build_restaurant", x, y, 0, 4, .02f, rgb(170, 80, 100), rgb(255, 200, 230)});
            return town.draw(Layer::top, "sign_restaurant", 1, x, y, {.degrees = 20}, .08f);
        }
        case 5:
            return town.build({"build_apartment_2", x, y, 0, 16, .03f, purple, sky});
        case 6: {
            town.build({"build_police", x, y, 0, 5, .02f, rgb(20, 20, 100), rgb(100, 100, 200)});
            return town.draw(Layer::top, "build_police", 3, x, y, {.tint = rgb(255, 220, 60)}, .10f);
        }
        case 7: {
            town.build({"build_weapon_store", x, y, 0, 4, .02f, rgb(170, 80, 20), rgb(255, 200, 100)});
            return town.draw(Layer::top, "sign_weapon_store", 0, x, y, {.tint = rgb(255, 200, 100)}, .08f);
        }
        case 8:
            return town.build({"build_office_2", x, y, 0, 5, .03f, rgb(0, 50, 100), rgb(50, 100, 200)});
        case 9:
            return town.build({"build_garage", x, y, 0, 3, .025f, rgb(100, 50, 30), rgb(200, 150, 100)});
        case 10:
            // The shrinking scale ends at 1 - .01 * 11 = .89 on the twelfth storey.
            return town.build(
                {"build_low_block", x, y, 0, 12, .04f, rgb(170, 200, 150), rgb(64, 64, 64), 1, -.01f});
        default:
            return town.build({"build_apartment_3", x, y, 0, 16, .03f, purple, sky});
    }
}

void suburb(Town& town, const Place& p) {
    const char* houses[] = {"build_apartment_1", "build_apartment_4", "build_apartment_3",
                            "build_apartment_2"};
    // Every fifth house is a store. The others take sprite and angle from different remainders, so
    // the same pair comes back only after 12 numbers.
    if (p.number % 5 == 4) {
        town.build({"build_tool_store", p.x, p.y, 0, 4, .02f, rgb(50, 80, 170), rgb(100, 200, 255)});
        return town.draw(Layer::top, "sign_tool_store", 0, p.x, p.y, {.tint = rgb(100, 200, 255)}, .08f);
    }
    town.build({houses[p.number % 4], p.x, p.y, float(p.number % 3) * 90, 8, .02f, rgb(20, 18, 10),
                rgb(200, 180, 100)});
}

void villas(Town& town, const Place& p) {
    if (p.number % 7 == 6)
        return town.build({"build_station_canopy", p.x, p.y, 0, 4, .02f, white, rgb(255, 100, 100)});
    const std::string house = "build_house_" + std::to_string(1 + p.number % 5);
    // Each channel has its own random draw, tied to the number of the house, so the roofs differ
    // in hue and not just in brightness.
    const auto light = [&](int channel) { return (150 + 100 * random_at(p.number, channel, 4)) / 255; };
    town.build({house, p.x, p.y, float(p.number % 4) * 90, 4, .02f, white, {light(0), light(1), light(2)}});
    // Sides 0 and 2 are the right and left borders of the cell, 128 from its middle, and need the
    // fence turned by 90 degrees; sides 1 and 3 lie below and above.
    for (int side = 0; side < 4; ++side)
        town.draw(Layer::mid, "fence_villa", 2,
                  p.x + (side == 0   ? 128.f
                         : side == 2 ? -128.f
                                     : 0),
                  p.y + (side == 1   ? 128.f
                         : side == 3 ? -128.f
                                     : 0),
                  {.degrees = side % 2 ? 0.f : 90.f});
}

void industry(Town& town, const Place& p) {
    const Colour dark = rgb(64, 64, 64), grey = rgb(128, 128, 128);
    if (p.number % 3 == 0) {
        // Tanks 0 and 3 are the short ones and stand on one diagonal, 1 and 2 the tall ones on the
        // other.
        for (int i = 0; i < 4; ++i)
            town.build({i % 3 ? "build_tank_tall" : "build_tank_short", p.x + (i % 2 ? 64.f : -64.f),
                        p.y + (i / 2 ? 64.f : -64.f), 0, i % 3 ? 6 : 3, i % 3 ? .03f : .02f, dark, grey});
    } else if (p.number % 3 == 1) {
        town.build({"build_factory", p.x, p.y + 40, 0, 4, .02f, dark, grey});
        // The stacks start at double scale and narrow to 2 - .1 * 4 = 1.6 at their fifth storey.
        for (const float x : {-80.f, 0.f, 80.f})
            town.build(
                {"build_stack", p.x + x, p.y - 80, 0, 5, .03f, rgb(128, 0, 0), rgb(255, 160, 64), 2, -.1f});
    } else {
        // With grow 0 the walls do not widen. The roof frame is always 1 to 3: houses 2, 5 and 8
        // get 3, 2 and 1.
        town.build(
            {"build_hall", p.x, p.y, 0, 3, .02f, rgb(192, 192, 192), white, 1, 0, 1 + p.number % 4 % 3});
    }
}

void ruins(Town& town, const Place& p) {
    const std::string house = "build_ruin_" + std::to_string(1 + p.number % 3);
    // Sprite and roof frame both follow the remainder by 3, so each kind of ruin keeps its own
    // roof: the first has frame 0, the third frame 2. Heights run from 3 to 7 storeys.
    town.build({house, p.x, p.y, float(p.number % 4) * 90, 3 + p.number % 5, .025f, rgb(17, 12, 6),
                rgb(170, 120, 60), 1, .03f, p.number % 3});
}

void farm(Town& town, const Place& p) {
    const Colour wood = rgb(183, 111, 32);
    // Each quarter of the cell decides for itself whether it holds a shed, so a cell may stay
    // empty.
    for (int i = 0; i < 4; ++i)
        if (random_at(p.number, i, 3) < .5f)
            town.build({"build_farm_shed", p.x + (i % 2 ? 64.f : -64.f), p.y + (i / 2 ? 64.f : -64.f), 0, 3,
                        .02f, wood * .5f, wood, 1, .03f, 2 + i % 3});
}

void syndicate(Town& town, const Place& p) {
    // Even numbers leave the bare ground.
    if (p.number % 2) town.build({"build_syndi", p.x, p.y, 0, 5, .03f, {}, rgb(255, 0, 0)});
}

struct District {
    const char* name;
    void (*house)(Town& town, const Place& place);
    // A tile of the floor page, while road below picks a group of eight tiles on the road page.
    int floor;
    Colour tint;
    int road;
    Colour road_tint;
};
constexpr District districts[] = {{"city", city, 9, rgb(20, 20, 100), 1, white},
                                  {"suburb", suburb, 3, rgb(100, 70, 30), 1, white},
                                  {"villas", villas, 5, rgb(100, 100, 60), 1, white},
                                  {"industry", industry, 4, rgb(64, 64, 64), 1, white},
                                  {"ruins", ruins, 6, rgb(70, 30, 5), 1, white},
                                  {"farm", farm, 7, rgb(121, 176, 136), 0, rgb(150, 60, 40)},
                                  {"syndicate", syndicate, 13, rgb(255, 0, 0), 1, rgb(150, 50, 50)}};

}  // namespace

bool is_district(const std::string& name) {
    for (const District& district : districts)
        if (name == district.name) return true;
    return false;
}

// A name that is not in the table is no error here: the result is just the empty stage, so callers
// should ask is_district first.
Picture paint_district(const std::string& name, const std::vector<SpriteRow>& rows,
                       const std::vector<PaintedSprite>& sprites, float zoom, bool night) {
    Stage stage(int(cells_across * cell * zoom), int(cells_down * cell * zoom), zoom, hex(0x4A4A55));
    // The middle of the picture, 768 by 512, is the eye from which all houses lean away. It is in
    // pixels before zoom, as are all places below.
    Town town(rows, sprites, stage, {cells_across * cell / 2, cells_down * cell / 2});
    for (const District& district : districts) {
        if (name != district.name) continue;
        int number = 0;
        for (int j = 0; j < cells_down; ++j)
            for (int i = 0; i < cells_across; ++i) {
                const Place place{(float(i) + .5f) * cell, (float(j) + .5f) * cell, number};
                // The fourth column and the third row are streets, which leaves 15 of the 24 cells
                // for houses.
                const bool road = i == 3, cross = j == 2;
                if (road || cross) {
                    constexpr int straight = 0, upright = 1, crossing = 6;
                    // With road group 1 the crossing is tile 8 + 6 = 14 and the upright street
                    // tile 9; with group 0 they are 6 and 1.
                    town.floor("atlas_road",
                               district.road * 8 + (road && cross ? crossing
                                                    : road        ? upright
                                                                  : straight),
                               place.x, place.y, district.road_tint);
                    // Lamps follow the upright street only, one per cell, 18 short of its right
                    // border.
                    if (road) stage.light(place.x + 110, place.y, 230, {.95f, .62f, .25f});
                    continue;
                }
                town.floor("atlas_floor", district.floor, place.x, place.y, district.tint);
                district.house(town, place);
                ++number;
            }
    }
    return stage.finish(night);
}
