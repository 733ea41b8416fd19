// Draws into small surfaces and reads their pixels back.
#include <epoxy/gl.h>
#include <gtest/gtest.h>
#include <stb_image.h>

#include <array>
#include <filesystem>
#include <set>
#include <string_view>
#include <vector>

#include "effects/particle_types.h"
#include "engine/batch.h"
#include "engine/mesh.h"
#include "engine/particles.h"
#include "engine/sprite_data.h"
#include "engine/surface.h"
#include "engine/view.h"
#include "test_folder.h"

namespace {

struct Pixel {
    int red = 0, green = 0, blue = 0, alpha = 0;
    friend bool operator==(const Pixel&, const Pixel&) = default;
    friend void PrintTo(const Pixel& p, std::ostream* out) {
        *out << p.red << ' ' << p.green << ' ' << p.blue << ' ' << p.alpha;
    }
};
constexpr Pixel red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255}, white{255, 255, 255, 255},
    nothing{};

constexpr SpriteId pixel{0};  // one white texel
constexpr SpriteId quarters{
    1};  // 16 x 16, hung at its middle: red, green / blue, white; frame 1 is all green, 2 all blue
constexpr SpriteId slope{2};     // a grey floor that leans to the right
constexpr FontId block_font{0};  // each letter fills 8 x 8

void fill(std::vector<std::uint8_t>& page, int x, int y, int width, int height, const Pixel& colour) {
    for (int row = y; row < y + height; ++row)
        for (int column = x; column < x + width; ++column) {
            std::uint8_t* to = &page[static_cast<std::size_t>(row * 64 + column) * 4];
            to[0] = static_cast<std::uint8_t>(colour.red);
            to[1] = static_cast<std::uint8_t>(colour.green);
            to[2] = static_cast<std::uint8_t>(colour.blue);
            to[3] = static_cast<std::uint8_t>(colour.alpha);
        }
}

TextureQuad quad(float left, float top, float size, float x, float y) {
    return {0, left, top, left + size, top + size, x / 64, y / 64, (x + size) / 64, (y + size) / 64};
}

// A page of plain colours, so that no change of the game's art can break these tests.
std::filesystem::path small_data() {
    const std::filesystem::path& folder = test_folder();
    SpriteTable table;
    table.pages = {{64, 64, false}, {16, 16, true}, {16, 16, true}};
    table.sprites.resize(3);
    table.sprites[0] = {"px_white", 1, 1};
    table.sprites[0].frames = {{{0, 0, 0, 1, 1, 30.5f / 64, 40.5f / 64, 30.5f / 64, 40.5f / 64}}};
    table.sprites[1] = {"quarters", 16, 16, 8, 8};
    table.sprites[1].frames = {
        {quad(-8, -8, 16, 0, 0)}, {quad(-8, -8, 16, 16, 0)}, {quad(-8, -8, 16, 32, 0)}};
    table.sprites[2] = {"slope", 16, 16, 8, 8};
    table.sprites[2].frames = {{{1, -8, -8, 8, 8, 0, 0, 1, 1}}, {{2, -8, -8, 8, 8, 0, 0, 1, 1}}};
    table.fonts.resize(1);
    table.fonts[0].line_height = 8;
    for (GlyphInfo& glyph : table.fonts[0].glyphs) glyph = {quad(-8, -8, 24, 40, 40), 8};

    std::vector<std::uint8_t> page(64 * 64 * 4);
    fill(page, 0, 0, 8, 8, red);
    fill(page, 8, 0, 8, 8, green);
    fill(page, 0, 8, 8, 8, blue);
    fill(page, 8, 8, 8, 8, white);
    fill(page, 16, 0, 16, 16, green);
    fill(page, 32, 0, 16, 16, blue);
    fill(page, 30, 40, 1, 1, white);
    fill(page, 48, 48, 8, 8, white);
    write_sprite_table(folder, table);
    write_sprite_page(folder, table.pages[0], 0, page);
    const std::array<std::uint8_t, 4> floor[] = {{100, 100, 100, 255}, {228, 128, 128, 255}};
    for (const int frame : {0, 1}) {
        page.clear();
        for (int i = 0; i < 16 * 16; ++i) page.insert(page.end(), floor[frame].begin(), floor[frame].end());
        write_sprite_page(folder, table.pages[1], frame + 1, page);
    }
    return folder;
}

