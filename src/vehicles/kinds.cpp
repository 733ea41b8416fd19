/*
 * Describes vehicles as constant tables of looks, handling, crew and sounds, and puts vehicles
 * into the world from them. A kind enters the list in all_kinds through the Listed constructor;
 * the lookup by name, car_kinds and all_vehicles read that list. Both put_vehicle and
 * put_manned_vehicle go through put, which creates the object, dresses it in its kind and sets its
 * heading; the manned one then takes people aboard and hands the wheel to the computer. The list
 * and the vehicles hold plain pointers to the kinds, so a kind has to outlive them. Palettes and
 * door helpers stand first, since the constants are built from top to bottom.
 */
#include "vehicles/kinds.h"

#include <algorithm>

#include "engine/draw.h"
#include "people/kinds.h"
#include "sounds/vehicles.h"
#include "sprites/vehicles.h"
#include "vehicles/boat.h"
#include "vehicles/guns.h"
#include "vehicles/heli.h"
#include "vehicles/motorbike.h"

namespace {

const std::vector<Color> bright = {c_red,
                                   c_blue,
                                   make_colour_rgb(0, 255, 255),
                                   c_lime,
                                   c_yellow,
                                   c_orange,
                                   make_colour_rgb(128, 0, 128),
                                   make_colour_rgb(0, 128, 128),
                                   make_colour_rgb(128, 128, 0)};
// The plain 0x808080 has three equal bytes, so it is the same grey whether red is the high or the
// low one. Colours with unequal parts go through make_colour_rgb, which settles that order.
const std::vector<Color> sober = {make_colour_rgb(128, 0, 0),     c_blue,  0x808080,
                                  make_colour_rgb(192, 192, 192), c_white, make_colour_rgb(128, 0, 128),
                                  make_colour_rgb(0, 128, 128)};
const Color olive = make_colour_rgb(128, 128, 0), green = make_colour_rgb(0, 128, 0),
            teal = make_colour_rgb(0, 128, 128);

// A pair of doors on both sides, and two pairs as saloons have them.
std::vector<Door> two_doors(double along, double across) {
    // Both doors have the same along and across; side alone tells them apart. These are shares of
    // the body, not pixels.
    return {{.along = along, .across = across, .side = 1}, {.along = along, .across = across, .side = -1}};
}
// The front pair comes first, then the rear one. A size below 1 draws all four towards the middle:
// with 0.43 and 0.9, as for the panzer, the front doors lie at 0.108 along and 0.387 across, the
// rear ones at -0.09 along.
std::vector<Door> four_doors(double across = 0.43, double size = 1) {
    std::vector<Door> doors = two_doors(0.12 * size, across * size);
    for (const Door& rear : two_doors(-0.1 * size, across * size)) doors.push_back(rear);
    return doors;
}
// One pair in front, and two leaves at the tail, 16 px from the middle.
std::vector<Door> van_doors(double width) {
    std::vector<Door> doors = two_doors(0.15, 0.43);
    // The 16 px are turned into a share of the width: 56 gives about 0.29 and 52 about 0.31. So
    // the width passed in has to be changed together with the body's picture, or the leaves move
    // off their place. xscale takes the sign of side, which mirrors one leaf against the other.
    for (const int side : {1, -1})
        doors.push_back(
            {.along = -0.5, .across = 16 / width, .side = side, .xscale = double(side), .angAdd = 90});
    return doors;
}

}  // namespace

// constinit makes the compiler insist that these are set before any code runs at start-up. A kind
// built then, in whatever file, can therefore rely on them.
constinit const SpriteId Door::car_leaf = spr::car_door;
constinit const SpriteId Axle::car_tyre = spr::tyre_car;
constinit const SoundId VehicleKind::car_engine = snd::engine_car;
constinit const SoundId VehicleKind::car_throttle = snd::throttle_car;
constinit const SoundId VehicleKind::siren_a = snd::siren_a;
constinit const SoundId VehicleKind::siren_b = snd::siren_b;

