// Races over the roads.
#pragma once

void q_load_races(int i, int j);  // tries to lay a route from this road cell
