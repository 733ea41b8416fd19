// Boats.
#pragma once

void moor_boat(double x, double y, double dir);  // of any kind, left by its owner
