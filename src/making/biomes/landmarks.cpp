/*
 * Puts up the places that a district of houses offers its players, one cell at a time. The
 * functions that return bool first ask whether the place may be taken, the shops and the hospital
 * also whether people can reach it, and on a refusal they leave before creating anything. After
 * that most positions are reckoned from the front of the cell, so a building, its lights and its
 * surroundings turn together. The two stores for goods share one template. Moving lamps and
 * hydrants out of doorways works on instances that already exist, so it has to come after the
 * shops and the street furniture.
 */
#include "making/biomes/landmarks.h"

#include <algorithm>

#include "economy/event_trigger.h"
#include "effects/lights.h"
#include "environment/basket_goal.h"
#include "environment/explode_decor.h"
#include "environment/hydrant.h"
#include "environment/plants.h"
#include "environment/street_light.h"
#include "making/buildings/blueprints.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "sprites/world.h"
#include "vehicles/kinds.h"
#include "vehicles/parking.h"

namespace {

// At a street of the district, or in the second row: no sea wall and no fence of a neighbour closes the way,
// and no other house alone.
bool is_open_to_people(const CellFrame& at) {
    if (at.street()) return true;
    const Sides borders = gen_bio_check(at.i, at.j, at.biome);
    // A cell in the second row needs no blocks, no roads and at least three borders that read -1;
    // with only two it is refused.
    if (at.blocks() != 0 || at.roads() != 0 || std::ranges::count(borders, -1) < 3) return false;
    // Looks through the five by five cells around this one, corners included, for a road in the
    // same biome. Biomes are compared by address, so a road of a neighbouring district does not
    // count.
    for (int i = at.i - 2; i <= at.i + 2; ++i)
        for (int j = at.j - 2; j <= at.j + 2; ++j)
            if (gget_road(i, j) > 0 && world_grid().at(i, j).biome == &at.biome) return true;
    return false;
}

// In a city they stand closer.
bool take_shop(const CellFrame& at, Landmark kind, double apart_in_city, double apart) {
    // take_place is reached only by cells that people can get to; a closed cell is turned down
    // before it. The city is recognised by the address of its one Biome object.
    return is_open_to_people(at) && take_place(at, kind, &at.biome == &bio_city ? apart_in_city : apart);
}

void light_roof(objBuild& house, Vec2 at) {
    auto& light = instance_create<objLightPlx>(at.x, at.y);
    light.image_xscale = light.image_yscale = 1.3;
    // Half the height of the stack: with four layers the light gets twice the layer distance. The
    // house must therefore be dressed before it is lit, and its roof colour tints the light.
    light.plx = house.layerDisM * house.layersDef / 2;
    light.image_alpha = 0.4;
    light.image_blend = house.image_blendTop;
    house.attach(light);
}

// Shops of one kind look different in each part of a town. A part is about as large as a picture.
template <class Look, std::size_t count>
const Look& look_here(const CellFrame& at, const Look (&looks)[count]) {
    // Whole division makes blocks of 4 by 3 cells that share a look. Cell 9, 7 gives 2 + 2 * 2 =
    // 6, so of three looks it takes number 0 and of four number 2. No random draw is used, so the
    // same cell always gets the same look.
    return looks[static_cast<std::size_t>(at.i / 4 + 2 * (at.j / 3)) % count];
}

template <class Store, std::size_t count>
bool put_store(const CellFrame& at, Landmark kind, SpriteId sprite, const HousePaint (&paints)[count],
               Opens goods) {
    if (!take_shop(at, kind, 2.7, 3)) return false;
    const HousePaint& paint = look_here(at, paints);
    const int front = at.front();
    auto& store = put_building<Store>(at.to(front, 0), {.sprite = sprite,
                                                        .layers = 4,
                                                        .height = 0.02,
                                                        .colour = paint.foot,
                                                        .roof = paint.roof,
                                                        .angle = front});
    light_roof(store, store.position());
    // Takes the roof of the first paint, not of the one this house wears, so the colour handed
    // over is the same for all stores of a kind.
    open_to_players(store, goods, paints[0].roof);
    return true;
}

}  // namespace

