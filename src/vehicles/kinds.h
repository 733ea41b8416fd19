// The kinds of vehicles by name.
#pragma once

struct VehicleKind;

extern const VehicleKind car_adel, car_ambu, car_eraser, car_lorry, car_lux, car_oso, car_taxi, car_trav,
    car_vann, car_vengine, car_vus, mc_moto;