// Gives another shade at each call, so the result has to be kept if a vehicle is to stay the same
// colour. The colours must not be empty, as one of them is drawn by lot.
Color Paint::mix() const {
    const Color colour = choose_from(colours);
    // white and black are the upper limits of a random share, not fixed amounts. With 0.5 for
    // both, the colour goes at most halfway to white, and the result then at most halfway to
    // black. Black comes second and so darkens the paled colour too.
    const Color pale = merge_colour(colour, c_white, random(white));
    return merge_colour(pale, c_black, random(black));
}

// ---- Cars for everybody

const VehicleKind car_oso{.name = "car_oso",
                          .carName = "Oso",
                          .body = spr::car_body_oso,
                          .tires = {{.15, 1, 1.1, true}, {-.3, 1, 1.1}},
                          .doors = four_doors(0.38),
                          .paint = {bright, 0.8, 0.5},
                          .maxSpd = 9,
                          .maxTurn = 3.5,
                          .turnAcc = 0.05,
                          .slideMMax = 1.2,
                          .slideMSpd = 0,
                          .weightM = 0.7};
// Fields have to be named in the order in which VehicleKind declares them, or it doesn't compile;
// a field left out keeps its default. By turn_rate this one gets 6 at a standstill and 2 at its
// full speed of 8.
const VehicleKind car_vann{.name = "car_vann",
                           .carName = "Vann",
                           .body = spr::car_body_vann,
                           .tires = {{.2, 1.2, 1.15, true}, {-.4, 1.2, 1.1}},
                           .doors = two_doors(0.1, 0.43),
                           .paint = {bright, 0.8, 0.5},
                           .maxSpd = 8,
                           .maxRevSpd = 3,
                           .brakeacc = 0.4,
                           .maxTurn = 2.5,
                           .turnAcc = 0.04,
                           .slideMSpd = 0.03,
                           .weightM = 0.8,
                           .maxHumans = 2,
                           .engineSound = snd::engine_van};
// The slowest to answer the wheel of those with maxSpd 8: its turnAcc of 0.02 makes a turn_rate of
// 3 at a standstill and 1 at full speed.
const VehicleKind car_lorry{.name = "car_lorry",
                            .carName = "Lorry",
                            .body = spr::car_body_lorry,
                            .tires = {{.2, 1, 1.1, true}},
                            .doors = two_doors(0.12, 0.43),
                            .paint = {bright, 0.8, 0.5},
                            .maxSpd = 8,
                            .maxRevSpd = 2,
                            .acc = 0.05,
                            .brakeacc = 0.4,
                            .maxTurn = 3,
                            .turnAcc = 0.02,
                            .slideMSpd = 0.03,
                            .weightM = 0.5,
                            .maxHpM = 1.5,
                            .maxHumans = 2,
                            .engineSound = snd::engine_lorry,
                            .gasSndM = 0.7,
                            .typeJumpOver = false};
// An axle may be given by its place alone, as the rear one here; its other values are then the
// defaults of Axle.
const VehicleKind car_adel{.name = "car_adel",
                           .carName = "Adel",
                           .body = spr::car_body_adel,
                           .tires = {{.25, 1, 1, true}, {-.3}},
                           .doors = four_doors(),
                           .paint = {bright, 0.8, 0.5},
                           .slideMMax = 2,
                           .slideMSpd = 0.06};
// With a turnAcc of 0.2 its turn_rate is 30 at a standstill, five times that of car_vann, while
// its maxTurn of 1.8 is lower.
const VehicleKind car_trav{.name = "car_trav",
                           .carName = "Trav",
                           .body = spr::car_body_trav,
                           .tires = {{.2, 1, 1.1, true}, {-.35, 1, 1.1}},
                           .doors = four_doors(0.35),
                           .paint = {bright, 0.8, 0.8},
                           .acc = 0.15,
                           .brakeacc = 0.4,
                           .maxTurn = 1.8,
                           .turnAcc = 0.2,
                           .slideMMax = 1.5,
                           .slideMSpd = 0.08};
