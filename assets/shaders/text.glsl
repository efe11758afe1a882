// Letters from their distance fields: sharp at every size, with an outline that may also reach downwards.
uniform vec4 _Color;
uniform sampler2D _MainTex;

#ifdef VERTEX
out vec2 place;
out vec4 tint;
flat out vec3 edgeColor;
flat out vec3 channel;
flat out vec3 edge; // the outline's width and reach downwards, in the sheet; texels from no distance to all

void main() {
    vec2 texel = 1.0 / vec2(textureSize(_MainTex, 0));
    place = uv * texel;
    tint = color * _Color;
    edgeColor = normal;
    channel = vec3(equal(vec3(uv2.x), vec3(0.0, 1.0, 2.0)));
    edge = vec3(uv1.x, uv1.y * texel.y, uv2.y);
    gl_Position = fromWorld * (model * vec4(position, 1));
}
#else
in vec2 place;
in vec4 tint;
flat in vec3 edgeColor;
flat in vec3 channel;
flat in vec3 edge;

// 0.5 on the edge, more inside.
float distanceAt(vec2 at) { return dot(texture(_MainTex, at).rgb, channel); }

void main() {
    vec2 texels = fwidth(place) * vec2(textureSize(_MainTex, 0));
    float pixels = edge.z / max(0.5 * (texels.x + texels.y), 0.001);
    float here = distanceAt(place);
    float inside = clamp((here - 0.5) * pixels + 0.5, 0.0, 1.0);
    float around = 0.0;
    if (edge.x + edge.y > 0.0) {
        float nearest = max(here, distanceAt(place + vec2(0.0, edge.y)));
        around = clamp((nearest - 0.5 + edge.x) * pixels + 0.5, 0.0, 1.0) * (1.0 - inside);
    }
    result = vec4(tint.rgb * inside + edgeColor * around, inside + around) * tint.a;
}
#endif
