// The yard: a small world that is always the same, for scenes and tests that are about something else than
// how worlds are made. The rest of the game is the real one.
#pragma once

// In place of land and districts. The middle of its plan is the middle of the world.
void lay_out_yard();