// Its paint has a single colour, so draw_kind shows it in orange. Kinds with several colours to
// choose from are drawn white there.
const VehicleKind car_taxi{.name = "car_taxi",
                           .carName = "Taxi",
                           .body = spr::car_body_taxi,
                           .tires = {{.25, 1, 1, true}, {-.3}},
                           .doors = four_doors(),
                           .paint = {{c_orange}},
                           .acc = 0.15,
                           .maxTurn = 2.5,
                           .turnAcc = 0.06,
                           .slideMMax = 1.5};
// Shares the handling numbers of car_vann except for maxSpd, which stays at the default. Whoever
// tunes one of the two should look at the other.
const VehicleKind car_vus{.name = "car_vus",
                          .carName = "Vus",
                          .body = spr::car_body_vus,
                          .tires = {{.2, 1.2, 1.15, true}, {-.4, 1.2, 1.1}},
                          .doors = four_doors(),
                          .paint = {sober, 0.8, 0.5},
                          .maxRevSpd = 3,
                          .brakeacc = 0.4,
                          .maxTurn = 2.5,
                          .turnAcc = 0.04,
                          .slideMSpd = 0.03,
                          .weightM = 0.8,
                          .maxHumans = 2,
                          .engineSound = snd::engine_van};
// The tyre's picture belongs to the axle and not to the kind, so both axles have to name it.
const VehicleKind car_vengine{
    .name = "car_vengine",
    .carName = "V-Engine",
    .body = spr::car_body_vengine,
    .tires = {{.15, 1.2, .8, true, spr::tyre_vengine}, {-.35, 1.2, .8, false, spr::tyre_vengine}},
    .doors = two_doors(0.1, 0.35),
    .paint = {bright, 0.8, 0.5},
    .maxSpd = 12,
    .acc = 0.2,
    .brakeacc = 0.4,
    .maxTurn = 3,
    .slideMMax = 1.3,
    .slideMSpd = 0.06,
    .gasSound = snd::throttle_moto};
// As fast as car_eraser but with about twice its turnAcc: turn_rate falls from 22.5 at a
// standstill to 5 at 14, against 10.5 and about 2.3 for the other.
const VehicleKind car_lux{.name = "car_lux",
                          .carName = "Lux",
                          .body = spr::car_body_lux,
                          .tires = {{.2, 1, 1.1, true}, {-.4, 1, 1.1}},
                          .doors = four_doors(),
                          .paint = {bright, 0.8, 0.8},
                          .maxSpd = 14,
                          .maxRevSpd = 3,
                          .acc = 0.3,
                          .brakeacc = 0.4,
                          .maxTurn = 2.6,
                          .turnAcc = 0.15,
                          .slideMMax = 1.3,
                          .weightM = 1.2,
                          .maxHumans = 2};
const VehicleKind car_eraser{.name = "car_eraser",
                             .carName = "Eraser",
                             .body = spr::car_body_eraser,
                             .tires = {{.25, 1, 1.2, true}, {-.3, 1, 1.2}},
                             .doors = two_doors(0.12, 0.43),
                             .paint = {bright, 0.5, 0.5},
                             .maxSpd = 14,
                             .maxRevSpd = 3,
                             .acc = 0.25,
                             .brakeacc = 0.4,
                             .maxTurn = 3.5,
                             .turnAcc = 0.07,
                             .slideMMax = 1.6,
                             .slideMSpd = 0.07,
                             .weightM = 1.2,
                             .maxHumans = 2,
                             .gasSound = snd::throttle_eraser};

// ---- Cars of the services

const VehicleKind car_popo{.name = "car_popo",
                           .carName = "Popo",
                           .type = type_of<objCarPopo>,
                           .crew = &human_popo,
                           .crewSize = {2, 2, 1},
                           .body = spr::car_body_popo,
                           .tires = {{.2, 1, 1.05, true}, {-.3, 1, 1.05}},
                           .doors = four_doors(),
                           .paint = {{c_white}},
                           .carNameCol1 = c_red,
                           .carNameCol2 = make_colour_rgb(50, 200, 255),
                           .maxSpd = 11,
                           .acc = 0.2,
                           .hbrake = 0.03,
                           .maxTurn = 3,
                           .turnAcc = 0.07,
                           .slideMMax = 1.3,
                           .maxHpM = 1.2,
                           .team = Team::police,
                           .policeCar = true,
                           .hasSirens = true,
                           .doorsLocked = true};
