// Paints the real game's world and looks at the result.
#include <gtest/gtest.h>

#include <array>
#include <functional>
#include <numeric>
#include <set>
#include <vector>

#include "combat/bullets.h"
#include "economy/construction/delivery.h"
#include "economy/dig_spot.h"
#include "economy/event_trigger.h"
#include "economy/garage_door.h"
#include "economy/hidden_pack.h"
#include "economy/spare/showcase.h"
#include "effects/blast_look.h"
#include "effects/decals.h"
#include "effects/ground_meshes.h"
#include "effects/look.h"
#include "enemies/egg.h"
#include "enemies/line.h"
#include "enemies/syndi.h"
#include "enemies/turret.h"
#include "engine/room.h"
#include "environment/building.h"
#include "environment/plants.h"
#include "environment/street_light.h"
#include "environment/wall.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "picture/renderer.h"
#include "quests/marks.h"
#include "ship/ship.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "vehicles/car_door.h"
#include "vehicles/heli.h"
#include "vehicles/mech.h"
#include "vehicles/wreck.h"
#include "world/day_clock.h"
#include "world/weather.h"
#include "world_picture.h"

namespace {

TEST_F(WorldPicture, LampsCutTheNight) {
    DayClock& clock = day_clock();
    clock.darkAm = 0.75;
    game_draw();
    // The first place is 80 pixels right of the middle and 20 below it, within reach of the lamp
    // that is hung at the camera. The corner is out of its reach and must stay as dark as before.
    const int dark = brightness(1040, 560), dark_corner = brightness(20, 20);
    const objCamera& eye = *camera();
    lights().light.push_back({spr::light_soft, 0, eye.x, eye.y, 1, 1, 0, c_white, 0.8});
    game_draw();
    // No step runs between the pictures, so the lamp stays until it is taken out here. The last
    // picture then compares day with night alone.
    lights().light.clear();
    EXPECT_GT(brightness(1040, 560), dark + 60) << "on the road beside the player";
    EXPECT_NEAR(brightness(20, 20), dark_corner, 3);
    clock.darkAm = 0;
    game_draw();
    EXPECT_GT(brightness(20, 20), dark_corner);
}

// What a small window shows is painted with fewer pixels, and must look the same: by day, and lit at night.
TEST_F(WorldPicture, IsTheSameForASmallWindow) {
    // These hide the fixture's columns and rows, which are 6 and 4.
    constexpr int columns = 16, rows = 9;
    // Adds up the green of all pixels that fall into each square and divides by their number, so
    // that pictures of different sizes can be compared: a square has 120 x 120 pixels in a picture
    // of 1920 x 1080, and 80 x 80 in one of 1280 x 720.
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
        // If the picture kept its full size, the comparison below would hold without testing
        // anything.
        EXPECT_EQ(application_surface().width(), 1280);
        // Back to the full size before the next round, whose large picture would otherwise be a
        // small one too.
        window_area_update(gui_width, gui_height, true);
        for (std::size_t i = 0; i < large.size(); ++i) EXPECT_NEAR(small[i], large[i], 4) << i;
        lights().light.clear();
    }
}

TEST_F(WorldPicture, BeamsHaveNoHardEdge) {
    const auto picture = [] {
        game_draw();
        return pixels_of(application_surface(), 0, 0, 1920, 1080);
    };
    const auto before = picture();
    const objCamera& eye = *camera();
    lights().beams.push_back({spr::light_cone, 0, eye.x + 200, eye.y + 200, 1.7, 1.9, 0, c_red, 1});
    const auto after = picture();
    lights().beams.clear();
    int brightest = 0, steepest = 0;
    // The beam is red, so only the first byte of each pixel is looked at. Taking away the picture
    // before leaves the beam's own light, and the ground's pattern drops out. The loop starts with
    // the second pixel because each one is compared with the one before it.
    for (std::size_t pixel = 4; pixel < after.size(); pixel += 4) {
        const int here = after[pixel] - before[pixel], beside = after[pixel - 4] - before[pixel - 4];
        brightest = std::max(brightest, here);
        steepest = std::max(steepest, std::abs(here - beside));
    }
    // A beam that isn't painted at all has no edge either, so it must first be seen. If it then
    // rose from 0 to its more than 30 within one pixel, the limit of 12 would be broken.
    EXPECT_GT(brightest, 30);
    EXPECT_LT(steepest, 12);
}

