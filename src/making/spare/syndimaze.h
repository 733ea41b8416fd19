// The corridors of a syndicate maze, furnished while they are carved.
#pragma once

#include "making/biomes/cell_frame.h"

enum class MazePart { corridor, entrance, exit };

void bio_syndimaze_cell(const CellFrame& at, int dir, MazePart part);  // `dir` leads on
