// Paints the real game's world and looks at the result.
#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <array>
#include <set>

#include "economy/construction/placement.h"
#include "economy/spare/showcase.h"
#include "effects/camera.h"
#include "effects/ground_meshes.h"
#include "effects/lights.h"
#include "effects/look.h"
#include "effects/world_view.h"
#include "engine/batch.h"
#include "engine/files.h"
#include "engine/room.h"
#include "engine/surface.h"
#include "engine/view.h"
#include "environment/building.h"
#include "environment/plants.h"
#include "environment/wheat.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "picture/renderer.h"
#include "picture/world_map.h"
#include "players/drops.h"
#include "players/hud.h"
#include "quests/marks.h"
#include "ship/ship.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "ui/gui_layer.h"
#include "ui/minimap.h"
#include "vehicles/kinds.h"
#include "vehicles/vehicle.h"
#include "whole_game.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/objectives.h"

namespace {

class WorldPicture : public testing::Test {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        graphics_start_hidden(program_data_folder());
        random_fix(1);
        start_game("yard");
        do game_step();
        while (!game_flow().ready);
        for (int i = 0; i < 100; ++i) game_step();  // the picture has opened
    }
    static void TearDownTestSuite() { graphics_stop(); }

    // Four bytes for each: red, green, blue, opacity.
    static std::vector<unsigned char> pixels_of(const Surface& surface, int x, int y, int width, int height) {
        std::vector<unsigned char> pixels(static_cast<std::size_t>(width * height * 4));
        batch().flush();
        batch().bind_framebuffer(target_of(surface).framebuffer);
        glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        return pixels;
    }
    // From 0 to 3 x 255, at a place of the screen.
    static int brightness(int x, int y) {
        const auto pixel = pixels_of(application_surface(), x, y, 1, 1);
        return pixel[0] + pixel[1] + pixel[2];
    }
    static int opacity(const Surface& surface, double x, double y) {
        return pixels_of(surface, static_cast<int>(x), static_cast<int>(y), 1, 1)[3];
    }
};

TEST_F(WorldPicture, LampsCutTheNight) {
    DayClock& clock = day_clock();
    clock.darkAm = 0.75;
    game_draw();
    const int dark = brightness(960, 540), dark_corner = brightness(20, 20);
    const objCamera& eye = *camera();
    lights().light.push_back({spr::light_soft, 0, eye.x, eye.y, 1, 1, 0, c_white, 0.8});
    game_draw();
    lights().light.clear();
    EXPECT_GT(brightness(960, 540), dark + 60);
    EXPECT_NEAR(brightness(20, 20), dark_corner, 3);
    clock.darkAm = 0;
    game_draw();
    EXPECT_GT(brightness(20, 20), dark_corner);
}

// What a small window shows is painted with fewer pixels, and must look the same: by day, and lit at night.
TEST_F(WorldPicture, IsTheSameForASmallWindow) {
    constexpr int columns = 16, rows = 9;
    const auto squares = [] {  // how bright the parts of the picture are, from 0 to 255
        game_draw();
        const Surface& picture = application_surface();
        const int width = picture.width(), height = picture.height();
        const auto pixels = pixels_of(picture, 0, 0, width, height);
        std::array<double, columns * rows> bright{};
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                bright[static_cast<std::size_t>(y * rows / height * columns + x * columns / width)] +=
                    pixels[static_cast<std::size_t>((y * width + x) * 4 + 1)];
        for (double& square : bright) square *= double(columns * rows) / (width * height);
        return bright;
    };
    const objCamera& eye = *camera();
    for (const double dark : {0.0, 0.75}) {
        day_clock().darkAm = dark;
        lights().light.push_back({spr::light_soft, 0, eye.x - 300, eye.y, 2, 2, 0, c_white, 0.8});
        const auto large = squares();
        window_area_update(1280, 720, true);
        const auto small = squares();
        EXPECT_EQ(application_surface().width(), 1280);
        window_area_update(gui_width, gui_height, true);
        for (std::size_t i = 0; i < large.size(); ++i) EXPECT_NEAR(small[i], large[i], 4) << i;
        lights().light.clear();
    }
    day_clock().darkAm = 0;
}