class Drawing : public testing::Test {
protected:
    static void SetUpTestSuite() {
        const std::filesystem::path data = small_data();
        load_sprite_data(data);
        camera_reset();  // a game that was tested before looked elsewhere
        graphics_start_hidden(data);
    }
    static void TearDownTestSuite() { graphics_stop(); }

    void SetUp() override {
        canvas = Surface(64, 64);
        surface_set_target(canvas);
        draw_clear_alpha(c_black, 0);
    }
    void TearDown() override {
        surface_reset_target();
        batch().reset_state();
        draw_set_colour(c_white);
    }

    Pixel at(int x, int y) {
        batch().flush();
        batch().bind_framebuffer(target_of(canvas).framebuffer);
        std::array<unsigned char, 4> p{};
        glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, p.data());
        const auto plain = [&](int value) { return p[3] ? value * 255 / p[3] : value; };  // kept times alpha
        return {plain(p[0]), plain(p[1]), plain(p[2]), p[3]};
    }
    void expect_near(const Pixel& seen, const Pixel& wanted) {
        EXPECT_NEAR(seen.red, wanted.red, 2);
        EXPECT_NEAR(seen.green, wanted.green, 2);
        EXPECT_NEAR(seen.blue, wanted.blue, 2);
        EXPECT_NEAR(seen.alpha, wanted.alpha, 2);
    }

    Surface canvas;
};

TEST_F(Drawing, SpritesStandUprightAndTurnAgainstTheClock) {
    draw_sprite(quarters, 0, 16, 16);
    expect_near(at(12, 12), red);
    expect_near(at(20, 12), green);
    expect_near(at(12, 20), blue);
    draw_sprite_ext(quarters, 0, 16, 16, 1, 1, 90, c_white, 1);
    expect_near(at(12, 12), green);
    expect_near(at(12, 20), red);
    draw_sprite_ext(quarters, 0, 16, 16, -1, 1, 0, c_white, 1);
    expect_near(at(12, 12), green);

    // Scaled, then turned, then moved.
    matrix_set(matrix_build(48, 48, 90, 2, 1));
    draw_sprite_ext(quarters, 1, 0, 0, 1, 1, 0, c_white, 1);
    expect_near(at(48, 35), green);
    EXPECT_EQ(at(35, 48), nothing);
}

TEST_F(Drawing, SurfacesAreDrawnBackUpright) {
    Surface inner(32, 32);
    surface_set_target(inner);
    draw_clear_alpha(c_blue, 1);
    draw_sprite_ext(pixel, 0, 0, 0, 32, 8, 0, c_red, 1);
    surface_reset_target();
    draw_surface(inner, 16, 0);
    EXPECT_EQ(at(20, 2), red);
    EXPECT_EQ(at(20, 20), blue);
    EXPECT_EQ(at(10, 2), nothing);

    Picture picture(20, 20);
    EXPECT_FALSE(surface_exists(picture));
    surface_set_target(picture);
    draw_clear_alpha(c_blue, 1);
    draw_sprite_ext(pixel, 0, 0, 0, 20, 5, 0, c_red, 1);
    surface_reset_target();
    EXPECT_TRUE(surface_exists(picture));
    draw_picture_ext(picture, 20, 50, 1, 1, 0, c_white, 1);
    EXPECT_EQ(at(20, 42), red);
    EXPECT_EQ(at(20, 50), blue);
    EXPECT_EQ(at(20, 61), nothing);
}

