// The kinds of vehicles by name.
#pragma once

#include <string_view>
#include <vector>

#include "engine/maths.h"

struct VehicleKind;

// For the developers' list: cars, motorbikes, boats and helicopters, in this order.
struct VehicleToPlace {
    std::string_view name;
    void (*place)(Vec2 at);
};
std::vector<VehicleToPlace> all_vehicles();

extern const VehicleKind car_adel, car_ambu, car_eraser, car_lorry, car_lux, car_oso, car_taxi, car_trav,
    car_vann, car_vengine, car_vus, mc_moto;