// More beams would light up a place more than three times a second, which can harm people.
TEST_F(WorldPicture, OfManySirensOnlyTwoThrowTheirBeamsFar) {
    const auto far_beams = [] {
        int far = 0;
        for (const double x : {-450, -150, 150, 450}) far += lights().beacon({x, 0}).far;
        lights().collect();
        return far;
    };
    far_beams();
    EXPECT_EQ(far_beams(), 2);
    int bright = 0;
    for (const double x : {-450, -150, 150, 450}) bright += lights().share_of_flash({x, 0}, 1) > 0.5;
    EXPECT_LT(bright, 2) << "no shot flashes where they pass";
    lights().collect();
    EXPECT_EQ(lights().share_of_flash({0, 9000}, 1), 1);
    EXPECT_LT(lights().share_of_flash({0, 9000}, 1), 0.5) << "a second one in a quick row";
}

TEST_F(WorldPicture, LampsWithoutAnInstanceStayUntilTheyAreTakenOut) {
    DayClock& clock = day_clock();
    clock.darkAm = 0.75;
    const objCamera& eye = *camera();
    const int first = add_static_light({spr::light_soft, 0, eye.x, eye.y, 1, 1, 0, c_white, 0.8});
    const int second = add_static_light({spr::light_soft, 0, 0, 0, 1, 1, 0, c_white, 0.8});
    game_step();
    game_draw();
    const int lit = brightness(960, 540);
    remove_static_light(first);
    remove_static_light(second);  // it has moved up: nothing lies there any more
    EXPECT_EQ(lights().staticLight.size(), 1);
    game_draw();
    EXPECT_GT(lit, brightness(960, 540) + 10);
    lights().staticLight.clear();
    clock.darkAm = 0;
}

TEST_F(WorldPicture, ARoofLiesRightOnItsShop) {
    const objCamera& eye = *camera();
    auto& shop = put_building<objWepStore>(
        eye.position() + Vec2{700 * eye.zoom, 0},
        {.sprite = spr::build_weapon_store, .layers = 4, .height = 0.02, .roof = c_white, .angle = 0});
    game_draw();
    const double storey = 700 * shop.layerDisM / eye.zoom,  // in pixels of the screen, like the rim
        half = (shop.sprite_width() / 2 - 9) * shop.slices.back().xs / eye.zoom,
                 rim = 960 + 700 + 3 * storey + half;
    const int white = brightness(static_cast<int>(rim), 540),
              beside = brightness(static_cast<int>(rim + storey), 540);
    instance_destroy(shop);
    EXPECT_GT(white, beside + 300);
}

TEST_F(WorldPicture, ShipsHoverOverBushes) {
    const Vec2 middle = camera()->position();
    auto& ship = instance_create<objShip>(middle.x, middle.y);
    for (int i = 0; i < 2; ++i) game_draw();
    const int paint = brightness(960, 540);
    auto& bush = instance_create<objBush>(middle.x, middle.y);
    game_draw();
    EXPECT_NEAR(brightness(960, 540), paint, 3);
    instance_destroy(bush);
    instance_destroy(ship);
}

// Their frames have empty corners, which are not painted: nothing else may be missing.
TEST_F(WorldPicture, RoundPicturesLoseNothing) {
    constexpr int size = 512;
    const Surface surface(size, size);
    const auto painted = [&](SpriteId sprite, Color corner) {
        surface_set_target(surface);
        draw_clear_alpha(c_black, 0);
        draw_sprite_general(sprite, 0, size / 2 - sprite_get_xoffset(sprite),
                            size / 2 - sprite_get_yoffset(sprite), 1, 1, 0, c_white, c_white, c_white, corner,
                            1);
        surface_reset_target();
        return pixels_of(surface, 0, 0, size, size);
    };
    for (const SpriteId sprite : {spr::tree_default, spr::tree_forest, spr::tree_tall, spr::tree_dead,
                                  spr::light_soft, spr::bush_default}) {
        const auto round = painted(sprite, c_white);
        const auto whole = painted(sprite, make_colour_rgb(255, 255, 254));  // with differing corners
        int lost = 0;
        for (std::size_t i = 0; i < whole.size(); ++i) lost += std::abs(whole[i] - round[i]) > 3;
        EXPECT_EQ(lost, 0) << sprite_info(sprite).name;
    }
}

TEST_F(WorldPicture, LowSunsThrowLongShadows) {
    constexpr int from_middle = 250, beside = 54;  // further than its shadow reaches at noon
    tod_set(19);
    for (int i = 0; i < 2; ++i) game_step();  // the sun goes there
    const auto light = [] {
        game_draw();
        int sum = 0;
        for (int y = -20; y <= 20; y += 4)
            sum += brightness(gui_width / 2 + from_middle - beside, gui_height / 2 + y);
        return sum / 11;
    };
    const int without = light();
    Instance& car = put_vehicle(car_popo, camera()->position() + Vec2{from_middle * camera()->zoom, 0}, 90);
    EXPECT_LT(light(), without - 10);
    instance_destroy(car);
    tod_set(12);
}