// Large layers are drawn back in parts, only where they hold something.
TEST_F(Drawing, LayersComeBackWholeAndWithoutSeams) {
    Surface layer(300, 300);
    surface_set_target(layer);
    draw_clear_alpha(c_black, 0);
    surface_reset_target();
    draw_surface(layer, 0, 0);
    EXPECT_EQ(at(30, 30), nothing);

    surface_set_target(layer);
    draw_sprite_ext(pixel, 0, 250, 100, 10, 10, 0, c_red, 1);
    draw_sprite_ext(pixel, 0, 0, 0, 70, 70, 0, c_blue, 0.5);
    surface_reset_target();
    draw_surface(layer, -245, -95);
    EXPECT_EQ(at(5, 5), red);
    EXPECT_EQ(at(14, 14), red);
    EXPECT_EQ(at(20, 20), nothing);
    draw_clear_alpha(c_black, 1);
    draw_surface(layer, 0, 0);
    for (const int x : {0, 31, 32, 33, 63}) expect_near(at(x, 32), {0, 0, 128, 255});
}

TEST_F(Drawing, PicturesDoNotSpillIntoEachOther) {
    Picture first(20, 20), second(20, 20);
    for (Picture* picture : {&first, &second}) {
        surface_set_target(*picture);
        draw_clear_alpha(c_black, 0);
        surface_reset_target();
    }
    surface_set_target(first);
    draw_sprite_ext(pixel, 0, -500, -500, 1000, 1000, 0, c_red, 1);
    surface_reset_target();
    draw_picture_ext(second, 20, 20, 1, 1, 0, c_white, 1);
    EXPECT_EQ(at(20, 20), nothing);
    draw_picture_ext(first, 20, 20, 1, 1, 0, c_white, 1);
    EXPECT_EQ(at(20, 20), red);
}

TEST_F(Drawing, BlendModes) {
    const struct {
        Blend mode;
        Color colour;
        double alpha;
        Pixel result;  // over opaque 100, 100, 100
    } cases[] = {
        {Blend::normal, c_red, 1, red},
        {Blend::normal, c_red, 0.5, {178, 50, 50, 255}},
        {Blend::add, c_red, 0.5, {228, 100, 100, 255}},
        {Blend::subtract, c_black, 0.6, {100, 100, 100, 102}},  // cuts a hole
        {Blend::subtract, c_red, 1, nothing},
    };
    for (const auto& c : cases) {
        draw_clear_alpha(make_colour_rgb(100, 100, 100), 1);
        gpu_set_blendmode(c.mode);
        draw_sprite_ext(pixel, 0, 0, 0, 8, 8, 0, c.colour, c.alpha);
        expect_near(at(4, 4), c.result);
    }
}

TEST_F(Drawing, StateReachesOnlyWhatIsDrawnAfterIt) {
    const Uniform color = shader_get_uniform(shRecolour, "color");
    const auto spot = [](int place) { draw_sprite_ext(pixel, 0, place * 8, 0, 8, 8, 0, c_red, 1); };
    spot(0);
    gpu_set_fog(true, c_lime);
    spot(1);
    gpu_set_fog(false);
    shader_set(shRecolour);
    shader_set_uniform_f(color, 0, 0, 1, 0);
    spot(2);
    shader_reset();
    spot(3);
    shader_set(shRecolour);  // its value is still there
    spot(4);
    shader_set_uniform_f(color, -8, 0, 0, 0);
    spot(5);
    shader_set_uniform_f(color, 0);
    shader_reset();
    gpu_set_colourwriteenable(true, true, true, false);
    spot(6);
    const Pixel seen[] = {red, green, {255, 0, 255, 255}, red, {255, 0, 255, 255}, {0, 0, 0, 255}, nothing};
    for (int i = 0; i < 7; ++i) EXPECT_EQ(at(i * 8 + 4, 4), seen[i]) << "spot " << i;
}

