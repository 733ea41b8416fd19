// What every shader finds ready. Its own file then defines vec4 shade(): the colour of one pixel, not multiplied
// by alpha.
uniform sampler2DArray picture;
uniform vec2 picture_size;  // of the world, in pixels
uniform bool multiplied;  // the picture was painted at run time: its colours are multiplied by its alpha

in vec2 uv;
in vec4 tint;
flat in vec4 flash;   // added to the colour; the fourth value is 1 for art whose highlights shine
flat in vec4 effect;  // four bytes, 0 to 255: each shader reads them its own way
flat in float layer;

out vec4 result;
float hides = 1.0;  // less for what shines: how much of its alpha covers what lies below

vec4 plain(vec4 t) { return vec4(multiplied ? t.rgb / max(t.a, 0.002) : t.rgb, t.a); }
vec4 texel(vec2 at) { return plain(texture(picture, vec3(at, layer))); }

// The same inside an if or a loop, where the card can't tell by itself how much smaller the picture is drawn: ask
// for that before.
float smaller() {
    vec2 size = vec2(textureSize(picture, 0).xy), across = dFdx(uv) * size, down = dFdy(uv) * size;
    return 0.5 * log2(max(dot(across, across), dot(down, down)));
}
vec4 texel(vec2 at, float by) { return plain(textureLod(picture, vec3(at, layer), by)); }

// Tinted, with highlights that keep some of their white, then flashed.
vec4 painted(vec4 t) {
    float brightest = max(max(tint.r, tint.g), tint.b);
    float shine = flash.a * 0.5 * smoothstep(0.9, 1.0, max(max(t.r, t.g), t.b));
    return vec4(t.rgb * tint.rgb + shine * (brightest - tint.rgb) + flash.rgb, t.a * tint.a);
}

// The lamps of the world: see shader_set_lamps.
uniform sampler2DArray lamps;
uniform float lamplight;
vec4 lamps_here() {
    return lamplight > 0.0 ? textureLod(lamps, vec3(gl_FragCoord.xy / picture_size, 0), 0.0) : vec4(0, 0, 0, 1);
}

// What the picture of the world loses of its light here: see gpu_set_shade. `shining` is what no night dims: edges in
// the moon.
uniform sampler2DArray standing;  // what the three layers hold: red, green and blue
uniform vec4 light_lost;          // to the night, and to the shadows of the layers
uniform sampler2DArray shadows;   // that the layers cast, each in its channel
uniform vec3 dark;                // what is left of each colour where there is no light
float shining = 0.0;
vec3 light_left() {
    vec2 here = gl_FragCoord.xy / picture_size;
    float night = 0.0, sun = 1.0;
    if (light_lost.x > 0.0) night = light_lost.x * (1.0 - shining) * textureLod(lamps, vec3(here, 0), 0.0).a;
    if (light_lost.w > 0.0) {
        vec3 lit = 1.0 - light_lost.yzw * textureLod(shadows, vec3(here, 0), 0.0).rgb;
        sun = lit.r * lit.g * lit.b;
    }
    return mix(vec3(1), dark, night) * mix(dark, vec3(1), sun);
}

// Rain: how wet all is, its clock, and how hard it falls; the picture's place in the world, and how much of that a pixel shows.
uniform vec3 rain;
uniform vec3 place;
vec2 in_world() { return place.xy + gl_FragCoord.xy * place.z; }
vec3 chance(vec2 cell) {  // three numbers that always belong to it
    vec3 n = fract(cell.xyx * vec3(0.1031, 0.1030, 0.0973));
    n += dot(n, n.yxz + 33.33);
    return fract((n.xxy + n.yzz) * n.zyx);
}
// Drops that have just fallen: a spark, then a ring that widens up to so many pixels. One at a time in each square.
float splashes(float square, float steps, float widest) {
    if (rain.z == 0.0) return 0.0;
    vec2 at = in_world() / square, cell = floor(at);
    vec3 drop = chance(cell);
    float age = rain.y / steps + drop.x;
    drop = fract(drop * (37.0 + 7.0 * mod(floor(age), 64.0)));  // another one each time
    age = fract(age);
    float away = distance(at - cell, 0.3 + 0.4 * drop.xy) * square;
    return rain.z * step(0.4, drop.z) * (1.0 - age) * smoothstep(1.5, 0.3, abs(away - widest * age));
}

// blackwhite: 1 leaves the colours, 0 makes them grey. Where lamps shine there is no night.
vec3 graded(vec3 c, float blackwhite, vec3 multiplied, vec3 added, float night) {
    vec3 grey = vec3(dot(c, vec3(0.299, 0.587, 0.114)));
    return mix(grey, c, mix(1.0, blackwhite, night)) * multiplied + added * night;
}

// What shNormalLight gathered, on ground that leans so: brighter where it leans toward the lamps. `bright` is how
// light its own paint is, so that slabs and joints show under a lamp on any tint.
uniform sampler2DArray ground_light, light_way;
vec3 lit_ground(vec2 slope, float bright) {
    vec3 here = vec3(gl_FragCoord.xy / picture_size, 0);
    vec3 light = textureLod(ground_light, here, 0.0).rgb, way = textureLod(light_way, here, 0.0).rgb;
    float leans = dot(slope, way.xy * 2.0 - way.z) / max(dot(light, vec3(1.0 / 3.0)), 0.004);
    return light * max(4.0 + 5.0 * leans, 0.0) * (0.15 + bright);
}

// Bumps of the ground: which way it leans here. A picture that is drawn mirrored or turned has its slopes mirrored
// and turned with it.
vec2 turned_slope(vec2 stored) {
    vec2 slope = stored * 2.0 - 0.996;
    vec2 across = vec2(dFdx(uv.x), dFdy(uv.x)), down = vec2(dFdx(uv.y), dFdy(uv.y));
    return across * inversesqrt(max(dot(across, across), 1e-20)) * slope.x +
           down * inversesqrt(max(dot(down, down), 1e-20)) * slope.y;
}

// Moved by scrolling noise, up to so many pixels of the world. Art has two texels for each of them.
vec2 swayed(sampler2DArray noise, vec2 at, float phase, float pixels) {
    vec2 size = vec2(textureSize(picture, 0).xy);
    vec2 spot = at * size / 1024.0;
    vec2 wind = vec2(texture(noise, vec3(spot + phase, 0)).r, texture(noise, vec3(spot.yx - phase, 0)).r);
    return at + (wind - 0.5) * 4.0 * pixels / size;
}
