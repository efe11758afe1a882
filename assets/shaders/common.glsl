// Stands before every program. Colours are handed on multiplied by their alpha, and places are relative to the
// camera's.
layout(std140) uniform View {
    mat4 fromWorld;
    mat4 toShadow;
    vec4 lastTexel; // that is in use in the shadow map: its middle
    vec4 cameraRight, cameraUp;
    vec4 sunDirection; // towards it; 1 when it casts shadows
    vec4 sunColor;
    vec4 sky, horizon;
    vec4 haze; // where it starts, 1 / its depth
    vec4 time;
};

vec4 premultiplied(vec4 straight) { return vec4(straight.rgb * straight.a, straight.a); }

#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 uv1;
layout(location = 4) in vec2 uv2;
layout(location = 5) in vec4 color;
uniform mat4 model;
uniform mat3 normals;
invariant gl_Position; // several programs may draw one surface
#else
out vec4 result;

// How much of the view the haze hides at a place.
float hazeAt(vec3 place) {
    float depth = clamp((length(place) - haze.x) * haze.y, 0.0, 1.0);
    return depth * (2.0 - depth) * horizon.a;
}
#endif