TEST_F(Drawing, LayersOfLayersKeepTheirColours) {
    // A half-clear white thing, in a picture, in a layer, over grey: still half white, half grey.
    Surface layer(64, 64);
    surface_set_target(layer);
    draw_clear_alpha(c_black, 0);
    Picture picture(20, 20);
    surface_set_target(picture);
    draw_clear_alpha(c_black, 0);
    draw_sprite_ext(pixel, 0, 0, 0, 20, 20, 0, c_white, 0.5);
    surface_reset_target();
    draw_picture_ext(picture, 20, 20, 1, 1, 0, c_white, 1);
    // Light without alpha colours what is there and nothing beside it.
    gpu_set_colourwriteenable(true, true, true, false);
    draw_sprite_ext(pixel, 0, 20, 0, 40, 64, 0, c_red, 0.5);
    gpu_set_colourwriteenable(true, true, true, true);
    surface_reset_target();

    draw_clear_alpha(make_colour_rgb(100, 100, 100), 1);
    draw_surface(layer, 0, 0);
    expect_near(at(15, 20), {178, 178, 178, 255});
    expect_near(at(25, 20), {178, 114, 114, 255});
    expect_near(at(50, 20), {100, 100, 100, 255});
}

TEST_F(Drawing, AnyNumberIsAFrameAndAnyAlphaIsHeld) {
    const struct {
        double frame;
        Pixel result;
    } frames[] = {{1.9, green}, {2, blue}, {4, green}, {-1, blue}, {-0.5, blue}, {3e9 + 1, green}};
    for (const auto& f : frames) {
        SCOPED_TRACE(f.frame);
        draw_sprite(quarters, f.frame, 8, 8);
        expect_near(at(4, 4), f.result);
    }
    draw_sprite_ext(quarters, 1, 32, 32, 1, 1, 0, c_white, 3);
    expect_near(at(32, 32), green);
    draw_sprite_ext(quarters, 2, 32, 32, 1, 1, 0, c_white, -1);
    expect_near(at(32, 32), green);
    draw_sprite(SpriteId{}, 0, 32, 32);
    draw_sprite(SpriteId{99}, 0, 32, 32);
    expect_near(at(32, 32), green);
}

TEST_F(Drawing, ParticlesRiseAndChangeEvenlyToTheirEnd) {
    ParticleSystem system;
    ParticleType type;
    type.shape = pixel;
    type.size = {8, 8};
    type.speed = {8, 8};
    type.direction = {90, 90};
    type.life_min = type.life_max = 4;
    for (int i = 0; i < 3; ++i)
        type.colours[i] = std::array{c_red, c_lime, c_blue}[i], type.alphas[i] = i == 1;
    type.alphas[0] = 1;
    part_particles_create(system, 8, 40, type, 1);
    const Pixel ages[] = {red, {128, 128, 0, 255}, green, {0, 128, 128, 128}};
    for (int age = 0; age < 4; ++age) {
        SCOPED_TRACE(age);
        draw_clear_alpha(c_black, 0);
        part_system_drawit(system);
        expect_near(at(12, 44 - 8 * age), ages[age]);
        part_system_update(system);
    }
}

TEST_F(Drawing, AStretchedPixelIsSolidToItsEdges) {
    draw_sprite_ext(pixel, 0, 2, 2, 60, 3, 0, c_red, 1);
    for (const int x : {2, 30, 61}) EXPECT_EQ(at(x, 2), red);
    EXPECT_EQ(at(62, 2), nothing);
    EXPECT_EQ(at(2, 5), nothing);
}

TEST_F(Drawing, TextIsAligned) {
    draw_set_font(block_font);
    EXPECT_EQ(string_width("abc"), 24);
    EXPECT_EQ(string_width(12.5), 40);  // 12.50
    draw_set_halign(HAlign::right);
    draw_set_valign(VAlign::bottom);
    draw_text(32, 32, "ab");
    EXPECT_EQ(at(18, 28), white);
    EXPECT_EQ(at(14, 28), nothing);
    EXPECT_EQ(at(34, 28), nothing);
    EXPECT_EQ(at(20, 34), nothing);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    draw_text_transformed_colour(48, 48, "a", 2, 2, 0, c_red, c_red, c_blue, c_blue, 1);
    EXPECT_GT(at(48, 42).red, 150);
    EXPECT_GT(at(48, 54).blue, 150);
}

