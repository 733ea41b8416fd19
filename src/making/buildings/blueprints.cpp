#include "making/buildings/blueprints.h"

#include "economy/event_trigger.h"
#include "effects/decals.h"
#include "environment/fence.h"
#include "environment/floor_decor.h"
#include "environment/plants.h"
#include "environment/street_light.h"
#include "environment/wall.h"
#include "people/entrance.h"
#include "sounds/environment.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "sprites/world.h"
#include "world/floor_decal.h"
#include "world/generation.h"
#include "world/grid.h"
#include "world/placement.h"

void face_road(objBuild& house) {
    const int i = pos_cell(house.x), j = pos_cell(house.y);
    if (gget_road(i - 1, j) > 0) house.image_angle = 180;
    if (gget_road(i + 1, j) > 0) house.image_angle = 0;
    if (gget_road(i, j - 1) > 0) house.image_angle = 90;
    if (gget_road(i, j + 1) > 0) house.image_angle = 270;
    house.build();
}

void settle(GameObject& thing, const objBuild& house, double dir, double step) {
    move_contact(thing, 200, dir, step, [&](Vec2 at) { return !thing.place_meeting(at.x, at.y, house); });
    if (thing.place_meeting<objAllPar>(thing.x, thing.y)) instance_destroy(thing);
}

namespace {

// ---- Restaurant: tables on both sides, between two chairs

void put_table(Vec2 middle, double front) {
    const auto put = [&](Vec2 at, SpriteId sprite, double angle, int frame) {
        auto& piece = instance_create<objFloorDecor>(at.x, at.y);
        piece.sprite_index = sprite;
        piece.image_angle = angle;
        piece.image_index = frame;
        piece.rndInd = false;
    };
    constexpr int chair = 2;
    put(middle + polar(48, front), spr::yard_fixture, front + 180, chair);
    put(middle - polar(48, front), spr::yard_fixture, front, chair);
    put(middle, spr::yard_table, front, 0);
}

void furnish_restaurant(objBuild& house) {
    for (const double side : {house.image_angle + 90, house.image_angle + 270}) {
        const Vec2 edge = house.position() + polar(128, side);
        if (choose(0, 1, 1) && !collision_circle<objWall>(edge.x, edge.y, 4))
            put_table(house.position() + polar(96, side), house.image_angle);
    }
    open_to_players(house, Opens::restaurant, c_lime);
}

// ---- Apartment house: a door to the front, something useful on each other side

void turn_to_free_side(objBuild& house) {
    for (int turn = 0; turn < 4; ++turn) {
        const Vec2 front = house.position() + polar(128, house.image_angle);
        if (house.collision_circle<objWall>(front.x, front.y, 4) ||
            house.collision_circle<objFence>(front.x, front.y, 4))
            house.image_angle += 90;
    }
    house.build();
}

class Yard {
public:
    Yard(objBuild& house, double side) : house(house), side(side), along(side + 90) {}

