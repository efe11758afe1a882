// Drawn over a whole picture.
// BLUR: the average along a line. SMOOTH: the average along each edge. DEPTH: covers only what is out of focus. VIGNETTE: darkens the corners.
uniform sampler2D _MainTex;

#ifdef VERTEX
out vec2 place;

void main() {
    place = position.xy * 0.5 + 0.5;
    gl_Position = vec4(position.xy, 0, 1);
}
#else
in vec2 place;

#if defined BLUR
uniform vec4 pace;

void main() {
    result = texture(_MainTex, place) * 0.2;
    for (float i = 1.0; i < 4.5; i += 1.0)
        result += (texture(_MainTex, place + pace.xy * i) + texture(_MainTex, place - pace.xy * i)) * (0.18 - i * 0.032);
}
#elif defined SMOOTH
vec4 pixel(vec2 offset) { return texelFetch(_MainTex, ivec2(gl_FragCoord.xy + offset), 0); }

float brightness(vec4 color) { return color.g + color.a; }

// Single pixels, as each averaged one costs software drawing four.
void main() {
    result = pixel(vec2(0));
    // Pixels are drawn in squares of four: one neighbour on each axis is known, the other lies outwards.
    float own = brightness(result);
    vec2 outwards = mod(floor(gl_FragCoord.xy), 2.0) * 2.0 - 1.0;
    vec2 beyond = vec2(brightness(pixel(vec2(outwards.x, 0))), brightness(pixel(vec2(0, outwards.y))));
    vec2 slope = vec2(dFdx(own), dFdy(own)) + outwards * (beyond - own);
    float steepest = max(abs(slope.x), abs(slope.y));
    if (steepest < 0.06) return;
    vec2 along = vec2(slope.y, -slope.x) / steepest;
    result = result * 0.5 + (pixel(along) + pixel(-along)) * 0.25;
}
#elif defined DEPTH
uniform highp sampler2D depth; // by default a picture is read with 8 bits, which tell no distance
uniform vec4 focus; // two numbers of the projection, the distance, the strength

void main() {
    float distance = focus.x / (texture(depth, place).r * 2.0 - 1.0 + focus.y);
    float blur = clamp((abs(distance - focus.z) / focus.z - 0.15) * focus.w * 2.0, 0.0, 1.0);
    result = vec4(texture(_MainTex, place).rgb, 1) * blur;
}
#elif defined VIGNETTE
uniform float intensity;

void main() {
    vec2 fromCenter = place * 2.0 - 1.0;
    // A dusky blue that never hides the picture.
    result = vec4(0.02, 0.04, 0.16, 1) * (0.7 * intensity * smoothstep(0.3, 2.2, dot(fromCenter, fromCenter)));
}
#else
void main() { result = texture(_MainTex, place); }
#endif
#endif
