// What the weather brings into the view, with its sounds: drops, streaks, and glints on the water.
#pragma once

void water_step();
void rain_step();
void wind_step();
