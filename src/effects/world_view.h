// What part of the world the players see in this step, in pixels, cells and decal cells.
#pragma once

#include "engine/maths.h"
#include "engine/view.h"

struct CellRange {
    int column = 0, row = 0, columns = 0, rows = 0;
};

struct WorldView {
    double c_vx = 0, c_vy = 0, c_cw = 1920, c_ch = 1080;  // left, top, width, height
    CellRange floor, decals;                              // what is to be drawn
    int camw = 0, camh = 0;                               // the camera's cell
    int shiftw = 0, shifth = 0;                           // where it moved since the last step: -1, 0, 1

    void read();                      // the camera's view, first thing in a step
    void count_visible();             // the ranges of what is to be drawn
    void follow(double x, double y);  // the camera is here now

    Rect rect() const { return {c_vx, c_vy, c_vx + c_cw, c_vy + c_ch}; }
    double scale() const { return c_cw / gui_width; }  // pixels of the world for one of the screen
    Vec2 on_screen(Vec2 place) const { return (place - Vec2{c_vx, c_vy}) * (1 / scale()); }
    Vec2 below(Vec2 on_screen) const { return Vec2{c_vx, c_vy} + on_screen * scale(); }
    bool shows(Vec2 body) const { return rect().grown(-24).contains(body); }     // with its gun
    bool is_far_from(Vec2 at) const { return !rect().grown(512).contains(at); }  // there nobody misses it
};

WorldView& world_view();