// More beams would light up a place more than three times a second, which can harm people.
TEST_F(WorldPicture, OfManySirensOnlyTwoThrowTheirBeamsFar) {
    // One round: four beacons in a row ask whether they may throw their beams far, and collect()
    // closes the round.
    const auto far_beams = [] {
        int far = 0;
        for (const double x : {-450, -150, 150, 450}) far += lights().beacon({x, 0}).far;
        lights().collect();
        return far;
    };
    // The first round's count is not looked at. The rule is checked in the second, when a
    // collect() has already gone by.
    far_beams();
    EXPECT_EQ(far_beams(), 2);
    int bright = 0;
    for (const double x : {-450, -150, 150, 450}) bright += lights().share_of_flash({x, 0}, 1) > 0.5;
    EXPECT_LT(bright, 2) << "no shot flashes where they pass";
    lights().collect();
    // Asking has an effect: the first call, far from the sirens, gets the whole flash, and the
    // same call right after it gets less than half.
    EXPECT_EQ(lights().share_of_flash({0, 9000}, 1), 1);
    EXPECT_LT(lights().share_of_flash({0, 9000}, 1), 0.5) << "a second one in a quick row";
}

TEST_F(WorldPicture, LampsWithoutAnInstanceStayUntilTheyAreTakenOut) {
    DayClock& clock = day_clock();
    clock.darkAm = 0.75;
    const objCamera& eye = *camera();
    // The numbers returned are places in the list, which is why taking out one lamp can change
    // what a later number means.
    const int first = add_static_light({spr::light_soft, 0, eye.x, eye.y, 1, 1, 0, c_white, 0.8});
    const int second = add_static_light({spr::light_soft, 0, 0, 0, 1, 1, 0, c_white, 0.8});
    game_step();
    game_draw();
    const int lit = brightness(960, 540);
    // Adds a third lamp and takes it out again at once. The first place must still hold the lamp
    // at the camera.
    remove_static_light(add_static_light({spr::light_soft, 0, 77, 0, 1, 1, 0, c_white, 0.8}));
    EXPECT_NEAR(lights().staticLight[0].x, eye.x, 1) << "the others stay";
    remove_static_light(first);
    // With the first lamp gone, the second one lies in place 0, and its old number points behind
    // the end of the list. Such a call must change nothing, so one lamp is left.
    remove_static_light(second);  // it has moved up: nothing lies there any more
    EXPECT_EQ(lights().staticLight.size(), 1);
    game_draw();
    // The lamp that is left hangs at 0, 0, so the middle of the picture has lost its light.
    EXPECT_GT(lit, brightness(960, 540) + 10);
}

