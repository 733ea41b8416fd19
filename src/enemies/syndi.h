// Soldiers of the syndicate.
#pragma once

void place_syndi_guard(double x, double y, double dir);  // stays there and faces `dir`