// Two pairs of pumps before a canopy.
bool put_filling_station(const CellFrame& at) {
    if (!take_place(at, Landmark::fillingStation, 3.1)) return false;
    const int front = at.front();
    // The canopy moves 48 back from the front to leave room for the pumps.
    auto& canopy = put_building<objBuildPlain>(at.to(front + 180, 48), {.sprite = spr::build_station_canopy,
                                                                        .layers = 4,
                                                                        .height = 0.02,
                                                                        .colour = c_white,
                                                                        .roof = c_white,
                                                                        .angle = front - 90});
    constexpr Color brands[] = {make_colour_rgb(255, 100, 100), make_colour_rgb(120, 190, 255),
                                make_colour_rgb(255, 205, 90), make_colour_rgb(130, 215, 140)};
    canopy.slices.back().col = look_here(at, brands);
    canopy.slices.back().ang = front % 180 == 0 ? 90 : 0;  // its word never stands on its head
    for (const double side : {1, -1}) {
        // The pumps stand 48 and 96 out from the middle and 64 to either side. Those on one side
        // are turned by half a circle against those on the other.
        for (const double out : {48, 96}) {
            const Vec2 place = at.to(front, out) + polar(64 * side, front + 90);
            auto& pump = instance_create<objExplodeDecor>(place.x, place.y);
            pump.sprite_index = spr::fuel_pump;
            pump.image_angle = side > 0 ? front : front - 180;
        }
        const Vec2 place = at.to(front, 16) + polar(32 * side, front + 90);
        auto& light = instance_create<objLightPlx>(place.x, place.y);
        light.sprite_index = spr::light_small;
        light.image_alpha = 0.3;
        // The 4 matches the number of layers of the canopy above, which puts the light at its full
        // height; change both together.
        light.plx = canopy.layerDisM * 4;
        light.image_blend = make_colour_rgb(255, 255, 200);
        canopy.attach(light);
    }
    return true;
}

// Three bays open to the road, with a car on every second one, no two alike side by side.
void put_parking(const CellFrame& at) {
    Cell& cell = at.cell;
    const int road = at.front();
    // With the road at 90 or 270 the bays are spread along x, otherwise along y. The overlay
    // exists in one form for each case and is mirrored for the roads at 180 and 90.
    const bool upright = road == 90 || road == 270;
    cell.over = upright ? 3 : 2;
    cell.overXs = road == 180 ? -1 : 1;
    cell.overYs = road == 90 ? -1 : 1;
    cell.overCol = make_colour_rgb(192, 192, 192);
    cell.clear = true;
    const VehicleKind* before = nullptr;
    for (const double bay : {-80, 0, 80}) {
        // The cell must have its spawn rule by now, as the car is drawn from it. The last kind
        // parked is barred, and an empty bay does not lift the bar, so the first and third car
        // differ even with a gap between them. The test for null lets a draw without a vehicle
        // pass, which then leaves the bay empty.
        const VehicleKind* kind =
            cell.biomeSpawn->draw_but([before](const VehicleKind* one) { return one && one == before; })
                .vehicle;
        if (!kind || choose(false, true)) continue;
        before = kind;
        const Vec2 place = at.to(road + 180, 32 + random(8)) + (upright ? Vec2{bay, 0} : Vec2{0, bay});
        // About half of the cars stand straight, the others up to 11 degrees askew.
        park_car(*kind, place, road + 180 + choose(0.0, random_range(-11, 11)));
    }
}

// Hoops on two opposite sides.
bool put_court(const CellFrame& at) {
    if (!take_place(at, Landmark::court, 2.3)) return false;
    at.cell.over = static_cast<short>(choose(0, 1));
    at.cell.overCol = choose(make_colour_rgb(128, 128, 128), make_colour_rgb(255, 200, 150),
                             make_colour_rgb(150, 200, 255));
    // The hoops must follow the drawn court: overlay 1 has them at 90 and 270, overlay 0 at 0 and
    // 180. Each is turned by 180 to face the middle.
    const int axis = at.cell.over == 1 ? 90 : 0;
    for (const int side : {axis, axis + 180}) {
        const Vec2 place = at.to(side, 96);
        instance_create<objBasketGoal>(place.x, place.y).image_angle = side + 180;
    }
    return true;
}