// By day, in every paint and under tinted glass: pale lamps ahead and red ones behind.
TEST_F(WorldPicture, CarsShowWhichEndIsTheirFront) {
    tod_set(12);
    // The players' persons go as well, so nothing but the car can lend its colours to the count.
    for (objAllPar& thing : instances_all<objAllPar>()) instance_destroy(thing);
    camera()->freeZoom = true;
    // At this zoom one unit of the world covers two pixels, hence the doubled width of the sprite
    // below.
    camera()->zoom = 0.5;
    for (const VehicleKind* kind : car_kinds()) {
        if (kind == &car_panzer) continue;  // its gun tells
        objVehiclePar& car = put_vehicle(*kind, camera()->position(), 0);
        // Red paint would be counted as red lamps. Blue passes neither of the two colour checks,
        // and white is kept because the check for pale lamps turns pure white down.
        if (car.image_blend != c_white) car.image_blend = c_blue;
        game_draw();
        // An end is a fifth of the car: a body 100 wide is 200 pixels long here, and each of its
        // ends 40.
        const int length = static_cast<int>(sprite_get_width(kind->body) * 2), end = length / 5, width = 70;
        // Counts the pixels of one end that pass the check, in a strip of 70 rows around the car's
        // middle line.
        const auto lamps = [&](int left, bool (*is_lamp)(const unsigned char*)) {
            const auto pixels =
                pixels_of(application_surface(), left, gui_height / 2 - width / 2, end, width);
            int count = 0;
            for (std::size_t i = 0; i < pixels.size(); i += 4) count += is_lamp(&pixels[i]);
            return count;
        };
        const auto red = [](const unsigned char* part) {
            return part[0] > 170 && part[1] < 90 && part[2] < 90;
        };
        // A warm white: 255, 240, 215 passes, as 215 + 8 is below 255. Pure white, with 255 in
        // each part, does not.
        const auto pale = [](const unsigned char* part) {
            return part[1] > 220 && part[2] > 190 && part[2] + 8 < part[0];
        };
        // At angle 0 a car looks to the right, so its rear is on the left. With a length of 200
        // the rear strip starts at 860 and the front one at 1020.
        const int rear = gui_width / 2 - length / 2, front = gui_width / 2 + length / 2 - end;
        EXPECT_GT(lamps(rear, red), 100) << kind->carName;
        EXPECT_EQ(lamps(front, red), 0) << kind->carName;
        EXPECT_GT(lamps(front, pale), 100) << kind->carName;
        EXPECT_LT(lamps(rear, pale), 5) << kind->carName;
        // The next car is put in the same place and must stand there alone.
        instance_destroy(car);
    }
}

TEST_F(WorldPicture, ARoofLiesRightOnItsShop) {
    const objCamera& eye = *camera();
    // Stands 700 pixels right of the middle, since one pixel shows eye.zoom units of the world.
    // Away from the middle, higher layers are shifted further outwards, which is what makes a
    // wrong height of the roof visible.
    auto& shop = put_building<objWepStore>(
        eye.position() + Vec2{700 * eye.zoom, 0},
        {.sprite = spr::build_weapon_store, .layers = 4, .height = 0.02, .roof = c_white, .angle = 0});
    game_draw();
    // The shift from one layer to the next, in pixels. The top one of four layers has been shifted
    // three times, so with a storey of 14 and a half of 200 the rim would be at 960 + 700 + 42 +
    // 200 = 1902.
    const double storey = 700 * shop.layerDisM / eye.zoom,  // in pixels of the screen, like the rim
        half = (shop.sprite_width() / 2 - 9) * shop.slices.back().xs / eye.zoom,
                 rim = 960 + 700 + 3 * storey + half;
    // The first point is just inside the roof's edge, the second one storey further out. A roof
    // that lay too low would leave the first one dark, and one that lay too high would make the
    // second one white.
    const int white = brightness(static_cast<int>(rim), 540),
              beside = brightness(static_cast<int>(rim + storey), 540);
    EXPECT_GT(white, beside + 300);
}

TEST_F(WorldPicture, ShipsHoverOverBushes) {
    const Vec2 middle = camera()->position();
    instance_create<objShip>(middle.x, middle.y);
    for (int i = 0; i < 2; ++i) game_draw();
    const int paint = brightness(960, 540);
    // The bush is made after the ship, so painting in the order of creation would put it on top.
    // The middle must keep the colour of the ship's paint.
    instance_create<objBush>(middle.x, middle.y);
    game_draw();
    EXPECT_NEAR(brightness(960, 540), paint, 3);
}

