// artsheet [night] [grass] [zoom=2] [frames=12] [tint=7A2BE0] NAME...: paints the sprites whose name or
// folder begins with a NAME and shows them, labelled, in artsheet.png. "scene" shows people and
// vehicles put together, "city", "suburb", "villas", "industry", "ruins", "farm" and "syndicate" their
// houses.
#include <cstdio>
#include <exception>
#include <optional>
#include <string>

#include "art/lib/shape.h"
#include "art/lib/stage.h"
#include "art/lib/workshop.h"
#include "art/scene.h"

namespace {

struct Request {
    std::vector<std::string> names;
    bool night = false;
    Colour ground = hex(0x454B5C);
    std::optional<Colour> tint;  // else each sprite that the game colours gets another one
    float zoom = 2;
    int frames = 12;
};

// Options may stand anywhere among the names, and of two alike the later wins. A word that is no
// option counts as a name, so a misspelt option ends up there too. The number parsers throw on
// text without a number, which main reports.
Request read_request(int argc, char** argv) {
    Request request;
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i];
        if (word == "night")
            request.night = true;
        else if (word == "grass")
            request.ground = hex(0x6D9440);
        else if (word.starts_with("zoom="))
            request.zoom = std::stof(word.substr(5));
        else if (word.starts_with("tint="))
            request.tint = hex(std::uint32_t(std::stoul(word.substr(5), nullptr, 16)));
        else if (word.starts_with("frames="))
            request.frames = std::stoi(word.substr(7));
        else
            request.names.push_back(word);
    }
    return request;
}

// A folder has to match in full, while a sprite's name need only begin with the word. Rows without
// a page are left out whatever is asked for.
bool wanted(const SpriteRow& row, const std::vector<std::string>& names) {
    for (const std::string& name : names)
        if (row.page != Page::none && (row.folder == name || row.name.starts_with(name))) return true;
    return false;
}

// Tinted art is judged in a colour, as it will be seen.
Colour sample_tint(const SpriteRow& row, int number, const std::optional<Colour>& wish) {
    constexpr std::uint32_t tints[] = {0xE2574C, 0x4FA3D9, 0x6FB36A, 0xF5D033, 0xB23AD0, 0xF2EEE0};
    // An untinted sprite stays white even if a tint was asked for. Without a wish the six colours
    // take turns by row: number 7 gets index 1. The divisor must stay equal to the length of the
    // table.
    return !row.tinted ? white : wish ? *wish : hex(tints[number % 6]);
}

Picture contact_sheet(const Request& request, const std::vector<SpriteRow>& rows,
                      const std::vector<PaintedSprite>& sprites) {
    constexpr int width = 1900;
    // The layout is reckoned in sprite pixels, before zoom: at zoom=2 the sheet is 950 across and
    // a label 6.5 high, which comes out as 13 in the picture at each zoom.
    const float across = float(width) / request.zoom, gap = 16, label = 13 / request.zoom;
    struct Place {
        std::size_t sprite, frame;
        float x, y;
    };
    std::vector<Place> places;
    std::vector<Point> titles;
    float x = gap, y = gap, line = 0;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const float w = float(rows[i].width), h = float(rows[i].height);
        const std::size_t frames = std::min(sprites[i].size(), std::size_t(request.frames));
        // A sprite takes the room of its frames or of its name, whichever is wider. It moves to a
        // new line unless it is the first in one, so that a very wide sprite leaves no empty line
        // behind.
        const float all = std::max(float(frames) * (w + gap), float(rows[i].name.size() + 2) * label * .95f);
        if (x > gap && x + all > across) x = gap, y += line + gap, line = 0;
        titles.push_back({x + float(rows[i].name.size()) * label * .47f, y});
        for (std::size_t f = 0; f < frames; ++f) {
            // The frames of a sprite wider than the sheet go on below, one sprite height and a gap
            // further down.
            if (x + w > across) x = gap, y += h + gap;
            places.push_back({i, f, x + rows[i].origin_x, y + label * 1.5f + rows[i].origin_y});
            x += w + gap;
        }
        x = std::max(x, titles.back().x + float(rows[i].name.size() + 2) * label * .47f);
        line = std::max(line, h + label * 2);
    }

    // The height is known once all is placed, hence places and titles are gathered first and drawn
    // from here on.
    Stage stage(width, int((y + line + gap) * request.zoom), request.zoom, request.ground);
    for (const Place& place : places) {
        const SpriteRow& row = rows[place.sprite];
        stage.draw(Stage::Layer::mid, row, sprites[place.sprite][place.frame], place.x, place.y,
                   {.tint = sample_tint(row, int(place.sprite), request.tint)});
    }
    for (std::size_t i = 0; i < rows.size(); ++i) {
        std::string name = rows[i].name;
        for (char& letter : name) letter = letter == '_' ? '-' : char(std::toupper(letter));
        stage.write(name, titles[i].x, titles[i].y, label, hex(0xFFC24A));
    }
    if (request.night)
        for (float lamp = 200; lamp < across; lamp += 500) stage.light(lamp, y / 2 + 60, 260, {1, .75f, .4f});
    return stage.finish(request.night);
}

}  // namespace

int main(int argc, char** argv) try {
    const Request request = read_request(argc, argv);
    if (request.names.empty()) {
        std::fprintf(stderr, "usage: artsheet [night] [grass] [zoom=2] [frames=12] [tint=7A2BE0] NAME...\n");
        return 2;
    }
    // Only the first name can choose the scene or a district; the names after it then have no
    // effect.
    const std::string& first = request.names[0];
    const bool scene = first == "scene", district = is_district(first);
    const std::vector<std::string> cast{"people", "vehicles", "wep_held"},
        town{"build_", "roof_", "sign_", "atlas_", "fence_", "street_lamp"};
    std::vector<SpriteRow> rows;
    for (const SpriteRow& row : read_sprite_rows(std::filesystem::path(ART_FOLDER) / "sprites.tsv"))
        if (wanted(row, scene ? cast : district ? town : request.names)) rows.push_back(row);
    if (rows.empty()) throw std::runtime_error("no sprite or folder begins so");
    // The pictures are looked up by the index of their row, so rows must keep its order from here
    // on.
    const auto sprites = Workshop{ART_FOLDER, ART_CACHE}.paint(rows);
    save_png(scene      ? paint_scene(rows, sprites, request.zoom, request.night)
             : district ? paint_district(first, rows, sprites, request.zoom, request.night)
                        : contact_sheet(request, rows, sprites),
             "artsheet.png");
    std::printf("artsheet.png\n");
} catch (const std::exception& error) {
    std::fprintf(stderr, "artsheet: %s\n", error.what());
    return 1;
}