// crewSize is a list to draw from, not a range: three, four or five people come along. The 56 for
// van_doors is a width in pixels, unlike the shares that the other door helpers take.
const VehicleKind car_enforcer{.name = "car_enforcer",
                               .carName = "Enforcer",
                               .type = type_of<objCarEnforcer>,
                               .crew = &human_enfo,
                               .crewSize = {3, 4, 5},
                               .body = spr::car_body_enforcer,
                               .tires = {{.25, 1.2, 1.2, true}, {-.4, 1, 1.2}, {-.2, 1, 1.2}},
                               .doors = van_doors(56),
                               .paint = {{0x808080}},
                               .carNameCol1 = c_red,
                               .carNameCol2 = make_colour_rgb(0, 150, 255),
                               .maxRevSpd = 3,
                               .acc = 0.08,
                               .hbrake = 0.03,
                               .maxTurn = 2.5,
                               .turnAcc = 0.03,
                               .slideMSpd = 0.06,
                               .weightM = 0.4,
                               .maxHpM = 1.8,
                               .team = Team::police,
                               .typeJumpOver = false,
                               .policeCar = true,
                               .hasSirens = true,
                               .doorsLocked = true};
// chassiInd and bottomInd choose images within a sprite. draw_kind lays image 1 down first and
// puts image 2 of the body over it.
const VehicleKind car_mili{
    .name = "car_mili",
    .carName = "Milli",
    .type = type_of<objCarMili>,
    .crew = &human_mili,
    .crewSize = {3, 4},
    .vehType = VehType::armedcar,
    .body = spr::car_body_mili,
    .chassiInd = 2,
    .bottomInd = 1,
    .tires = {{.2, 1, 1.1, true}, {-.4, 1, 1.1}},
    .doors = four_doors(),
    .paint = {{c_white}},
    .carNameCol1 = olive,
    .carNameCol2 = green,
    .acc = 0.3,
    .brakeacc = 0.4,
    .hbrake = 0.03,
    .maxTurn = 3,
    .turnAcc = 0.1,
    .slideMMax = 1.5,
    .slideMSpd = 0.08,
    .maxHpM = 1.3,
    .team = Team::police,
    .policeCar = true,
    .doorsLocked = true,
    .aiEjectStay = 1,
    .turret = {.dir = 180, .dis = 16, .reach = 32, .turnRate = 0.2, .shoot = milicar_shoot}};
// Names a bottom sprite of its own, so draw_kind takes the lower layer from the tracks instead of
// the body's sprite, yet scales both by the size of the body. The crew is always five, one below
// maxHumans.
const VehicleKind car_panzer{.name = "car_panzer",
                             .carName = "Panzer",
                             .type = type_of<objCarPanzer>,
                             .crew = &human_mili,
                             .crewSize = {5},
                             .vehType = VehType::tank,
                             .body = spr::car_body_panzer,
                             .chassiInd = 0,
                             .bottom = spr::panzer_tracks,
                             .doors = four_doors(0.43, 0.9),
                             .paint = {{make_colour_rgb(200, 255, 200)}},
                             .carNameCol1 = olive,
                             .carNameCol2 = green,
                             .maxSpd = 7,
                             .hbrake = 0.03,
                             .maxTurn = 1,
                             .turnAcc = 0.1,
                             .slideMSpd = 0.03,
                             .weightM = 0.1,
                             .maxHpM = 4,
                             .maxHumans = 6,
                             .team = Team::police,
                             .typeJumpOver = false,
                             .doorsLocked = true,
                             .aiEjectStay = 1,
                             .turret = {.sprite = spr::panzer_turret,
                                        .reach = 96,
                                        .turnRate = 0.1,
                                        .forPlayers = true,
                                        .hasShadow = true,
                                        .shoot = tank_shoot}};
