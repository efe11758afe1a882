// Pictures of the interface and in the 3D world.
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

void main() {
    result = texture(_MainTex, place) * tint;
    if (isMask > 0.5 && result.a < 0.5) discard;
}
#endif
