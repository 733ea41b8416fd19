#include "effects/hud_note.h"

#include <algorithm>

#include "effects/camera.h"
#include "effects/look.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "world/game_speed.h"

void objHudNote::step() {
    const double gs = game_speed().gs;
    pulse = look().sinn[18] * 0.2;
    if (gt(start, 0)) {
        start -= gs * startClock;
        if (lt(image_alpha, 1)) image_alpha += 0.1 * gs;
    } else if (gt(image_alpha, 0)) {
        image_alpha -= disSpd * gs;
    } else {
        return instance_destroy(*this);
    }

    // Who only sleeps is still there. Of who is gone it keeps the last place.
    if (const Instance* marked = get_alive(target)) {
        xstart = marked->x;
        ystart = marked->y;
    } else if (!target.empty()) {
        target = nullptr;
        start = 0;
    }
    const objCamera& eye = *camera();
    const Vec2 away = (position() - eye.position()) * (0.09 / eye.zoom);  // it hangs above the world
    const Rect inner = world_view().rect().grown(-64);
    x = clamp(xstart + away.x, inner.left, inner.right);
    constexpr double above = 64;  // players have to see whom it marks
    y = clamp(ystart + std::min(0.0, away.y) - above, inner.top, inner.bottom);
}

void objLine::create() {
    x1 = x2 = x;
    y1 = y2 = y;
    image_blend = c_lime;
    depth = -999999;
    set_alarm(0, 1);
}

void objLine::on_alarm(int) {
    x = x1;
    y = y1;
}

void objLine::draw() {
    draw_set_colour(image_blend);
    draw_line_width(x1, y1, x2, y2, 32);
}