// Its team is the police's, but whether a manned one counts as police is decided by human_ambu, as
// put_manned_vehicle asks the people and not the team. Both siren colours are the same teal.
const VehicleKind car_ambu{.name = "car_ambu",
                           .carName = "Ambulance",
                           .type = type_of<objCarAmbu>,
                           .crew = &human_ambu,
                           .crewSize = {2},
                           .body = spr::car_body_ambu,
                           .tires = {{.25, 1.2, 1.2, true}, {-.2, 1, 1.2}},
                           .doors = van_doors(52),
                           .paint = {{c_white}},
                           .windowCol = make_colour_rgb(0, 255, 255),
                           .carNameCol1 = make_colour_rgb(0, 255, 255),
                           .carNameCol2 = c_blue,
                           .maxSpd = 11,
                           .maxRevSpd = 3,
                           .acc = 0.09,
                           .brakeacc = 0.2,
                           .hbrake = 0.03,
                           .maxTurn = 2.5,
                           .turnAcc = 0.05,
                           .slideMMax = 1.1,
                           .slideMSpd = 0.06,
                           .weightM = 0.3,
                           .maxHpM = 1.8,
                           .team = Team::police,
                           .typeJumpOver = false,
                           .hasSirens = true,
                           .sirenSnd1 = snd::siren_ambu_a,
                           .sirenSnd2 = snd::siren_ambu_b,
                           .sirenCol1 = teal,
                           .sirenCol2 = teal};

// The driver needs both hands, who sits behind may shoot.
const VehicleKind mc_moto{
    .name = "mc_moto",
    .carName = "Moto",
    .type = type_of<objMoto>,
    .vehType = VehType::moto,
    .body = spr::moto_body,
    .tires = {{.47, 1.2, 1, true, spr::tyre_moto}, {-.3, 1.2, 1, false, spr::tyre_moto}},
    .doors = {{.along = .12, .across = .43, .side = 1, .sprite = {}},
              {.along = .12, .across = .43, .side = -1, .sprite = {}}},
    .seats = {{.along = 3}, {.along = -15}},
    .paint = {bright, 0.8, 0.5},
    .maxSpd = 11,
    .maxRevSpd = 3,
    .acc = 0.2,
    .brakeacc = 0.4,
    .maxTurn = 3,
    .turnAcc = 0.05,
    .slideMMax = 1.2,
    .slideMSpd = 0.08,
    .crashWeightM = 0.4,
    .maxHumans = 2,
    .gasSound = snd::throttle_moto};

// ---- Boats, helicopters

// Its driver needs both hands, who sits behind may shoot.
const VehicleKind boat_jet{.name = "boat_jet",
                           .carName = "Jet",
                           .type = type_of<objBoat>,
                           .vehType = VehType::boat,
                           .body = spr::boat_jet,
                           .doors = {{.along = .12, .across = .43, .side = 1, .sprite = {}},
                                     {.along = .12, .across = .43, .side = -1, .sprite = {}}},
                           .seats = {{.along = 8}, {.along = -20}},
                           .paint = {bright, 0.5, 0.5},
                           .brokenCol = 0x808080,
                           .maxSpd = 9,
                           .maxRevSpd = 2,
                           .acc = 0.3,
                           .brakeacc = 0.2,
                           .maxTurn = 2.5,
                           .turnAcc = 0.2,
                           .engineAlong = -0.4,
                           .maxHumans = 2,
                           .engineSound = snd::engine_boat,
                           .gasSound = snd::throttle_boat,
                           .hull = {.bow = 0.4, .splash = 0.8, .rush = 0.05}};
// Its doors lie a little behind the middle, at -0.1, where those of boat_jet lie before it. The
// empty sprite replaces the default picture of the door.
const VehicleKind boat_shoss{.name = "boat_shoss",
                             .carName = "Shoss",
                             .type = type_of<objBoat>,
                             .vehType = VehType::boat,
                             .body = spr::boat_shoss,
                             .doors = {{.along = -.1, .across = .3, .side = 1, .sprite = {}},
                                       {.along = -.1, .across = .3, .side = -1, .sprite = {}}},
                             .paint = {bright, 0.5, 0.5},
                             .brokenCol = 0x808080,
                             .maxRevSpd = 2,
                             .acc = 0.15,
                             .brakeacc = 0.2,
                             .maxTurn = 2.5,
                             .turnAcc = 0.05,
                             .engineAlong = -0.4,
                             .engineSound = snd::engine_boat,
                             .gasSound = snd::throttle_boat,
                             .hull = {.bow = 0.5, .splash = 1, .rush = 0.2, .ring = 1}};

