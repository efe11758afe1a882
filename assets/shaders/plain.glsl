// Things in the 3D world that no light changes: glows, smoke, marks on the road, plain shapes.
// ROUND: a disc inside the texture's square, in place of a texture.
uniform vec4 _Color, _TintColor, _ColorDark, _LightConeColor;
uniform vec4 _MainTex_ST, _ScrollSpeed;
uniform float isTwoTone;  // the lower side of a disc is of the dark colour
uniform float isSolid;    // the colours of the mesh don't show
uniform float isCone;     // takes on the colour of light cones
uniform float softness;   // of a disc's edge
uniform float facesCamera; // uv1 holds the corner's way from its place
uniform float ignoresHaze;
uniform sampler2D _MainTex;

#ifdef VERTEX
out vec3 place;
out vec2 texturePlace;
out vec4 surface;
out vec3 darkSurface;

void main() {
    vec4 world = model * vec4(position, 1);
    world.xyz += facesCamera * (cameraRight.xyz * uv1.x + cameraUp.xyz * uv1.y);
    place = world.xyz;
    texturePlace = uv * _MainTex_ST.xy + _MainTex_ST.zw + _ScrollSpeed.xy * time.x;
    surface = premultiplied(mix(color, vec4(1), isSolid) * _Color * _TintColor * mix(vec4(1), _LightConeColor, isCone));
    darkSurface = _ColorDark.rgb * color.rgb * surface.a;
    // Its lower side comes nearer, so that the ground doesn't cut it.
    world.xyz *= 1.0 - facesCamera * max(-uv1.y, 0.0) / length(world.xyz);
    gl_Position = fromWorld * world;
}
#else
in vec3 place;
in vec2 texturePlace;
in vec4 surface;
in vec3 darkSurface;

void main() {
    vec4 color = surface;
#ifdef ROUND
    vec2 fromCenter = texturePlace * 2.0 - 1.0;
    float inside = clamp((1.0 - length(fromCenter)) / max(softness, 0.02), 0.0, 1.0);
    float lit = smoothstep(-0.2 - softness, 0.1 + 0.5 * softness, 0.75 - length(fromCenter - vec2(0.2, 0.5)));
    color.rgb = mix(color.rgb, darkSurface, isTwoTone * (1.0 - lit));
    color *= inside * inside * (3.0 - 2.0 * inside);
#else
    color *= texture(_MainTex, texturePlace);
#endif
    color.rgb = mix(color.rgb, horizon.rgb * color.a, hazeAt(place) * (1.0 - ignoresHaze));
    result = color;
}
#endif
