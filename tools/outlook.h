// How far friends at one screen see around them, in shares of the time that they play.
#pragma once

#include <algorithm>
#include <cstdio>

#include "effects/camera.h"
#include "effects/world_view.h"
#include "world/players.h"

// Samples the screen at each look() and sums up how it serves the players who are alive and
// followed. Each of them adds one to steps, so the other sums turn into shares of player steps,
// not of screen time. add() merges the sums of another Outlook, and tell() prints them.
struct Outlook {
    int steps = 0, waits = 0, sideways = 0, up_or_down = 0;  // of all who play
    double zoom = 0;

    void look() {
        constexpr double hardly = 160;
        const Rect view = world_view().rect();
        const double foot = view.top + camera_room().y * camera()->zoom;  // where panels begin
        for (const Player& player : players()) {
            const GameObject* body = get_alive(player.obj);
            if (!body || !player.is_followed()) continue;
            ++steps;
            zoom += camera()->zoom;
            waits += player.waits.shown.running();
            // The nearer edge decides: a body 100 px from the left and 900 px from the right
            // counts.
            sideways += std::min(body->x - view.left, view.right - body->x) < hardly;
            up_or_down += std::min(body->y - view.top, foot - body->y) < hardly;
        }
    }
    void add(const Outlook& other) {
        steps += other.steps;
        zoom += other.zoom;
        waits += other.waits;
        sideways += other.sideways;
        up_or_down += other.up_or_down;
    }
    // Gives 0 while nobody has been counted.
    double share(int of) const { return 100.0 * of / std::max(1, steps); }
    void tell() const {
        // Divided by the mean zoom: 2 steps with a zoom sum of 2.6 print 50%.
        constexpr double zoom_alone = 0.65;
        std::printf(
            "each waits at the edge for %.1f%% of the time, and sees less than 160 px to a side for "
            "%.1f%%, up or down for %.1f%%; people are %.0f%% as large as alone\n",
            share(waits), share(sideways), share(up_or_down), 100 * zoom_alone * steps / zoom);
    }
};
