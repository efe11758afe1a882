// Things in the 3D world. Sunlight is worked out at the corners, which is exact on flat faces.
// LAMPS: some shine on it. LIGHTMAP: so do lamps that are painted into a picture from above.
// GHOST: only some of the pixels are drawn. DECAL: paints a projected picture on it.
uniform vec4 _Color, _Tint, _ColorDark, _base_color, _grip_color;
uniform vec4 _MainTex_ST;
uniform float _isFlipped;
uniform vec4 _ShadowColor, _HighLightColor;
uniform float isTwoTone; // the texture blends between two colours
uniform float shine;
uniform sampler2D _MainTex;
uniform mediump sampler2DShadow shadowMap;
#ifdef DECAL
uniform vec4 projectorX, projectorY, projectorZ; // from the surface into the projector's box, 0 to 1
uniform float isTinted;
#endif

#ifdef VERTEX
out vec3 place;
out vec3 shadowPlace;
out vec3 texturePlace;
out vec4 surface;
out vec3 darkSurface;
out vec3 shade;
out vec3 sunlight;
out float sheen;
#ifdef LIGHTMAP
uniform vec4 _LightMap_ST, _LightMapFade;
out vec4 onLightMap; // place, and how much of its light is left by height and by slope
#endif

void main() {
    vec4 world = model * vec4(position, 1);
    vec3 facing = normalize(normals * normal);
    float towardsSun = dot(facing, sunDirection.xyz);

    place = world.xyz;
    shadowPlace = (toShadow * world).xyz;
    vec4 tint = color * _Color * _Tint * _grip_color;
#ifdef DECAL
    texturePlace = vec3(dot(projectorX, world), dot(projectorY, world), dot(projectorZ, world));
    // Sides that face away stay clean.
    vec3 towards = vec3(projectorZ.xyz);
    if (dot(facing, towards) > 0.0) texturePlace.z = 2.0;
    if (isTinted == 0.0) tint.rgb = vec3(1);
#else
    texturePlace = vec3(mix(1.0 - uv.x, uv.x, _isFlipped), uv.y, 0);
    texturePlace.xy = texturePlace.xy * _MainTex_ST.xy + _MainTex_ST.zw;
#endif
    surface = premultiplied(tint);
    darkSurface = _ColorDark.rgb * _base_color.rgb * isTwoTone;

    // Soft light from the sky, and some back from the ground and the far side.
    shade = _ShadowColor.rgb * (0.86 + 0.14 * facing.y - 0.08 * towardsSun);
    sunlight = (_HighLightColor.rgb - shade) * sunColor.rgb * clamp(towardsSun * 1.25, 0.0, 1.0);
    vec3 sight = normalize(world.xyz);
    float grazing = 1.0 - abs(dot(sight, facing));
    sheen = _HighLightColor.g * shine * (grazing * grazing + 0.4 * clamp(reflect(sight, facing).y, 0.0, 1.0));
#ifdef LIGHTMAP
    onLightMap = vec4(world.xz * _LightMap_ST.xy + _LightMap_ST.zw, world.y * _LightMapFade.x + _LightMapFade.y, 0.85 + 0.15 * facing.y);
#endif
    gl_Position = fromWorld * world;
}
#else
in vec3 place;
in vec3 shadowPlace;
in vec3 texturePlace;
in vec4 surface;
in vec3 darkSurface;
in vec3 shade;
in vec3 sunlight;
in float sheen;
#ifdef LIGHTMAP
uniform sampler2D _LightMap;
in vec4 onLightMap;
#endif

// The left half of the map shows what is near, more finely; the right half the rest.
float sunAt(vec3 near) {
    vec3 far = near * toFarShadow.xyz + farShadowOffset.xyz;
    vec2 fromCenter = abs(near.xy - 0.5);
    bool isNear = max(fromCenter.x, fromCenter.y) < 0.497;
    vec2 map = isNear ? near.xy : clamp(far.xy, 0.0, 1.0) + vec2(1, 0);
    return texture(shadowMap, vec3(map * vec2(0.5, 1), clamp(isNear ? near.z : far.z, 0.0, 1.0)));
}

#ifdef LAMPS
uniform int lights[LampsOnDraw];

vec3 lampLight() {
    vec3 sum = vec3(0);
    vec3 facing = normalize(cross(dFdy(place), dFdx(place)));
    for (int i = 0; i < LampsOnDraw; ++i) {
        Lamp lamp = lamps[lights[i]];
        vec3 way = lamp.place.xyz - place;
        float distance2 = dot(way, way);
        vec3 direction = way * inversesqrt(distance2);
        float cone = clamp((dot(-direction, lamp.axis.xyz) - lamp.axis.w) * lamp.color.w, 0.0, 1.0);
        float reach = max(1.0 - distance2 * lamp.place.w, 0.0);
        sum += lamp.color.rgb * (cone * reach * reach * max(dot(facing, direction), 0.0));
    }
    return sum;
}
#endif

#ifdef GHOST
uniform float _Opacity;
uniform vec4 _DitherTexture_ST;
uniform sampler2D _DitherTexture;
#endif

void main() {
#ifdef GHOST
    if (texture(_DitherTexture, gl_FragCoord.xy / 800.0 * _DitherTexture_ST.xy).r >= _Opacity) discard;
#endif
    float sun = 1.0;
    if (sunDirection.w > 0.0) sun = sunAt(shadowPlace);
    vec4 picture = texture(_MainTex, texturePlace.xy);
#ifdef DECAL
    vec3 fromCenter = abs(texturePlace - 0.5);
    picture *= step(max(fromCenter.x, max(fromCenter.y, fromCenter.z)), 0.5);
#endif
    vec4 color = vec4(mix(darkSurface, surface.rgb, picture.rgb), surface.a * picture.a);
    vec3 light = shade + sunlight * sun;
#ifdef LAMPS
    light += lampLight();
#endif
#ifdef LIGHTMAP
    light += texture(_LightMap, clamp(onLightMap.xy, 0.0, 1.0)).rgb * (clamp(onLightMap.z, 0.0, 1.0) * onLightMap.w);
#endif
    color.rgb = mix(color.rgb * light, vec3(1), sheen);
    color.rgb = mix(color.rgb, horizon.rgb * color.a, hazeAt(place));
    result = color;
}
#endif
