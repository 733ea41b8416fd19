// What the syndicate guards its ground with.
#pragma once

void place_syndi_tower(double x, double y);   // a tower with a gun on top
void place_syndi_turret(double x, double y);  // a gun on the ground