// A picture with it differs from one without, where it stands: by day and at midnight.
TEST_F(WorldPicture, WhatPlayersLookForStandsOut) {
    constexpr int right = 250, half = 60;  // from the middle of the screen; of the part that is compared
    const auto part = [] {
        game_draw();
        return pixels_of(application_surface(), gui_width / 2 + right - half, gui_height / 2 - half, 2 * half,
                         2 * half);
    };
    const auto person = [](objHuman& one, const HumanRecord& record) -> Instance& {
        human_extract(one, record);
        return one;
    };
    const std::pair<const char*, std::function<Instance&(Vec2)>> things[] = {
        {"a player",
         [&](Vec2 at) -> Instance& {
             return person(instance_create<objHumanPlayer>(at.x, at.y), human_load(0));
         }},
        {"a police officer",
         [&](Vec2 at) -> Instance& {
             return person(instance_create<objGov>(at.x, at.y), new_human(human_popo));
         }},
        {"a car", [](Vec2 at) -> Instance& { return put_vehicle(car_popo, at, 0); }},
        {"cash", [](Vec2 at) -> Instance& { return instance_create<objItemCash>(at.x, at.y); }},
    };
    for (const int hour : {12, 0}) {
        tod_set(hour);
        for (const auto& [what, put] : things) {
            const auto without = part();
            Instance& thing = put(camera()->position() + Vec2{right * camera()->zoom, 0});
            const auto with = part();
            int changed = 0;
            for (std::size_t i = 0; i < with.size(); i += 4)
                changed += std::abs(with[i] - without[i]) + std::abs(with[i + 1] - without[i + 1]) +
                               std::abs(with[i + 2] - without[i + 2]) >
                           60;
            EXPECT_GT(changed, 200) << what << " at " << hour;
            instance_destroy(thing);
        }
    }
    tod_set(12);
}

TEST_F(WorldPicture, CropsHideNoPlan) {
    GameObject& builder = *get(players()[0].obj);
    const Vec2 field = builder.position() + Vec2{0, 300};
    std::vector<Ref<objWheat>> crops;
    for (const int x : {-128, 0, 128})
        for (const int y : {-128, 0, 128})
            crops.push_back(instance_create<objWheat>(field.x + x, field.y + y));
    for (int i = 0; i < 3; ++i) game_step();  // they have grown
    place_construction(builder, con_entry(0, 1));
    Instance& plan = *get(builder.acting().constructing);
    plan.x = field.x;
    plan.y = field.y;
    const auto picture = [&plan](Color colour) {
        plan.image_blend = colour;
        game_draw();
        return pixels_of(application_surface(), 0, 0, gui_width, gui_height);
    };
    const auto free = picture(c_aqua), taken = picture(c_red);
    int changed = 0;
    for (std::size_t i = 0; i < free.size(); i += 4) changed += std::abs(free[i] - taken[i]) > 40;
    EXPECT_GT(changed, 5000) << "its colour tells whether it may stand there";
    instance_destroy(plan);
    for (const Ref<objWheat>& one : crops) instance_destroy(*get(one));
}

TEST_F(WorldPicture, SignsOverTheWorldAreNoLight) {
    game_draw();
    const int without = brightness(960, 540);
    auto& sign = instance_create<objQuestIcon>(camera()->x, camera()->y);
    sign.sprite_index = spr::px_centre;
    sign.image_xscale = sign.image_yscale = 50;
    sign.image_blend = c_black;
    sign.image_alpha = 1;
    game_draw();
    EXPECT_LT(brightness(960, 540), without / 2);
    instance_destroy(sign);
}

// Green are the rounds in the weapon, white those in the pockets.
TEST_F(WorldPicture, ThePanelTellsWhichRoundsAreLoaded) {
    const auto green = [](int loaded, int spare) {
        PlayerHud& panel = hud()[0];
        hud().hudA = 1;
        panel.hudType = HudType::human;
        panel.hudWep1 = static_cast<int>(Weapon::pistol);
        panel.hudAmmo1 = loaded;
        panel.hudBackup1 = spare;
        const Surface screen(gui_width, gui_height);
        surface_set_target(screen);
        draw_clear_alpha(c_black, 0);
        draw_hud();
        surface_reset_target();
        const auto pixels = pixels_of(screen, 0, 0, gui_width, gui_height);
        int count = 0;
        for (std::size_t i = 0; i < pixels.size(); i += 4)
            count += pixels[i] < 60 && pixels[i + 1] > 180 && pixels[i + 2] < 60;
        return count;
    };
    EXPECT_GT(green(888, 8), green(8, 888) + 50);
}

