// The map that every new world follows.
#pragma once

void gen_map_forest();
