// Dense blocks of tall houses. On each cell off the road stands one thing, drawn from the modules below.
#include "economy/garage_door.h"
#include "effects/club_light.h"
#include "environment/fence.h"
#include "environment/roof_details.h"
#include "environment/sound_loop.h"
#include "making/biomes/landmarks.h"
#include "making/buildings/blueprints.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "sounds/environment.h"
#include "sprites/environment.h"
#include "sprites/world.h"

namespace {

void put_apartments(const CellFrame& at) {
    static constexpr HousePaint paints[] = {
        {make_colour_rgb(80, 30, 100), make_colour_rgb(110, 160, 200)},
        {make_colour_rgb(100, 35, 50), make_colour_rgb(205, 150, 145)},
        {make_colour_rgb(25, 60, 90), make_colour_rgb(140, 190, 180)},
        {make_colour_rgb(95, 60, 35), make_colour_rgb(215, 190, 145)},
        {make_colour_rgb(40, 40, 95), make_colour_rgb(165, 165, 210)},
    };
    const HousePaint& paint = paint_of(at, paints);
    put_building<objBuildTall>(at.to(0, 0), {.sprite = choose(spr::build_apartment_1, spr::build_apartment_2,
                                                              spr::build_apartment_3),
                                             .layers = 16,
                                             .height = 0.03,
                                             .colour = paint.foot,
                                             .roof = paint.roof,
                                             .blueprint = &bp_appartment});
}

void put_low_block(const CellFrame& at) {
    static constexpr HousePaint paints[] = {
        {make_colour_rgb(170, 200, 150), make_colour_rgb(64, 64, 64)},
        {make_colour_rgb(205, 170, 140), make_colour_rgb(72, 60, 56)},
        {make_colour_rgb(150, 175, 205), make_colour_rgb(56, 64, 76)},
    };
    const HousePaint& paint = paint_of(at, paints);
    put_building<objBuildTall>(at.to(0, 0), {.sprite = spr::build_low_block,
                                             .layers = 12,
                                             .height = 0.04,
                                             .growth = -0.01,
                                             .colour = paint.foot,
                                             .roof = paint.roof});
}

// ---- Offices

enum class RoofUnit { vent, air, dish, none };

void put_roof_unit(objBuild& house, RoofUnit kind, Vec2 at, int along) {
    if (kind == RoofUnit::none) return;
    auto& unit = instance_create<objRoofStuff2>(at.x, at.y);
    unit.image_xscale = unit.image_yscale = 1.5;
    unit.image_xscale2 = unit.image_yscale2 = 1.5;
    unit.sprite_index2 = spr::roof_fan;
    switch (kind) {
        case RoofUnit::vent:
            unit.sprite_index = spr::roof_unit_a;
            break;
        case RoofUnit::air: {
            const Vec2 fan = polar(-12, along);
            unit.sprite_index = spr::roof_unit_b;
            unit.image_angle = along;
            unit.image_xscale2 = unit.image_yscale2 = 0.8;
            unit.x2a = fan.x;
            unit.y2a = fan.y;
            break;
        }
        default:
            unit.sprite_index = spr::roof_unit_c;
            unit.sprite_index2 = spr::roof_dish;
    }
    unit.plx = house.layerDisM * house.layersDef;
    house.attach(unit);
}

void put_offices(const CellFrame& at) {
    static constexpr HousePaint paints[] = {
        {make_colour_rgb(0, 50, 100), make_colour_rgb(50, 100, 200)},
        {make_colour_rgb(0, 70, 75), make_colour_rgb(70, 155, 160)},
        {make_colour_rgb(40, 45, 65), make_colour_rgb(130, 140, 165)},
        {make_colour_rgb(90, 40, 30), make_colour_rgb(190, 110, 85)},
    };
    const HousePaint& paint = paint_of(at, paints);
    const int front = at.front();
    const Vec2 place = at.to(front + 180, 48);
    auto& house =
        put_building<objBuildPlain>(place, {.sprite = choose(spr::build_office_1, spr::build_office_2),
                                            .layers = irandom(2) + 3,
                                            .height = 0.03,
                                            .colour = paint.foot,
                                            .roof = paint.roof,
                                            .angle = front});
    auto& murmur = instance_create<objSoundLoop>(place.x, place.y);
    murmur.dayTrack = choose(snd::amb_office_day_1, snd::amb_office_day_2);
    murmur.track.volume = murmur.track.volumeGoal = 0.5;
    murmur.track.falloff = {50, 400};
    house.attach(murmur);

    auto& light = instance_create<objLightPlx>(place.x, place.y);
    light.image_angle = front;
    light.image_xscale = light.image_yscale = 1.2;
    light.plx = house.layerDisM * house.layersDef / 2;
    light.image_alpha = 0.2;
    light.image_blend = make_colour_rgb(100, 200, 255);
    house.attach(light);

    // One or two things to both sides of the middle of the roof, of which one kind of house has a lower part.
    const int along = front + 270;
    const Vec2 middle = place + polar(house.sprite_index == spr::build_office_2 ? -20 : 0, along);
    RoofUnit kind = choose(RoofUnit::vent, RoofUnit::air, RoofUnit::dish);
    const int units = choose(1, 2);
    for (int n = 0; n < units; ++n) {
        put_roof_unit(house, kind, middle + polar(n == 0 ? -32 : 32, along), along);
        kind = choose(RoofUnit::vent, RoofUnit::air, RoofUnit::dish, RoofUnit::none);
    }
}

// ---- Night club

void put_club(const CellFrame& at) {
    const Color colour = choose(make_colour_rgb(180, 150, 250), make_colour_rgb(250, 190, 150));
    auto& house =
        put_building<objBuildPlain>(at.to(0, 0), {.sprite = choose(spr::build_club_1, spr::build_club_2),
                                                  .layers = choose(2, 3),
                                                  .height = 0.03,
                                                  .colour = colour,
                                                  .roof = colour,
                                                  .angle = at.front()});
    house.slices.back().ind = choose(1, 2, 3);
    auto& light = instance_create<objLightClub>(house.x, house.y);
    light.image_xscale = light.image_yscale = 1.2;
    light.plx = house.layerDisM * house.layersDef / 2;
    light.image_alpha = 0.4;
    light.image_blend = colour;
    house.attach(light);
}

// ---- At the kerb

void put_garage(const CellFrame& at) {
    auto& garage = put_building<objBuildModule>(at.to(0, 0), {.sprite = spr::build_garage,
                                                              .layers = 3,
                                                              .height = 0.025,
                                                              .colour = make_colour_rgb(100, 50, 30),
                                                              .roof = make_colour_rgb(200, 150, 100),
                                                              .angle = at.front()});
    hang_garage_door(garage);
}

void post_officer(Vec2 place, double dir) {
    auto& officer = instance_create<objGov>(place.x, place.y);
    human_extract(officer, new_human(human_popo));
    officer.aiState = AiState::idle;
    officer.aimDir = officer.idle.aim = dir;
    officer.idle.at = place;
    officer.destOutsideView = false;
}

void put_police_post(const CellFrame& at) {
    const int front = at.front();
    auto& post = put_building<objPoliceStation>(at.to(0, 0), {.sprite = spr::build_police,
                                                              .layers = 5,
                                                              .height = 0.02,
                                                              .colour = make_colour_rgb(20, 20, 100),
                                                              .roof = make_colour_rgb(100, 100, 200),
                                                              .ruin = 2,
                                                              .angle = front});
    post.slices.back().ind = 2;
    post.slices.back().ang = 0;                                 // its word is to be read
    const Vec2 before = at.to(front, at.street() ? 128 : 100);  // at the kerb, or before a fence or wall
    for (const double side : {64, -64})
        if (choose(false, true)) post_officer(before + polar(side, front + 90), front);
}

// ---- The cell

// What a cell off the road may hold.
enum Plot : int {
    apartments,
    low_block,
    filling_station,
    offices,
    parking,
    club,
    garage,
    police_post,
    hospital,
    restaurant,
    weapon_store,
    tool_store,
    empty,
    also_empty
};

bool put_module(const CellFrame& at, int number, ModuleRow& row) {
    const bool at_road = at.roads() > 0;
    switch (number) {
        case apartments:
            put_apartments(at);
            break;
        case low_block:
            row.cooldown = 5;
            put_low_block(at);
            break;
        case filling_station:
            return put_filling_station(at);
        case offices:
            put_offices(at);
            break;
        case parking:
            if (!at_road) return false;
            row.rest_after(3, irandom(3) + 5);
            put_parking(at);
            break;
        case club:  // every second plot for a club stays empty
            row.rest_after(2, irandom(10) + 10);
            if (row.cooldown > 0) put_club(at);
            break;
        case garage:
            if (!at_road || !take_place(at, Landmark::garage, 4)) return false;
            put_garage(at);
            break;
        case police_post:
            if (!at_road && choose(0, 0, 1) == 0) return false;
            if (!take_place(at, Landmark::policePost, 3)) return false;
            put_police_post(at);
            break;
        case hospital:
            return put_hospital(at);
        case restaurant:
            return put_restaurant(at);
        case weapon_store:
            return put_weapon_store(at);
        case tool_store:
            return put_tool_store(at);
        default:
            return leave_empty(row);
    }
    return true;
}

void paint(const CellFrame& at) {
    const Color concrete = make_colour_rgb(192, 192, 192);
    lay_ground(at, {.floor = 9,
                    .colour = make_colour_rgb(20, 20, 100),
                    .effect = FloorEf::asphalt,
                    .day = snd::amb_town,
                    .spawn = &spawn_city,
                    .civilians = 5});
    name_area(at,
              std::string(choose("Arkane", "Kimal", "Hocus", "Kaj", "Kolania", "Hamin", "Werk", "Brudal",
                                 "Nassa", "Omino")) +
                  " City",
              5);
    edge_wall(at, {.sprite = spr::wall_built, .colour = concrete, .layers = 4});
    fence_borders(at, spr::fence_city, concrete, low_fence);
    if (at.on_road()) {
        put_street_lamp(at, 2, 128, c_yellow);
        put_hydrant(at, 8);
    } else {
        place_module(at,
                     {apartments,   low_block,    filling_station, offices,      parking,      club,
                      club,         garage,       police_post,     hospital,     hospital,     hospital,
                      hospital,     hospital,     restaurant,      restaurant,   restaurant,   restaurant,
                      restaurant,   restaurant,   restaurant,      restaurant,   restaurant,   weapon_store,
                      weapon_store, weapon_store, weapon_store,    weapon_store, weapon_store, tool_store,
                      tool_store,   tool_store,   tool_store,      tool_store,   tool_store,   empty,
                      also_empty},
                     [&](int number, ModuleRow& row) { return put_module(at, number, row); });
    }
}

}  // namespace

const Biome bio_city{"bio_city", paint};