TEST_F(WorldPicture, MapsShowWhereAPlayerLooksAndWhichPearlsAreLeft) {
    const auto painted = [](auto draw) {
        const Surface screen(gui_width, gui_height);
        surface_set_target(screen);
        draw_clear_alpha(c_black, 0);
        draw();
        surface_reset_target();
        return pixels_of(screen, 0, 0, gui_width, gui_height);
    };
    hud().hudA = hud().mapSolid = 1;
    paint_world_map();
    GameObject& body = *get(players()[0].obj);
    const auto looks = [&](double legs, double head) {
        body.chassiDir = legs;
        body.image_angle = head;
        return painted(draw_minimap);
    };
    EXPECT_NE(looks(0, 0), looks(90, 0));
    EXPECT_EQ(looks(0, 0), looks(0, 90));

    objectives().totPearl = {{camera()->x + 500, camera()->y}};
    const auto open = painted(draw_main_map);
    objectives().totPearl[0].done = true;
    const auto done = painted(draw_main_map);
    objectives().totPearl.clear();
    EXPECT_NE(open, done);
    EXPECT_EQ(done, painted(draw_main_map)) << "nothing is left to find there";
}

// Whoever adds a type must also have it painted, or nobody sees it. Some at a time, each in its own square.
TEST_F(WorldPicture, EachThingCanBeSeen) {
    constexpr int columns = 6, rows = 4, width = 160, height = 135;
    const std::set<std::string_view> unseen{
        "objBaseRock",  "objRoadBlock",   // only stop others
        "objCraftPar",  "objVehiclePar",  // what boats and helicopters, and all vehicles, have in common
        "objTreeFloor", "objVisLineVine", "objGigaWorm",  // grow first
        "objTransport"};                                  // gets its picture from its blueprint
    std::vector<TypeId> types;
    for (TypeId type{0}; type.index < type_count(); ++type.index) {
        const TypeInfo& info = type_info(type);
        const bool has_picture = info.setup.sprite || is_kind(type, type_of<objVehiclePar>());
        if (info.construct && has_picture && is_kind(type, type_of<objAllPar>()) &&
            info.name.starts_with("obj") && !unseen.contains(info.name))
            types.push_back(type);
    }
    EXPECT_GT(types.size(), 80u);

    for (objAllPar& thing : instances_all<objAllPar>()) instance_destroy(thing);
    window_area_update(columns * width, rows * height, true);
    camera()->zoom = camera()->zoomG = 1.5;
    for (int i = 0; i < 12; ++i) game_step();
    const auto picture = [] {
        game_draw();
        return pixels_of(application_surface(), 0, 0, columns * width, rows * height);
    };
    const auto differ = [](const auto& one, const auto& other, int column, int row) {
        int changed = 0;
        for (int y = row * height + 20; y < (row + 1) * height - 20; ++y)
            for (int x = (column * width + 20) * 4; x < ((column + 1) * width - 20) * 4; ++x) {
                const auto part = static_cast<std::size_t>(y * columns * width * 4 + x);
                changed += std::abs(one[part] - other[part]) > 15;
            }
        return changed;
    };
    for (std::size_t first = 0; first < types.size(); first += columns * rows) {
        const Rect view = world_view().rect();
        std::vector<Ref<Instance>> things;
        for (int i = 0; i < columns * rows && first + i < types.size(); ++i)
            things.push_back(instance_create(
                types[first + i], view.left + (i % columns + 0.5) / columns * (view.right - view.left),
                view.top + (i / columns + 0.5) / rows * (view.bottom - view.top)));
        game_step();
        game_step();
        picture();  // at first, some paint a picture of their own
        const auto with = picture();
        for (const Ref<Instance> one : things)
            if (Instance* thing = get_alive(one)) thing->x += 9000;
        const auto without = picture();
        for (int i = 0; i < static_cast<int>(things.size()); ++i) {
            EXPECT_GT(differ(with, without, i % columns, i / columns), 30)
                << object_get_name(types[first + i]) << " is in no pass of src/picture/";
        }
        for (const Ref<Instance> one : things) instance_destroy(one);
        game_step();
    }
    window_area_update(gui_width, gui_height, true);
}

