// One frame: an update with all its phases, then a drawing. docs/frame.md follows one.
//
//     room_goto(first);
//     while (!game_ended()) {
//         input_begin_step();
//         if (!frame_update()) continue;
//         graphics_begin_world(), frame_draw(DrawPhase::world) ...
//     }
#pragma once

// Motion, alarms, keys, steps and collisions of the running room. False when the room changed or the game
// ended: the frame is over, nothing is drawn.
bool frame_update();

// Any number of updates may pass between two drawings. False as above: leave out the phases that remain.
enum class DrawPhase {
    bodies,  // people, vehicles and ships repaint their own pictures
    world,   // Draw Begin, then Draw
    post,    // Post Draw: the finished picture goes to the window
    gui
};
bool frame_draw(DrawPhase phase);
