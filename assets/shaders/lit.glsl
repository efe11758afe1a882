// Things in the 3D world. Sunlight is worked out at the corners, which is exact on flat faces.
uniform vec4 _Color;
uniform vec4 _MainTex_ST;
uniform sampler2D _MainTex;
uniform vec4 _ShadowColor;
uniform vec4 _HighLightColor;
uniform mediump sampler2DShadow shadowMap;
uniform int lights[8];

#ifdef VERTEX
out vec3 place;
out vec3 shadowPlace;
out vec2 texturePlace;
out vec4 surface;
out vec3 shade;
out vec3 sunlight;

void main() {
    vec4 world = model * vec4(position, 1);
    vec3 facing = normalize(normals * normal);
    float towardsSun = dot(facing, sunDirection.xyz);

    place = world.xyz;
    shadowPlace = (toShadow * world).xyz;
    texturePlace = uv * _MainTex_ST.xy + _MainTex_ST.zw;
    surface = premultiplied(color * _Color);
    // Soft light from the sky, and some back from the ground and the far side.
    shade = _ShadowColor.rgb * (0.86 + 0.14 * facing.y - 0.08 * towardsSun);
    sunlight = (_HighLightColor.rgb * sunColor.rgb - shade) * clamp(towardsSun * 1.25, 0.0, 1.0);
    gl_Position = fromWorld * world;
}
#else
in vec3 place;
in vec3 shadowPlace;
in vec2 texturePlace;
in vec4 surface;
in vec3 shade;
in vec3 sunlight;

vec3 lampLight() {
    vec3 sum = vec3(0);
    for (int i = 0; i < 8 && lights[i] >= 0; ++i) {
        Lamp lamp = lamps[lights[i]];
        vec3 facing = normalize(cross(dFdy(place), dFdx(place)));
        vec3 way = lamp.place.xyz - place;
        float far = dot(way, way) / (lamp.place.w * lamp.place.w);
        vec3 direction = normalize(way);
        float cone = clamp((dot(-direction, lamp.axis.xyz) - lamp.axis.w) * lamp.color.w, 0.0, 1.0);
        float fading = max(1.0 - far, 0.0);
        sum += lamp.color.rgb * (cone * fading * fading * max(dot(facing, direction), 0.0));
    }
    return sum;
}

void main() {
    float sun = 1.0;
    if (sunDirection.w > 0.0) sun = texture(shadowMap, vec3(shadowPlace.xy, clamp(shadowPlace.z, 0.0, 1.0)));
    vec4 color = texture(_MainTex, texturePlace) * surface;
    color.rgb *= shade + sunlight * sun + lampLight();
    color.rgb = mix(color.rgb, horizon.rgb * color.a, hazeAt(place));
    result = color;
}
#endif
