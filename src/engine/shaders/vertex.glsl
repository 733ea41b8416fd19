// The one vertex stage of all shaders.
layout(location = 0) in vec2 in_place;
layout(location = 1) in vec2 in_uv;
layout(location = 2) in vec4 in_tint;
layout(location = 3) in vec4 in_flash;
layout(location = 4) in vec4 in_effect;
layout(location = 5) in float in_layer;

uniform vec3 to_screen_x, to_screen_y;

out vec2 uv;
out vec4 tint;
flat out vec4 flash;
flat out vec4 effect;
flat out float layer;

void main() {
    gl_Position = vec4(dot(to_screen_x, vec3(in_place, 1)), dot(to_screen_y, vec3(in_place, 1)), 0, 1);
    uv = in_uv;
    layer = in_layer;
    if (in_layer < 0.0) {  // a page of tiles, each of which is a layer
        vec2 at = in_uv * -in_layer, tile = floor(at);
        uv = at - tile;
        layer = tile.x - tile.y * in_layer;
    }
    tint = in_tint;
    flash = in_flash / 127.0;
    effect = in_effect;
}
