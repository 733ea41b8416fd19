/*
 * Reads tables of tab-separated text whose first line holds the headings. read_rows() wraps each
 * further line that is not empty in Cells, and a reader function picks its values by heading, so
 * columns may stand in any order. A cell that a reader rejects throws with the file and the row's
 * name, and the caller gets no partial list.
 */
#include "art/lib/table.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

namespace {

// One row by the headings of its table.
class Cells {
public:
    Cells(const std::filesystem::path& file, const std::vector<std::string>& headings,
          const std::string& line)
        : where(file.string()) {
        std::istringstream in(line);
        std::string cell;
        for (const std::string& heading : headings) {
            std::getline(in, cell, '\t');
            // A line with too few cells still gets an entry for each heading, so text() does not
            // mistake a short line for a missing column. Surplus cells are ignored.
            values[heading] = in ? cell : "";
        }
        where += ", " + values["name"];
    }
    [[noreturn]] void fail(const std::string& what) const { throw std::runtime_error(where + ": " + what); }
    const std::string& text(const std::string& heading) const {
        const auto found = values.find(heading);
        if (found == values.end()) fail("the table has no column '" + heading + "'");
        return found->second;
    }
    // The numbers of a cell in a fixed form, as in "64x32".
    template <class... Values>
    bool scan(const std::string& heading, const char* form, Values*... to) const {
        // sscanf returns how many numbers it filled in, and all are required. Text after the last
        // number passes, and a failed scan may already have changed the first targets. The
        // pointers must match the form, as the template does not check them.
        return std::sscanf(text(heading).c_str(), form, to...) == int(sizeof...(to));
    }
    template <class Value>
    Value choice(const std::string& heading, const std::map<std::string, Value>& choices) const {
        const std::string& cell = text(heading);
        // Compares just the first word, so "circle r20" is found as "circle".
        const auto found = choices.find(cell.substr(0, cell.find_first_of(" ,")));
        if (found == choices.end()) fail("'" + cell + "' is no " + heading);
        return found->second;
    }

private:
    std::string where;
    std::map<std::string, std::string> values;
};

template <class Row, class Read>
std::vector<Row> read_rows(const std::filesystem::path& file, Read read) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error(file.string() + ": cannot be read");
    std::string line;
    std::getline(in, line);
    std::vector<std::string> headings;
    std::istringstream first(line);
    for (std::string heading; std::getline(first, heading, '\t');) headings.push_back(heading);
    std::vector<Row> rows;
    while (std::getline(in, line))
        if (!line.empty()) rows.push_back(read(Cells(file, headings, line), line));
    return rows;
}

SpriteRow read_sprite_row(const Cells& cells, const std::string& line) {
    SpriteRow row;
    row.text = line;
    row.name = cells.text("name");
    row.folder = cells.text("folder");
    row.companion = cells.text("companion");
    if (!cells.scan("frames", "%d", &row.frames) || row.frames < 1)
        cells.fail("frames must begin with their number");
    if (!cells.scan("size", "%dx%d", &row.width, &row.height)) cells.fail("size must look like 64x32");

    if (cells.text("origin") == "center") {
        row.origin_x = row.width / 2.f;
        row.origin_y = row.height / 2.f;
    } else if (cells.text("origin") == "left") {
        // Sets the height alone; origin_x keeps the value the row started with.
        row.origin_y = row.height / 2.f;
    } else if (!cells.scan("origin", "%f,%f", &row.origin_x, &row.origin_y)) {
        cells.fail("origin must be center, left or look like 8,12");
    }

    using Mask = SpriteRow::Mask;
    row.mask = cells.choice<Mask>(
        "mask",
        {{"none", Mask::none}, {"box", Mask::box}, {"circle", Mask::circle}, {"precise", Mask::precise}});
    // choice() has looked at the first word only, so the radius is read from the same cell here.
    if (row.mask == Mask::circle && !cells.scan("mask", "circle r%f", &row.circle_radius))
        cells.fail("a circle needs its radius, as in 'circle r20'");

    const std::string& colour = cells.text("colour");
    row.tinted = colour.starts_with("tint");
    row.shine = colour == "tint+shine";
    // Frames of normals alternate with painted ones, as stand_in() shows, so a single frame cannot
    // have them.
    row.normals = colour == "tint+normal" && row.frames > 1;
    row.page = cells.choice<Page>(
        "page", {{"shared", Page::shared}, {"own", Page::own}, {"bare", Page::bare}, {"none", Page::none}});

    // Either a density, or the whole picture's size in texels.
    float across = 0, down = 0;
    // The longer form must be tried first, because "%f" alone would accept "64x8" as 64. For a
    // sprite of 32 x 16 pixels, "64x8" gives densities of 2 and .5.
    if (cells.scan("texels", "%fx%f", &across, &down)) {
        row.texels_x = across / row.width;
        row.texels_y = down / row.height;
    } else if (cells.scan("texels", "%f", &across)) {
        row.texels_x = row.texels_y = across;
    } else {
        cells.fail("texels must be a number or look like 64x8");
    }
    return row;
}

// The unused second parameter lets read_rows() call both readers in the same way.
FontRow read_font_row(const Cells& cells, const std::string&) {
    FontRow row;
    row.name = cells.text("name");
    row.file = cells.text("file");
    row.glyphs = cells.text("glyphs");
    if (!cells.scan("size", "%f", &row.line_height)) cells.fail("size must be a number");
    return row;
}

}  // namespace

std::vector<SpriteRow> read_sprite_rows(const std::filesystem::path& file) {
    // Row must be named, since it appears only in the result; the type of the reader is deduced.
    return read_rows<SpriteRow>(file, read_sprite_row);
}

std::vector<FontRow> read_font_rows(const std::filesystem::path& file) {
    return read_rows<FontRow>(file, read_font_row);
}