// What a graphics card is asked to do, whatever the machine.
TEST_F(WorldPicture, StaysCheapFromEveryDistance) {
    for (const double zoom : {0.65, 1.0, 4.0, 15.0}) {
        camera()->zoom = camera()->zoomG = zoom;
        for (int i = 0; i < 12; ++i) game_step();
        for (int i = 0; i < 2; ++i) game_draw();  // at first, everybody paints a picture of oneself
        EXPECT_LE(draw_counters().draw_calls, 150) << "at zoom " << zoom;
        EXPECT_LE(draw_counters().target_changes, 18) << "at zoom " << zoom;
    }
}

TEST_F(WorldPicture, GroundInViewIsTheSameWithoutItsMeshes) {
    constexpr int width = 480, height = 270;
    const auto seen = [](auto draw) {
        Surface picture(width, height);
        surface_set_target(picture);
        draw_clear_alpha(c_black, 0);
        const double scale = width / camera_get_view_width();
        matrix_set(matrix_build(-camera_get_view_x() * scale, -camera_get_view_y() * scale, 0, scale, scale));
        draw();
        matrix_reset();
        surface_reset_target();
        return pixels_of(picture, 0, 0, width, height);
    };
    const auto meshes = seen([] {
        draw_mesh(look().vbuff, sprite_get_texture(spr::atlas_floor, 0));
        draw_mesh(look().vbuffstreet, sprite_get_texture(spr::atlas_road, 0));
    });
    const auto cells = seen([] {
        EXPECT_FALSE(draw_grid_base().empty());
        EXPECT_FALSE(draw_grid_world().empty());
    });
    EXPECT_TRUE(meshes == cells);

    Cell& middle = world_grid().at(pos_cell(camera()->x), pos_cell(camera()->y));
    const Cell before = middle;
    middle.block = true;
    middle.over = 0;
    draw_grid_base();
    middle = before;
    EXPECT_EQ(look().overSlots.size(), 6u);
    game_draw();
    EXPECT_TRUE(look().overSlots.empty()) << "one picture shows it";
}

TEST_F(WorldPicture, ExploredIsWhatLiesOnTheSamePath) {
    EXPECT_GT(world_map().exploredSpots, 0);
    EXPECT_GT(world_map().exploreSpots, 5 * world_map().exploredSpots);
    WorldGrid& grid = world_grid();
    grid.resize(20);
    for (int i = 0; i < 20; ++i)
        for (int j = 0; j < 20; ++j) {
            grid.at(i, j).no = static_cast<short>(j < 10 ? 5 : 15);  // another stretch below
            grid.at(i, j).block = i == 10;
        }
    world_map().exploredSpots = 0;
    explore(cell_pos(9), cell_pos(8));
    EXPECT_TRUE(grid.at(9, 8).map);
    EXPECT_TRUE(grid.at(10, 8).map) << "closed cells are seen, too";
    EXPECT_FALSE(grid.at(9, 10).map) << "near, but over a wall";
    EXPECT_FALSE(grid.at(13, 8).map) << "too far";
    const int seen = world_map().exploredSpots;
    explore(cell_pos(9), cell_pos(8));
    EXPECT_EQ(world_map().exploredSpots, seen) << "a cell counts once";
    explore(cell_pos(0), cell_pos(0));
    EXPECT_FALSE(grid.at(0, 0).map) << "the border never counts";

    minimap_update();
    const auto covered = [](int i, int j) {
        constexpr double cell = 256 * WorldMap::mapPercent;
        return opacity(world_map().mmapOSurf, (i + 0.5) * cell, (j + 0.5) * cell) > 0;
    };
    EXPECT_FALSE(covered(9, 8));
    EXPECT_TRUE(covered(9, 11));
}

TEST_F(WorldPicture, HotAirShiftsThePictureWithoutLosingIt) {
    game_draw();
    Surface seen(gui_width, gui_height);
    surface_set_target(seen);
    draw_clear_alpha(c_black, 0);
    draw_SHADER_heatDistortion(false);
    surface_reset_target();
    EXPECT_EQ(opacity(seen, 960, 540), 0);
    surface_set_target(seen);
    draw_SHADER_heatDistortion(true);
    surface_reset_target();
    EXPECT_EQ(opacity(seen, 960, 540), 255);
}

// The last one: it leaves the world.
TEST_F(WorldPicture, ShowRoomsHoldARow) {
    const RoomId room = add_room("show room", {});
    for (const TypeId row : {type_of<objShowcaseVeh>(), type_of<objShowcaseWep>()}) {
        room_goto(room);
        game_step();
        instance_create(row, 0, 0);
        game_step();
        game_draw();
        int shown = 0;
        for (int x = 640; x < 1280; x += 4) shown += brightness(x, 540) > 0;
        EXPECT_GT(shown, 40) << object_get_name(row);
    }
}

}  // namespace