// Their frames have empty corners, which are not painted: nothing else may be missing.
TEST_F(WorldPicture, RoundPicturesLoseNothing) {
    constexpr int size = 512;
    const Surface surface(size, size);
    // Paints the sprite with its origin in the middle of an empty surface and gives back all its
    // bytes. Three corners are white; the fourth is the caller's choice.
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
        // A corner that differs by 1 in its blue can change a byte by no more than that, which the
        // tolerance of 3 lets pass. So what differs by more has been cut off with the corners.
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
    // The mean of 11 points, one above the other, 54 pixels left of where the car's middle will
    // be. A single point could fall on a speck of the ground.
    const auto light = [] {
        game_draw();
        int sum = 0;
        for (int y = -20; y <= 20; y += 4)
            sum += brightness(gui_width / 2 + from_middle - beside, gui_height / 2 + y);
        return sum / 11;
    };
    const int without = light();
    // The factor turns the 250 pixels into units of the world, so that the car stands where the
    // points expect it at whatever zoom the camera has.
    put_vehicle(car_popo, camera()->position() + Vec2{from_middle * camera()->zoom, 0}, 90);
    EXPECT_LT(light(), without - 10);
}

TEST_F(WorldPicture, CloudsAndRainDarkenIt) {
    // Sends the picture through draw_to_window() into a surface, so that what is added on the way
    // to the window is measured too. The application surface alone would not show that.
    const auto light = [] {
        game_draw();
        const Surface window(gui_width, gui_height);
        surface_set_target(window);
        draw_to_window();
        surface_reset_target();
        const auto pixels = pixels_of(window, 0, 0, gui_width, gui_height);
        return std::accumulate(pixels.begin(), pixels.end(), 0.0) / double(pixels.size());
    };
    Weather& sky = weather();
    sky.shade = sky.rainA = sky.wet = 0;
    const double clear = light();
    sky.shade = 0.5;
    const double cloudy = light();
    EXPECT_LT(cloudy, clear - 2);
    // The shade stays at 0.5, so the rain has to darken the picture further than the cloud has
    // done.
    sky.rainA = sky.wet = 1;
    EXPECT_LT(light(), cloudy - 2);
}

// Their windows, and the ground beside them.
TEST_F(WorldPicture, HousesShineAtNight) {
    auto& house = put_building<objBuildPlain>(camera()->position() + Vec2{300, 0}, family_house());
    tod_set(0);
    for (int i = 0; i < 3; ++i) game_step();
    const auto seen = [](int left, int top, int width, int height) {
        return pixels_of(application_surface(), gui_width / 2 + left, gui_height / 2 + top, width, height);
    };
    // The mean of a patch of ground 40 pixels wide and 80 high, which starts 270 pixels right of
    // the middle, beside the house.
    const auto beside = [&seen] {
        game_draw();
        const auto pixels = seen(270, -40, 40, 80);
        return std::accumulate(pixels.begin(), pixels.end(), 0.0) / double(pixels.size());
    };
    // Counts the pixels whose red and green are both above 235. It paints nothing itself but reads
    // the last picture, so beside() has to be called before it, here and at the end.
    const auto bright = [&seen] {
        const auto walls = seen(250, -150, 500, 300);
        int count = 0;
        for (std::size_t i = 0; i < walls.size(); i += 4) count += std::min(walls[i], walls[i + 1]) > 235;
        return count;
    };
    const double lit = beside();
    const int windows = bright();
    // Moving the house away instead of destroying it keeps the reference valid.
    house.x += 9000;
    EXPECT_GT(lit, beside() + 1);
    EXPECT_GT(windows, bright() + 200);
}

// Where the world lies that it was made in, and nowhere else.
TEST_F(WorldPicture, AMarkOnTheGroundLiesWhereItWasMade) {
    const auto middle_of_picture = [] {
        game_draw();
        return pixels_of(application_surface(), gui_width / 2 - 40, gui_height / 2 - 40, 80, 80);
    };
    const Vec2 beside = camera()->position() + Vec2{1500, 0};
    // The camera goes along, so a mark placed by the view instead of by the world would miss the
    // middle, and the two pictures would be the same.
    camera()->show_place(beside);
    const auto clean = middle_of_picture();
    add_decal({spr::px_centre, 0, beside.x, beside.y, 90, 90, 0, c_black, 1});
    EXPECT_NE(middle_of_picture(), clean);
}

