// The sky behind everything: from the horizon's haze up to its own colour.
#ifdef VERTEX
out vec3 direction;

void main() {
    vec4 far = model * vec4(position.xy, 1, 1); // the model leads from the picture back to the world
    direction = far.xyz / far.w;
    gl_Position = vec4(position.xy, 1, 1);
}
#else
in vec3 direction;

void main() {
    float height = normalize(direction).y;
    result = vec4(mix(horizon.rgb, sky.rgb, smoothstep(-0.02, 0.45, height)), 1);
}
#endif
