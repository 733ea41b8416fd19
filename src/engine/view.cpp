#include "engine/view.h"

#include <algorithm>

namespace {
struct {
    double x = 0, y = 0, width = gui_width, height = gui_height;
} view;
WindowArea area;
}  // namespace

void camera_set_view_size(double width, double height) {
    view.width = width;
    view.height = height;
}
void camera_set_view_pos(double x, double y) {
    view.x = x;
    view.y = y;
}
void camera_reset() { view = {}; }
double camera_get_view_width() { return view.width; }
double camera_get_view_height() { return view.height; }
double camera_get_view_x() { return view.x; }
double camera_get_view_y() { return view.y; }

void window_area_update(int window_width, int window_height, bool fullscreen) {
    area = {0, 0, std::max(window_width, 1), std::max(window_height, 1)};
    if (!fullscreen) return;
    const int width = std::min(area.width, area.height * 16 / 9);
    const int height = std::min(area.height, area.width * 9 / 16);
    area = {(area.width - width) / 2, (area.height - height) / 2, width, height};
}
const WindowArea& window_area() { return area; }

double picture_density() { return std::clamp(double(area.width) / gui_width, 0.2, 1.0); }

double gui_x_at(double window_x) { return (window_x - area.x) * gui_width / area.width; }
double gui_y_at(double window_y) { return (window_y - area.y) * gui_height / area.height; }
double world_x_at(double window_x) { return view.x + gui_x_at(window_x) * view.width / gui_width; }
double world_y_at(double window_y) { return view.y + gui_y_at(window_y) * view.height / gui_height; }
