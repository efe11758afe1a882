// Pictures of the interface and in the 3D world.
// RECOLOR: greys, one colour in the picture's shape, or a colour laid over it.
uniform vec4 _Color;
uniform vec4 _MainTex_ST;
uniform sampler2D _MainTex;
uniform float isMask;

#ifdef VERTEX
out vec2 place;
out vec4 tint;

void main() {
    place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
    tint = premultiplied(color * _Color);
    gl_Position = fromWorld * (model * vec4(position, 1));
}
#else
in vec2 place;
in vec4 tint;

#ifdef RECOLOR
uniform float tone;      // how far only the tint gives colour
uniform float grey;      // how far colours turn grey
uniform float lightness; // how far they turn white after that
uniform float overlay;   // how far the tint covers the picture instead of colouring it
const vec3 Brightness = vec3(0.3, 0.59, 0.11);
#endif

void main() {
    vec4 picture = texture(_MainTex, place, -0.5); // the larger of two sizes is sharper
#ifdef RECOLOR
    picture.rgb = mix(picture.rgb, vec3(dot(picture.rgb, Brightness)), tone);
    result = mix(picture * tint, picture.a * tint, overlay); // most shapes have their colour from the tint
    result.rgb = mix(result.rgb, vec3(dot(result.rgb, Brightness)), grey);
    result.rgb = mix(result.rgb, vec3(result.a), lightness);
#else
    result = picture * tint;
#endif
    if (isMask > 0.5 && result.a < 0.5) discard;
}
#endif
