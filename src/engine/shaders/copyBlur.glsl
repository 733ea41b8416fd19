// The glow spreads along one direction, and strong lights draw a faint streak there.
uniform vec2 way, streak;  // of the streak: length as a share of the picture, strength

vec3 pair(vec2 off) { return texel(uv + off).rgb + texel(uv - off).rgb; }

vec4 shade() {
    vec3 c = texel(uv).rgb * 0.1257 + pair(way * 1.464) * 0.2230 + pair(way * 3.416) * 0.1385 +
             pair(way * 5.368) * 0.0587 + pair(way * 7.325) * 0.0170;
    if (streak.y > 0.0)
        for (int i = 1; i <= 6; ++i)
            c += pair(vec2(streak.x * float(i * i) / 72.0, 0.0)) * (7.0 - float(i)) / 42.0 * streak.y;
    return vec4(c, 1.0);
}