// When this happens to a thing, the picture changes where it stands.
TEST_F(WorldPicture, WhatHappensToThingsCanBeSeen) {
    // The function it returns keeps only a reference to the kind, so the kind must outlive the
    // scenes.
    const auto vehicle = [](const VehicleKind& kind) {
        return [&kind](Vec2 at) -> GameObject& { return put_vehicle(kind, at, 0); };
    };
    const auto person = [](Vec2 at) -> GameObject& {
        auto& one = instance_create<objCivilian>(at.x, at.y);
        human_extract(one, new_human(human_civi_farm));
        one.aiState = AiState::idle;
        return one;
    };
    // A lambda can't simply be given a type in angle brackets when it is called, so the type comes
    // wrapped in an empty value.
    const auto make = []<class Thing>(std::type_identity<Thing>) {
        return [](Vec2 at) -> GameObject& { return instance_create<Thing>(at.x, at.y); };
    };
    const auto as_vehicle = [](GameObject& one) -> objVehiclePar& { return *as<objVehiclePar>(&one); };
    const auto as_person = [](GameObject& one) -> objHuman& { return *as<objHuman>(&one); };
    // Far out of the picture, but still there: the test goes on to use its reference and destroys
    // it at the end.
    const auto goes = [](GameObject& one) { one.x += 9000; };
    struct Case {
        const char* what;
        std::function<GameObject&(Vec2)> put;
        std::function<void(GameObject&)> happens;
        int light = 0;  // 1: it is brighter then, -1: darker
    };
    // Each case gets a square of its own, so a scene can hold 24 at most, and the first one is
    // full. Number 24 would lie in a fifth row, below the picture, and change() would read behind
    // its last pixel.
    struct Scene {
        int hour;
        std::vector<Case> cases;
    };
    const Scene scenes[] = {
        {12,
         {
             {"a person draws a gun", person,
              [&](GameObject& one) {
                  // equip() comes last, as it has to find the weapon already chosen.
                  as_person(one).wep = Weapon::ak47;
                  as_person(one).wepEquip = true;
                  as_person(one).equip();
              }},
             {"a person is hit", person, [&](GameObject& one) { as_person(one).cola = 1; }},
             {"a gun fires",
              [&](Vec2 at) -> GameObject& {
                  // The gun is already drawn before the first picture, so that only the shot makes
                  // the difference.
                  GameObject& one = person(at);
                  as_person(one).wep = Weapon::ak47;
                  as_person(one).wepEquip = true;
                  as_person(one).equip();
                  return one;
              },
              [&](GameObject& one) { as_person(one).wepInd = 3; }, 1},
             {"a shot has passed him", person,
              [](GameObject& one) {  // up to here, so that nothing shows on the other side of its muzzle
                  auto& trail = instance_create<objBulletFade>(one.x, one.y);
                  trail.xst = one.x - 512;
                  trail.yst = one.y;
                  trail.image_xscale = 1;
              }},
             {"a ball of fire bursts", person,
              [](GameObject& one) { instance_create<objBlastFire>(one.x, one.y).age = 15; }},
             {"a car is dented", vehicle(car_adel),
              [&](GameObject& one) {
                  for (const double way : {0, 90, 180, 270})
                      as_vehicle(one).add_dent(one.position() + polar(20, way), 1);
              }},
             {"its windows break", vehicle(car_taxi), [&](GameObject& one) { as_vehicle(one).glass_break(); },
              -1},
             {"a wreck burns",
              [](Vec2 at) -> GameObject& {
                  // Drifting smoke would change the square by itself and so raise the bar that the
                  // fire has to pass.
                  auto& one = instance_create<objCarWreck>(at.x, at.y);
                  one.createSmoke = false;
                  return one;
              },
              [](GameObject& one) { as<objCarWreck>(&one)->burning = 200; }, 1},
             {"a tank's gun turns", vehicle(car_panzer),
              [&](GameObject& one) { as_vehicle(one).aimDirA += 90; }},
             {"a rotor turns", vehicle(heli_normo),
              [](GameObject& one) { as<objHeli>(&one)->propSpd = objHeli::propSpdMax; }},
             {"a helicopter flies", vehicle(heli_normo), [](GameObject& one) { one.z = 30; }},
             {"a fruit is eaten", make(std::type_identity<objBushFruit>()),
              [](GameObject& one) { as<objBushFruit>(&one)->hasFruit = false; }, -1},
             {"loot is laid bare", make(std::type_identity<objDigSpot>()),
              [](GameObject& one) { one.image_index = 3; }},
             {"the ship's shield is hit", make(std::type_identity<objShip>()),
              [](GameObject& one) {
                  as<objShip>(&one)->shield = 20;
                  as<objShip>(&one)->shieldA = 1;
              },
              1},
             {"the ship lands", make(std::type_identity<objShip>()),
              [](GameObject& one) { as<objShip>(&one)->size = 0.6; }},
             {"a turret is hit", make(std::type_identity<objSyndiTurrStation>()),
              [](GameObject& one) { as<objSyndiTurrStation>(&one)->cola = 1; }, 1},
             {"its gun turns", make(std::type_identity<objSyndiTurrStation>()),
              [](GameObject& one) { as<objSyndiTurrStation>(&one)->turrDir += 90; }},
             {"a mech is hit", make(std::type_identity<objMech>()),
              [](GameObject& one) { as<objMech>(&one)->cola = 1; }},
             {"a house is chosen to come back to life",
              [](Vec2 at) -> GameObject& { return put_building<objBuildPlain>(at, family_house()); },
              [](GameObject& one) { as<objBuild>(&one)->spawnHere = true; }},
             {"a building site is given up",
              [](Vec2 at) -> GameObject& {
                  auto& site = instance_create<objBuildTempMask>(at.x, at.y);
                  site.sprite_index = spr::build_garage;
                  return site;
              },
              goes, 1},
             {"a shop closes", make(std::type_identity<objEventTrigger>()), goes, -1},
             {"a lost thing is taken", make(std::type_identity<objItemLost>()), goes},
             {"an engine burns", vehicle(car_adel), [](GameObject& one) { one.hp = 1; }, 1},
             {"a door opens", vehicle(car_adel),
              [](GameObject& one) {
                  open_vehicle_door(one, as<objVehiclePar>(&one)->kind->doors[0], nullptr);
                  // Sets the angle at once instead of waiting for the door to swing. The nearest
                  // door is the right one because the other vehicles stand in squares of their
                  // own.
                  instance_nearest<objCarDoor>(one.x, one.y)->swingAng = 60;
              }},
         }},
        {0,
         {
             {"a siren runs",
              [](Vec2 at) -> GameObject& {
                  GameObject& car = put_vehicle(car_popo, at, 0);
                  // Already active in the picture before, so only the sirens make the difference.
                  car.active = true;
                  return car;
              },
              [&](GameObject& one) { as_vehicle(one).sirens = true; }, 1},
             {"lamps shine at night", vehicle(car_adel), [](GameObject& one) { one.active = true; }, 1},
         }},
        {0,
         {
             {"an officer has no torch any more",
              [&](Vec2 at) -> GameObject& {
                  auto& one = instance_create<objGov>(at.x, at.y);
                  human_extract(one, new_human(human_popo));
                  one.aiState = AiState::idle;
                  return one;
              },
              [](GameObject& one) { one.police = false; }, -1},
             {"a street lamp breaks", make(std::type_identity<objStreetLight>()), goes, -1},
             {"a package is found", make(std::type_identity<objHiddenPack>()), goes, -1},
             {"nothing is buried any more", make(std::type_identity<objDigSpot>()), goes, -1},
         }},
        {0,
         {
             {"a visitor is wounded", make(std::type_identity<objVisLine>()),
              [](GameObject& one) { one.hp = one.maxHp / 2; }, 1},
             {"an egg cracks", make(std::type_identity<objEgg>()),
              [](GameObject& one) { one.hp = one.maxHp / 2; }, 1},
             {"a soldier's armour is torn", make(std::type_identity<objSyndi>()),
              [](GameObject& one) { one.hp = one.maxHp / 2; }, 1},
             {"a garage's way in is on its other side",
              [](Vec2 at) -> GameObject& {
                  return instance_create<objGarageDoor>(at.x - 110, at.y);  // itself beside what is compared
              },
              [](GameObject& one) { one.image_angle += 180; }},
         }},
    };
    // Must come before the first call of square(), which reckons its places from the view that is
    // set here.
    begin_squares();
    for (const auto& [hour, cases] : scenes) {
        tod_set(hour);
        random_fix(1);
        std::vector<Ref<GameObject>> things;
        // The number of things so far is also the number of the case, so things, cases and squares
        // stay in step.
        for (const Case& one : cases) things.push_back(one.put(square(static_cast<int>(things.size()))));
        const auto next_picture = [] {
            game_step();
            return picture_of_squares();
        };
        for (int i = 0; i < 40; ++i) game_step();  // the dust has settled
        game_draw();                               // at first, some paint a picture of their own
        // Two pictures one step apart, with nothing done in between: how they differ is what each
        // thing does by itself.
        const auto early = next_picture(), before = next_picture();
        for (std::size_t i = 0; i < cases.size(); ++i) cases[i].happens(*get(things[i]));
        // An extra picture, so that things which first have to renew a picture of their own have
        // done so before the one that counts.
        game_draw();
        const auto after = next_picture();
        for (int i = 0; i < static_cast<int>(cases.size()); ++i) {
            const int by_itself = change(early, before, i).parts;
            // A thing that keeps still must change more than 10 parts, and one that changes 50 by
            // itself more than 110. So its own movement isn't taken for the event.
            EXPECT_GT(change(before, after, i).parts, 2 * by_itself + 10) << cases[i].what;
            const double light = change(before, after, i).light;
            // The product is negative only if the light went the wrong way: 300 darker with -1
            // gives 300 and passes. With 0 any change passes.
            EXPECT_GE(light * cases[i].light, 0) << cases[i].what;
        }
        for (const Ref<GameObject>& thing : things) instance_destroy(thing);
        // A step between the scenes, after the old things have been destroyed and before new ones
        // take their squares.
        game_step();
    }
}

