// The one vertex stage of all shaders.
layout(location = 0) in vec4 corner;  // its place, then the one in the texture
layout(location = 1) in vec4 in_tint;
layout(location = 2) in vec4 in_flash;
layout(location = 3) in vec4 in_effect;
layout(location = 4) in float in_layer;

uniform vec3 to_screen_x, to_screen_y;

out vec2 uv;
out vec4 tint;
flat out vec4 flash;
flat out vec4 effect;
flat out float layer;

void main() {
    vec3 place = vec3(corner.xy, 1);
    gl_Position = vec4(dot(to_screen_x, place), dot(to_screen_y, place), 0, 1);
    uv = corner.zw;
    layer = in_layer;
    if (in_layer < 0.0) {  // a page of tiles, each of which is a layer
        vec2 at = uv * -in_layer, tile = floor(at);
        uv = at - tile;
        layer = tile.x - tile.y * in_layer;
    }
    tint = in_tint;
    flash = in_flash / 127.0;
    effect = in_effect;
}
