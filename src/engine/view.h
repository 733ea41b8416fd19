// Which part of the world shows, and where on the window it lands. Plain numbers, no graphics needed.
#pragma once

// The GUI is always this large, whatever the window, and so is the picture of the world for all who draw
// there.
inline constexpr int gui_width = 1920, gui_height = 1080;

// What is painted of the picture: no more pixels than the window shows. 1 is all of them.
double picture_density();

void camera_set_view_size(double width, double height);
void camera_set_view_pos(double x, double y);
void camera_reset();  // For tests: rooms without a camera: their origin in the upper left corner, a pixel for
                      // a pixel
double camera_get_view_width();
double camera_get_view_height();
double camera_get_view_x();
double camera_get_view_y();

// The rectangle of the window that picture, GUI and mouse share: all of it, in full screen the largest one of
// 16 : 9, in the middle.
struct WindowArea {
    int x = 0, y = 0, width = gui_width, height = gui_height;
};
void window_area_update(int window_width, int window_height, bool fullscreen);
const WindowArea& window_area();

// From a place in the window, in pixels, to the GUI and to the world as the view shows it now.
double gui_x_at(double window_x);
double gui_y_at(double window_y);
double world_x_at(double window_x);
double world_y_at(double window_y);
