// Lets the frames run: in a window at the pace of the room, or one by one for a played scene.
#pragma once

// Loads pictures' sizes and masks, and sounds. Call it before the first room.
void game_load(bool use_sound_card);

// Runs the game in its window until it ends or the player leaves.
void game_run();

// A single update, with the input that came since the last one. False if the game has ended.
bool game_step();
// A single drawing of what there is now. It changes nothing that steps can see. `saved_as`: also writes the
// finished picture to this file; false if that failed.
bool game_draw(const char* saved_as = nullptr);

long step_count();      // updates since the program began
double current_time();  // the same in milliseconds, for wobbling and turning looks only

// What the last update and the last drawing took, in milliseconds.
struct FrameTimes {
    double step = 0, draw = 0;
};
const FrameTimes& frame_times();
double fps_real();  // frames a second, as players see them lately; in a played scene those that it should be
void show_debug_overlay(bool on);

// How many updates are due before the next drawing.
class Pacer {
public:
    static constexpr int most_updates = 3;  // later than that: time slips, the game slows down

    // `now` in seconds; `pace`: pictures a second at which the display holds us back, 0 if it does not. When
    // it holds us back at the room's own speed, each picture gets exactly one update, and nothing stutters.
    int updates_due(double now, double room_speed, double pace);
    double wait(double now, double room_speed) const;  // seconds until the next one

private:
    double last = -1;
};