TEST_F(WorldPicture, WhoSitsInABoatBesideAQuayIsSeen) {
    begin_squares();
    const Vec2 at = square(14);
    // Square 14 is the third in the third row. The cell under the boat becomes water, and the wall
    // 100 below it is the quay.
    world_grid().at(pos_cell(at.x), pos_cell(at.y)).water = true;
    instance_create<objWall>(at.x, at.y + 100);
    objVehiclePar& boat = put_manned_vehicle(boat_jet, at, 0, &human_civi_farm);
    game_step();
    picture_of_squares();  // at first, some paint a picture of their own
    const auto with = picture_of_squares();
    // Only the riders go, and no step follows that could put them back on their seats. So the boat
    // looks the same in both pictures, and what differs is the people.
    for (const Occupant& one : boat.human) get(one.rider)->x += 9000;
    EXPECT_GT(change(with, picture_of_squares(), 14).parts, 30);
}

// Whoever adds a type must also have it painted, or nobody sees it.
TEST_F(WorldPicture, EachThingCanBeSeen) {
    const std::set<std::string_view> unseen{
        "objBaseRock",  "objRoadBlock",   // only stop others
        "objCraftPar",  "objVehiclePar",  // what boats and helicopters, and all vehicles, have in common
        "objTreeFloor", "objVisLineVine", "objGigaWorm",  // grow first
        "objTransport"};                                  // gets its picture from its blueprint
    std::vector<TypeId> types;
    for (TypeId type{0}; type.index < type_count(); ++type.index) {
        const TypeInfo& info = type_info(type);
        // Vehicles count even without a sprite of their own in the type. Types that can't be
        // constructed are left out, as the test has to make one of each.
        const bool has_picture = info.setup.sprite || is_kind(type, type_of<objVehiclePar>());
        if (info.construct && has_picture && is_kind(type, type_of<objAllPar>()) &&
            info.name.starts_with("obj") && !unseen.contains(info.name))
            types.push_back(type);
    }
    // If the conditions above let nothing through, the loops below would pass without a single
    // check.
    EXPECT_GT(types.size(), 80u);

    begin_squares();
    // As many at a time as there are squares: 85 types would take four rounds, the last with 13.
    for (std::size_t first = 0; first < types.size(); first += columns * rows) {
        std::vector<Ref<Instance>> things;
        for (int i = 0; i < columns * rows && first + i < types.size(); ++i)
            things.push_back(instance_create(types[first + i], square(i).x, square(i).y));
        game_step();
        game_step();
        picture_of_squares();  // at first, some paint a picture of their own
        const auto with = picture_of_squares();
        // A thing may have ended itself during the two steps, so it is asked for again. No step
        // runs between the two pictures, so nothing else moves.
        for (const Ref<Instance> one : things)
            if (Instance* thing = get_alive(one)) thing->x += 9000;
        const auto without = picture_of_squares();
        for (int i = 0; i < static_cast<int>(things.size()); ++i) {
            EXPECT_GT(change(with, without, i).parts, 30)
                << object_get_name(types[first + i]) << " is in no pass of src/picture/";
        }
        for (const Ref<Instance> one : things) instance_destroy(one);
        game_step();
    }
}