// A value that only one side knows would be set for nothing, or stay at 0.
TEST_F(Drawing, ShadersHaveTheValuesThatTheTableLists) {
    const std::set<std::string_view> common = {
        "to_screen_x", "to_screen_y",  "multiplied", "picture",      "lamps",      "standing",
        "clouds",      "ground_light", "light_way",  "picture_size", "near",       "light_lost",
        "shadows",     "dark",         "rain",       "place",        "low_things", "things"};
    for (int i = 0; i < shader_count; ++i) {
        const ShaderRow& row = shader_rows[i];
        std::set<std::string_view> wanted, seen;
        for (const ShaderValue& value : row.values)
            if (value.size && !value.in_vertices) wanted.insert(value.name);
        if (!row.sampler.empty()) wanted.insert(row.sampler);
        if (ShaderId{i} == shPost)  // hands these on to its small copies
            for (const char* name : {"u_threshold", "u_radius", "u_vlight"}) wanted.erase(name);

        shader_apply(ShaderId{i}, {}, {}, false, {});
        int program = 0, count = 0;
        glGetIntegerv(GL_CURRENT_PROGRAM, &program);
        glGetProgramiv(static_cast<GLuint>(program), GL_ACTIVE_UNIFORMS, &count);
        std::vector<std::array<char, 32>> names(static_cast<std::size_t>(count));
        for (int place = 0; place < count; ++place) {
            char* name = names[static_cast<std::size_t>(place)].data();
            int size = 0;
            GLenum type = 0;
            glGetActiveUniform(static_cast<GLuint>(program), static_cast<GLuint>(place), 32, nullptr, &size,
                               &type, name);
            if (!common.contains(name)) seen.insert(name);
        }
        EXPECT_EQ(seen, wanted) << row.file;
    }
}

// Also when its picture is turned or mirrored.
TEST_F(Drawing, GroundIsBrighterWhereItLeansToTheLight) {
    constexpr ShaderValues<shColourGrade> set;
    constexpr ShaderValues<shNormalLight> set_lamp;
    const auto expect_light_from_the_right = [&](const char* what) {
        const auto brightness = [&](double xscale, double angle) {
            shader_set(shColourGrade);
            draw_sprite_ext(slope, 0, 16, 16, xscale, 1, angle, c_white, 1);
            return at(16, 16).red;
        };
        const int toward = brightness(1, 0), across = brightness(1, 90), away = brightness(-1, 0);
        EXPECT_GT(toward, across + 10) << what;
        EXPECT_GT(across, away + 10) << what;
        EXPECT_GE(away, 98) << what;
    };
    set("relief", 1);
    set("sun", 0.4, 0.4, 0.4);
    set("sun_way", 1, 0);
    expect_light_from_the_right("sun");

    set("sun", 0, 0, 0);
    set_lamp("resolution", 64, 64);
    set_lamp("lightpos", 1, 0);
    Surface light(64, 64), way(64, 64);
    for (const Surface* picture : {&light, &way}) {
        set_lamp("way", picture == &way);
        surface_set_target(*picture);
        draw_clear_alpha(c_black, 0);
        shader_set(shNormalLight);
        draw_sprite_ext(pixel, 0, 0, 0, 64, 64, 0, c_white, 0.5);
        surface_reset_target();
    }
    shader_set_overlay(Overlay::ground_light, light.texture());
    shader_set_overlay(Overlay::light_way, way.texture());
    expect_light_from_the_right("lamp");
    set("relief", 0);
}

TEST_F(Drawing, AMeshFollowsTheMatrix) {
    const Texture page = sprite_get_texture(quarters, 0);
    const Vertex corners[] = {{0, 0, 0, 0, c_white}, {16, 0, 0.25, 0, c_white}, {0, 16, 0, 0.25, c_white}};
    const Mesh mesh(corners);
    draw_sprite_ext(pixel, 0, 0, 0, 64, 64, 0, c_blue, 1);  // drawn before, so it lies below
    matrix_set(matrix_build(32, 32, 0, 2, 2));
    draw_mesh(mesh, page);
    draw_mesh(Mesh(), page);
    expect_near(at(36, 36), red);
    EXPECT_EQ(at(20, 20), blue);
}