// The inner braces of rotors stand for one rotor with nothing but default values. Its turret fires
// through tank_shoot, which car_panzer and heli_caryer use too, so a change there is felt by all
// three.
const VehicleKind heli_normo{.name = "heli_normo",
                             .carName = "Normo",
                             .type = type_of<objHeli>,
                             .vehType = VehType::heli,
                             .body = spr::heli_normo,
                             .doors = two_doors(0.12, 0.43),
                             .paint = {bright, 0.5, 0.5},
                             .brokenCol = 0x808080,  // its trim lies in one layer with the glass
                             .maxSpd = 12,
                             .acc = 0.2,
                             .maxTurn = 2.5,
                             .turnAcc = 0.07,
                             .engineSound = snd::rotor_normo,
                             .typeJumpOver = false,
                             .turret = {.reach = 32, .turnRate = 0.2, .shoot = tank_shoot},
                             .rotors = {{}}};
// Two rotors, one before and one behind the middle. Their along can't be a share of the body, as
// it is for doors: 54 and -52 are distances.
const VehicleKind heli_caryer{.name = "heli_caryer",
                              .carName = "Caryer",
                              .type = type_of<objHeli>,
                              .vehType = VehType::heli,
                              .body = spr::heli_caryer,
                              .doors = four_doors(),
                              .paint = {bright, 0.5, 0.5},
                              .maxSpd = 8,
                              .acc = 0.07,
                              .maxTurn = 1.8,
                              .turnAcc = 0.05,
                              .weightM = 1.5,
                              .crashWeightM = 1.5,
                              .engineSound = snd::rotor_caryer,
                              .typeJumpOver = false,
                              .turret = {.reach = 32, .turnRate = 0.2, .shoot = tank_shoot},
                              .rotors = {{.along = 54, .ind = 0}, {.along = -52}}};

// Draws a kind as a picture without creating a vehicle. The smaller of the two ratios is used for
// both directions, so the body keeps its shape and fits the room: 100 by 50 px in a room of 50 by
// 50 gives 0.5. A small body is enlarged in the same way.
void draw_kind(const VehicleKind& kind, Vec2 middle, Vec2 room, double alpha) {
    const double size = std::min(room.x / sprite_get_width(kind.body), room.y / sprite_get_height(kind.body));
    const Color paint = kind.paint.colours.size() == 1 ? kind.paint.colours[0] : c_white;
    // The lower layer goes first, in the colour of the windows, and the body covers it. A kind
    // without a bottom sprite takes this layer from its body's sprite, so bottomInd then means an
    // image of that one.
    draw_sprite_ext(kind.bottom ? kind.bottom : kind.body, kind.bottomInd, middle.x, middle.y, size, size, 0,
                    kind.windowCol, alpha);
    draw_sprite_ext(kind.body, kind.chassiInd, middle.x, middle.y, size, size, 0, paint, alpha);
}

// ---- Lists

static std::vector<const VehicleKind*>& all_kinds() {
    // Made at the first call. A kind that enters itself at start-up thus finds the list ready,
    // whatever the order in which the files' constants are built.
    static std::vector<const VehicleKind*> all;
    return all;
}
// Keeps the address and reads no field, so it may run while the kind is still being built. Nothing
// here takes a kind out again.
VehicleKind::Listed::Listed(const VehicleKind* kind) { all_kinds().push_back(kind); }

// Gathered once, at the first call, and kept. A kind that enters the list later would be missing,
// so this shouldn't be called while the constants are still being built.
const std::vector<const VehicleKind*>& car_kinds() {
    static const std::vector<const VehicleKind*> cars = [] {
        std::vector<const VehicleKind*> found;
        std::ranges::copy_if(all_kinds(), std::back_inserter(found), &VehicleKind::is_car);
        return found;
    }();
    return cars;
}

