// Stands before every program. Colours are handed on multiplied by their alpha.
layout(std140) uniform View {
    mat4 fromWorld;
    vec4 time;
};

#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 uv1;
layout(location = 4) in vec2 uv2;
layout(location = 5) in vec4 color;
uniform mat4 model;

vec4 premultiplied(vec4 straight) { return vec4(straight.rgb * straight.a, straight.a); }
#else
out vec4 result;
#endif