    void lamps() const {
        const Vec2 cell{cell_pos(pos_cell(house.x)), cell_pos(pos_cell(house.y))};
        for (const double offset : {40, -40}) {
            const Vec2 at = cell + polar(100, side) + polar(offset, along);
            if (auto* lamp = instance_create_clear<objStreetLight>(at.x, at.y)) {
                lamp->image_angle = side;
                settle(*lamp, house, side + 180);
            }
        }
    }
    // Sets something up beside the house, unless the cell must stay clear.
    template <class Thing>
    Thing* put(double reach, double offset) const {
        const Vec2 at = house.position() + polar(reach, side) + polar(offset, along);
        Thing* thing = instance_create_clear<Thing>(at.x, at.y);
        if (thing) thing->image_angle = side;
        return thing;
    }
    // Nothing that is small stands where a cell must stay clear; `anywhere` it does.
    void fixture(double reach, double offset, SpriteId sprite, SoundId sound, Color colour = c_white,
                 bool anywhere = false, double step = 2) const {
        const Vec2 at = house.position() + polar(reach * house.sprite_width(), side) + polar(offset, along);
        if (!anywhere && cell_is_clear(at.x, at.y)) return;
        auto& piece = instance_create<objFloorDecor>(at.x, at.y);
        piece.sprite_index = sprite;
        piece.image_angle = side;
        piece.image_blend = colour;
        piece.breakSnd = sound;
        settle(piece, house, side + 180, step);
    }

private:
    objBuild& house;
    double side, along;
};

void put_door(objBuild& house) {
    const double front = wrap_angle(house.image_angle);
    const Vec2 at = house.position() + polar(0.6 * house.sprite_width(), front);
    auto* door = instance_create_clear<objEntrance>(at.x, at.y);
    if (!door) return;
    door->sprite_index = spr::px_block;  // its shape while it slides to its wall
    door->image_blend = house.image_blend;
    door->owner = house;
    move_contact(*door, 128, front + 180, 2,
                 [&](Vec2 to) { return !door->place_meeting(to.x, to.y, house); });
    door->sprite_index = spr::entrance_door;
    door->image_angle = front;
    house.attach(*door);
}

void furnish_apartments(objBuild& house) {
    turn_to_free_side(house);
    for (const double turn : {90, 180, 270}) {
        const Yard yard(house, wrap_angle(house.image_angle + turn));
        switch (choose(1, 2, 3, 4)) {
            case 1:
                yard.lamps();
                break;
            case 2:
                yard.fixture(0.5, 54, spr::yard_fixture, snd::metal_clank, c_white, false, 4);
                if (choose(0, 0, 1))
                    yard.fixture(0.5, 0, spr::yard_fixture_wide, {}, c_white, true, 4);
                else
                    yard.fixture(0.5, -48, spr::yard_fixture, snd::metal_clank, c_white, false, 4);
                break;
            case 3:
                yard.fixture(0.6, 0, spr::yard_fixture, snd::metal_clank);
                break;
            default:
                yard.fixture(0.6, 0, spr::yard_fixture_green, snd::ornament_break,
                             make_colour_rgb(0, 128, 0));
        }
    }
    if (house.hasDoor) put_door(house);
}

// ---- Family house: a garden that differs on each side

void lay_garden(const objBuild& house) {
    const Cell cell = world_grid().look_at(house.x, house.y);
    auto& floor = instance_create<objNormalFloor>(house.x, house.y);
    if (choose(false, true)) {
        floor.sprite_index = spr::floor_paving;
        const Color tint = choose(c_black, c_white);
        floor.image_blend = merge_colour(cell.col, tint, random(0.3));
    } else {
        const Color tint = choose(c_black, c_white, make_colour_rgb(0, 128, 0), make_colour_rgb(0, 255, 255),
                                  c_blue, c_yellow);
        floor.sprite_index = spr::floor_lawn;
        floor.image_blend = merge_colour(generation().grassCol, tint, random(0.2));
    }
}

enum class HomeSide : unsigned char { lamp, bushes, ornament, beds };

void furnish_side_of_home(const objBuild& house, const Yard& yard, HomeSide with) {
    const double width = house.sprite_width();
    const auto bush = [&](double offset) {
        if (auto* plant = yard.put<objBush>(0.7 * width, offset)) plant->sprite_index = spr::bush_garden;
    };
    switch (with) {
        case HomeSide::lamp:
            if (auto* lamp = yard.put<objStreetLight>(120, 0)) {
                lamp->image_angle += 180;
                lamp->layerDisM = 0.04;
                lamp->image_blend = lamp->lightCol = house.image_blend;
            }
            break;
        case HomeSide::bushes:
            if (choose(false, true)) return bush(0);
            bush(64);
            bush(-64);
            break;
        case HomeSide::ornament:
            if (auto* ornament = yard.put<objFloorDecor>(0.6 * width, choose(96, -96))) {
                ornament->sprite_index = spr::yard_ornament;
                ornament->breakSnd = snd::ornament_break;
            }
            break;
        case HomeSide::beds:
            for (const double offset : {32, -32})
                if (auto* bed = yard.put<objFloorDecalShaded>(110, offset)) {
                    bed->sprite_index = spr::decal_yard;
                    bed->image_angle += 90;
                    bed->image_index = irandom(2);
                }
    }
}

// A drive or a path to the door, and behind the house a terrace, unless something stands in its way.
void lay_beds(const objBuild& house, HomeSide behind) {
    const int place = pos_cell(house.x) * 7 + pos_cell(house.y) * 3;
    const bool room = behind == HomeSide::lamp || behind == HomeSide::ornament;
    const auto lay = [&](double look, double way) {
        const Vec2 at = house.position() + polar(95, way);
        add_decal({spr::decal_garden, look, at.x, at.y, 1, 1, way, c_white, 1});
    };
    lay(place % 4, house.image_angle);
    lay((room ? 4 : 6) + place / 4 % 2, house.image_angle + 180);
}

void furnish_home(objBuild& house) {
    face_road(house);
    lay_garden(house);
    HomeSide behind{};
    for (const double turn : {90, 180, 270}) {
        const HomeSide side = choose(HomeSide::lamp, HomeSide::bushes, HomeSide::ornament, HomeSide::beds);
        furnish_side_of_home(house, Yard(house, wrap_angle(house.image_angle + turn)), side);
        if (turn == 180) behind = side;
    }
    lay_beds(house, behind);
}

// ---- Ruin: dead lamps, rubbish, and plants that come back

void furnish_side_of_ruin(objBuild& ruin, double side) {
    const Yard yard(ruin, side);
    const Cell cell = world_grid().look_at(ruin.x, ruin.y);
    const Color pale = merge_colour(cell.col, c_white, 0.6);
    switch (choose(0, 1, 2, 3)) {
        case 0:
            break;
        case 1: {
            // At the edge of the cell, or before the fence or the water there.
            const Vec2 beside = ruin.position() + polar(256, side);
            const Cell next = world_grid().look_at(beside.x, beside.y);
            const double reach = next.block || next.biome != cell.biome ? 100 : 128;
            for (const double offset : {64, -64})
                if (auto* lamp = yard.put<objStreetLight>(reach, offset)) {
                    lamp->flicker = choose(0, 0, 0, 1) == 1;
                    lamp->lightA = lamp->flicker ? 0.2 : 0;
                    if (!lamp->flicker) lamp->image_index = choose(2, 3);  // broken
                    lamp->lightCol = c_orange;
                    lamp->image_blend = pale;
                }
            break;
        }
        case 2:
            for (const double offset : {64, -64})
                yard.fixture(0.6, offset, spr::yard_fixture, snd::metal_clank, pale);
            if (choose(0, 0, 1)) yard.fixture(0.6, 0, spr::yard_fixture_wide, {}, pale, true);
            break;
        default:
            yard.fixture(0.6, 0, spr::yard_fixture_green, snd::ornament_break,
                         merge_colour(cell.col, make_colour_rgb(0, 128, 0), 0.6));
    }
}

void furnish_ruin(objBuild& ruin) {
    for (const int dir : {0, 90, 180, 270}) {
        const Vec2 beside = ruin.position() + polar(256, dir);
        if (!ruin.collision_circle<objBuild>(beside.x, beside.y, 64)) furnish_side_of_ruin(ruin, dir);
    }
}

}  // namespace

const Blueprint bp_home{"bp_home", furnish_home};
const Blueprint bp_ruin{"bp_ruin", furnish_ruin};
const Blueprint bp_restau{"bp_restau", furnish_restaurant};
const Blueprint bp_appartment{"bp_appartment", furnish_apartments};
const Blueprint bp_hospital{"bp_hospital",
                            [](objBuild& house) { open_to_players(house, Opens::hospital, c_lime); }};