TEST_F(Drawing, AFrameFillsItsCellOfAMesh) {
    std::vector<Vertex> triangles;
    vertex_create_sprite(triangles, 1, 2, quarters, 0, c_white);
    matrix_set(matrix_build(-60, -124, 0, 0.25, 0.25));  // the cell is 64 wide, and 4 to the right and below
    draw_mesh(Mesh(triangles), sprite_get_texture(quarters, 0));
    const std::pair<Vec2, Pixel> places[] = {
        {{6, 6}, red}, {{60, 6}, green}, {{6, 60}, blue}, {{60, 60}, white}, {{2, 30}, nothing}};
    for (const auto& [place, colour] : places)
        expect_near(at(static_cast<int>(place.x), static_cast<int>(place.y)), colour);
}

TEST_F(Drawing, TheWindowShowsThePictureUpright) {
    const std::filesystem::path file = test_folder() / "upright.png";
    graphics_begin_world();
    draw_sprite_ext(pixel, 0, 0, 0, 1920, 100, 0, c_red, 1);
    graphics_begin_post();
    graphics_begin_gui();
    draw_sprite_ext(pixel, 0, 1820, 0, 100, 1080, 0, c_lime, 1);
    ASSERT_TRUE(save_picture(file));
    graphics_end_frame();
    int width = 0, height = 0;
    unsigned char* pixels = stbi_load(file.string().c_str(), &width, &height, nullptr, 3);
    ASSERT_TRUE(pixels);
    EXPECT_EQ(width, 1920);
    EXPECT_EQ(height, 1080);
    EXPECT_EQ(pixels[0], 255);                             // red above
    EXPECT_EQ(pixels[1079 * 1920 * 3], 0);                 // nothing below
    EXPECT_EQ(pixels[(1079 * 1920 + 1900) * 3 + 1], 255);  // the GUI over it, to the right
    stbi_image_free(pixels);
    std::filesystem::remove(file);
    surface_set_target(canvas);  // a frame ends all targets
}

TEST(Colour, Arithmetic) {
    EXPECT_EQ(Color(255), c_red);
    EXPECT_EQ(Color(-1), c_white);
    EXPECT_EQ(make_colour_rgb(300, -5, 1.9), Color(255 + 65536));
    EXPECT_EQ(merge_colour(c_black, c_white, 0.5), make_colour_rgb(127, 127, 127));
    EXPECT_EQ(merge_colour(c_black, c_white, 7), c_white);
    EXPECT_EQ(make_colour_hsv(0, 255, 255), c_red);
    EXPECT_EQ(make_colour_hsv(85, 255, 255), c_lime);
    EXPECT_EQ(make_colour_hsv(77, 0, 200), make_colour_rgb(200, 200, 200));
}

TEST(Particles, EveryKindCanBeThrown) {
    const ParticleTypes types;
    ParticleSystem system;
    for (const ParticleType* type : {&types.ptPoint, &types.ptBlast, &types.ptEneBlast})
        part_particles_create(system, 0, 0, *type, 5);
    part_system_update(system);
    EXPECT_EQ(part_system_count(system), 15);
}

TEST(Particles, LiveTheirTimeAndMakeRoom) {
    ParticleSystem system;
    ParticleType type;
    type.life_min = type.life_max = 3;
    part_particles_create(system, 0, 0, type, 2.9);
    part_particles_create(system, 0, 0, type, -4);
    EXPECT_EQ(part_system_count(system), 2);
    part_system_update(system);
    part_system_update(system);
    EXPECT_EQ(part_system_count(system), 2);
    part_system_update(system);
    EXPECT_EQ(part_system_count(system), 0);
    part_particles_create(system, 0, 0, type, 4000);
    part_particles_create(system, 0, 0, type, 4000);
    EXPECT_EQ(part_system_count(system), ParticleSystem::capacity);
}

}  // namespace
