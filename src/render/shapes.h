// Shapes that the engine lacks, in draw colour and draw alpha.
#pragma once

#include "engine/draw.h"

// Only the outline, by lines of any width.
inline void draw_rectangle_w(double x1, double y1, double x2, double y2, double width) {
    draw_line_width(x1, y1, x2, y1, width);
    draw_line_width(x1, y1, x1, y2, width);
    draw_line_width(x1, y2, x2, y2, width);
    draw_line_width(x2, y1, x2, y2, width);
}