// What a graphics card is asked to do, whatever the machine.
TEST_F(WorldPicture, StaysCheapFromEveryDistance) {
    // From the nearest to the furthest the zoom grows 23 times, yet the limits stay the same: the
    // work must not grow with what is in view.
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
        // Shrinks the view to the width of the small surface and moves its corner to 0, 0, so that
        // both ways of drawing cover the same ground.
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
        // Had the grid given nothing to draw, an empty picture might be compared, so both lists
        // must hold something.
        EXPECT_FALSE(draw_grid_base().empty());
        EXPECT_FALSE(draw_grid_world().empty());
    });
    EXPECT_TRUE(meshes == cells);

    Cell& middle = world_grid().at(pos_cell(camera()->x), pos_cell(camera()->y));
    const Cell before = middle;
    // The cell is changed just for one call of draw_grid_base() and then set back, so the world is
    // as it was. What the call noted in overSlots stays until a picture has been painted.
    middle.block = true;
    middle.over = 0;
    draw_grid_base();
    middle = before;
    EXPECT_EQ(look().overSlots.size(), 6u);
    game_draw();
    EXPECT_TRUE(look().overSlots.empty()) << "one picture shows it";
}

TEST_F(WorldPicture, HotAirShiftsThePictureWithoutLosingIt) {
    game_draw();
    Surface seen(gui_width, gui_height);
    surface_set_target(seen);
    draw_clear_alpha(c_black, 0);
    draw_SHADER_heatDistortion(false);
    surface_reset_target();
    // With false nothing is painted, so the surface keeps the opacity of 0 it was cleared to. That
    // lets the second check show that the 255 comes from the call with true.
    EXPECT_EQ(opacity(seen, 960, 540), 0);
    surface_set_target(seen);
    draw_SHADER_heatDistortion(true);
    surface_reset_target();
    EXPECT_EQ(opacity(seen, 960, 540), 255);
}

TEST_F(WorldPicture, ShowRoomsHoldARow) {
    const RoomId room = add_room("show room", {});
    for (const TypeId row : {type_of<objShowcaseVeh>(), type_of<objShowcaseWep>()}) {
        room_goto(room);
        // A step between the change of rooms and the new instance, so that the row is made in the
        // show room and not in the one being left. The step after it lets the row set itself up.
        game_step();
        instance_create(row, 0, 0);
        game_step();
        game_draw();
        int shown = 0;
        // Looks at 160 points along the middle line, across the middle third of the picture. More
        // than a quarter of them must not be black.
        for (int x = 640; x < 1280; x += 4) shown += brightness(x, 540) > 0;
        EXPECT_GT(shown, 40) << object_get_name(row);
    }
}

}  // namespace