// Set back from the road behind two hedges, sometimes with an ambulance waiting at the kerb.
bool put_hospital(const CellFrame& at) {
    if (!take_shop(at, Landmark::hospital, 3, 4.6)) return false;
    const int front = at.front();
    auto& house = put_building<objHospital>(at.to(front + 180, 48), {.sprite = spr::build_hospital,
                                                                     .layers = 8,
                                                                     .height = 0.03,
                                                                     .colour = make_colour_rgb(80, 170, 100),
                                                                     .roof = make_colour_rgb(200, 255, 230),
                                                                     .ruin = 2,
                                                                     .blueprint = &bp_hospital,
                                                                     .angle = front});
    // These numbers rely on the eight layers asked for above; with fewer, the upper ones would
    // reach past the end of slices. Floors 2 and 3 keep the frame they were built with.
    for (const std::size_t low : {0, 1}) house.slices[low].ind = 1;
    for (const std::size_t high : {4, 5, 6, 7}) house.slices[high].ind = 2;
    // The house stands 48 behind the middle, so 190 from it is 142 beyond the middle towards the
    // road. A hospital in the second row has no street there, hence the test before parking.
    const Vec2 kerb = house.position() + polar(190, front);
    if (at.street() && choose(false, true)) park_car(car_ambu, kerb, front - 90);
    for (const double side : {64, -64}) {
        const Vec2 place = house.position() + polar(100, front) + polar(side, front + 90);
        instance_create<objBush>(place.x, place.y).sprite_index = spr::bush_hedge;
    }
    return true;
}

bool put_restaurant(const CellFrame& at) {
    if (!take_shop(at, Landmark::restaurant, 2.1, 2.9)) return false;
    struct Kitchen {
        int dish;  // on its sign
        HousePaint paint;
    };
    constexpr Kitchen kitchens[] = {{0, {make_colour_rgb(170, 80, 100), make_colour_rgb(255, 200, 230)}},
                                    {1, {make_colour_rgb(150, 50, 40), make_colour_rgb(255, 175, 155)}},
                                    {2, {make_colour_rgb(130, 105, 70), make_colour_rgb(255, 240, 210)}},
                                    {3, {make_colour_rgb(50, 100, 125), make_colour_rgb(195, 230, 245)}}};
    // Dish and colours come from the same entry, so a sign always goes with its paint.
    const auto& [dish, paint] = look_here(at, kitchens);
    const int front = at.front();
    auto& house = put_building<objRestau>(at.to(front, 0), {.sprite = spr::build_restaurant,
                                                            .layers = 4,
                                                            .height = 0.02,
                                                            .colour = paint.foot,
                                                            .roof = paint.roof,
                                                            .blueprint = &bp_restau,
                                                            .angle = front});
    house.signInd = dish;
    // Shines 64 towards the front, unlike the stores, whose light sits on the house's own
    // position.
    light_roof(house, at.to(front, 64));
    return true;
}

bool put_weapon_store(const CellFrame& at) {
    // The order matters: the first entry's roof is also the colour that put_store passes on for
    // every weapon store, whichever paint the house itself wears.
    constexpr HousePaint paints[] = {{make_colour_rgb(170, 80, 20), make_colour_rgb(255, 200, 100)},
                                     {make_colour_rgb(140, 45, 30), make_colour_rgb(255, 155, 110)},
                                     {make_colour_rgb(85, 85, 40), make_colour_rgb(215, 210, 130)}};
    return put_store<objWepStore>(at, Landmark::weaponStore, spr::build_weapon_store, paints,
                                  Opens::weaponStore);
}

bool put_tool_store(const CellFrame& at) {
    // put_store takes the number of looks from this array, so a further paint needs no other
    // change, but it shifts which part of town wears which.
    constexpr HousePaint paints[] = {{make_colour_rgb(50, 80, 170), make_colour_rgb(100, 200, 255)},
                                     {make_colour_rgb(25, 95, 105), make_colour_rgb(110, 215, 200)},
                                     {make_colour_rgb(45, 70, 100), make_colour_rgb(160, 190, 215)}};
    return put_store<objToolStore>(at, Landmark::toolStore, spr::build_tool_store, paints, Opens::toolStore);
}

void clear_doorways() {
    for (const objBuild& house : instances<objBuild>()) {
        if (!is<objHospital>(house) && !is<objRestau>(house) && !is<objWepStore>(house) &&
            !is<objToolStore>(house))
            continue;
        // Relies on the shops having been built with their angle towards the front. The strip
        // checked runs from 96 to 196 before the house; at angle 0 that is x + 96 to x + 196.
        const Vec2 door = house.position() + polar(96, house.image_angle);
        const Vec2 street = house.position() + polar(196, house.image_angle);
        const Vec2 aside = polar(64, house.image_angle + 90);
        for (objAllPar& thing : collision_line_list<objAllPar>(door.x, door.y, street.x, street.y)) {
            // The line finds whatever else stands there too, such as parked cars. Only lamps and
            // hydrants are moved, 64 sideways along the front of the house.
            if (!is<objStreetLight>(thing) && !is<objHydrant>(thing)) continue;
            thing.x += aside.x;
            thing.y += aside.y;
        }
    }
}