// Names should be unique: of two equal ones, the kind that was listed first is found. An unknown
// name gives nullptr, which the caller has to expect.
const VehicleKind* vehicle_kind(std::string_view name) {
    const auto found = std::ranges::find(all_kinds(), name, &VehicleKind::name);
    return found == all_kinds().end() ? nullptr : *found;
}

// Gives nullptr for a body that is no vehicle, so it can also serve as the test for one.
const VehicleKind* vehicle_kind(const GameObject& body) {
    const objVehiclePar* vehicle = as<objVehiclePar>(&body);
    return vehicle ? vehicle->kind : nullptr;
}

TypeId plain_car() { return type_of<objCarPlain>(); }

// Falls evenly with speed and would reach 0 only at maxSpd + 4, so some steering is left at full
// speed. With maxSpd 11 and turnAcc 0.05 it is 7.5 at a standstill and 2 at 11. follow_way divides
// by it, so the speed passed in has to stay below that limit.
double VehicleKind::turn_rate(double spd) const { return (1 - spd / (maxSpd + 4)) * 150 * turnAcc; }

// The type must be one derived from objVehiclePar, because the cast isn't checked.
static objVehiclePar& put(TypeId type, const VehicleKind& kind, Vec2 at, double angle) {
    auto& vehicle = static_cast<objVehiclePar&>(instance_create(type, at.x, at.y));
    vehicle.dress(kind);
    // All three angles start out equal, so that the vehicle doesn't begin its life askew or
    // sliding to one side.
    vehicle.dir = vehicle.image_angle = vehicle.chassiDir = wrap_angle(angle);
    return vehicle;
}

// Leaves the vehicle empty. A car gets the plain type even if its kind names one of its own;
// anything else keeps the type of its kind. The looks and numbers come from the kind in both
// cases.
objVehiclePar& put_vehicle(const VehicleKind& kind, Vec2 at, double angle) {
    return put(kind.is_car() ? plain_car() : kind.type(), kind, at, angle);
}

// Always uses the kind's own type, unlike put_vehicle. The people are chosen in this order: the
// kind's crew, then who, then suburban civilians. So who has no effect on a kind that has a crew,
// and may be null.
objVehiclePar& put_manned_vehicle(const VehicleKind& kind, Vec2 at, double angle, const HumanKind* who) {
    objVehiclePar& vehicle = put(kind.type(), kind, at, angle);
    // irandom includes its upper limit, so this gives from one person up to maxHumans: one or two
    // for a lorry.
    int people = irandom(kind.maxHumans - 1) + 1;
    if (kind.crew) {
        who = kind.crew;
        // A number that is listed twice comes up twice as often: {2, 2, 1} sends two people in two
        // cases out of three. A kind with a crew therefore needs at least one entry here.
        people = choose_from(kind.crewSize);
    }
    if (!who) who = &human_civi_suburb;
    for (int i = 0; i < people; ++i) put_aboard(vehicle, new_human(*who));
    // Told by the people aboard, not by the kind's policeCar or team. By now who can't be null,
    // thanks to the fallback above.
    vehicle.police = who->police;
    vehicle.ai = vehicle.active = true;
    return vehicle;
}

// Includes every listed kind, in the order of the list, with a word after the name for motorbikes,
// boats and helicopters. Armoured cars and tanks get none, the same as ordinary cars.
std::vector<VehicleToPlace> all_vehicles() {
    std::vector<VehicleToPlace> all;
    for (const VehicleKind* kind : all_kinds()) {
        const char* sort = kind->vehType == VehType::moto   ? " (MC)"
                           : kind->vehType == VehType::boat ? " (Boat)"
                           : kind->vehType == VehType::heli ? " (Heli)"
                                                            : "";
        // The function keeps the pointer to the kind and may be called long after this list is
        // gone. It unlocks the doors after putting the vehicle down, so that even kinds with
        // doorsLocked, such as the panzer, can be entered.
        all.push_back({std::string(kind->carName) + sort, kind,
                       [kind](Vec2 at) { put_vehicle(*kind, at, 0).doorsLocked = false; }});
    }
    return all;
}
