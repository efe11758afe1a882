// Things in the 3D world. Sunlight is worked out at the corners, which is exact on flat faces.
// PICTURE: its colours come from one, too.
// LAMPS: some shine on it. LIGHTMAP: so do lamps that are painted into a picture from above.
// GLOSS: a car's skin, round and lit pixel by pixel; GLASS: its windows.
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
#ifdef GLOSS
centroid out vec3 outwards;
flat out float finish;
#else
out vec3 shade;
out vec3 sunlight;
out float sheen;
#endif
#ifdef GLASS
out vec3 inCabin, intoCabin; // from between the head rests
#endif
#ifdef LIGHTMAP
uniform vec4 _LightMap_ST, _LightMapFade;
out vec4 onLightMap; // place, and how much of its light is left by height and by slope
#endif

void main() {
    vec4 world = model * vec4(position, 1);
    vec3 facing = normalize(normals * normal);

    place = world.xyz;
    shadowPlace = (toShadow * world).xyz;
    vec4 tint = color * _Color * _Tint * _grip_color;
#ifdef DECAL
    texturePlace = vec3(dot(projectorX, world), dot(projectorY, world), dot(projectorZ, world));
    if (isTinted == 0.0) tint.rgb = vec3(1);
#else
    texturePlace = vec3(mix(1.0 - uv.x, uv.x, _isFlipped), uv.y, 0);
    texturePlace.xy = texturePlace.xy * _MainTex_ST.xy + _MainTex_ST.zw;
#endif
    surface = premultiplied(tint);
    darkSurface = _ColorDark.rgb * _base_color.rgb * isTwoTone;

#ifdef GLOSS
    outwards = facing;
    finish = uv1.x;
#else
    // Soft light from the sky, and some back from the ground and the far side.
    float towardsSun = dot(facing, sunDirection.xyz);
    shade = _ShadowColor.rgb * (0.86 + 0.14 * facing.y - 0.08 * towardsSun);
    sunlight = (_HighLightColor.rgb - shade) * sunColor.rgb * clamp(towardsSun * 1.25, 0.0, 1.0);
    vec3 sight = normalize(world.xyz);
    float grazing = 1.0 - abs(dot(sight, facing));
    sheen = _HighLightColor.g * shine * (grazing * grazing + 0.4 * clamp(reflect(sight, facing).y, 0.0, 1.0));
#endif
#ifdef GLASS
    inCabin = uv2 == vec2(0) ? vec3(0, 0, 1e4) : vec3(position.x, uv2.yx);
    intoCabin = world.xyz * mat3(model);
#endif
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
#ifndef GLOSS
in vec3 shade;
in vec3 sunlight;
in float sheen;
#endif
#ifdef LIGHTMAP
uniform sampler2D _LightMap;
in vec4 onLightMap;
#endif

// The outermost texels are lit, and so is all beyond them.
float sunAt(vec3 inMap) {
    return texture(shadowMap, vec3(min(inMap.xy, lastTexel.xy), inMap.z));
}

#ifdef LAMPS
// For each: place and 1 / range squared; colour and sharpness of its cone's edge; axis and where the cone ends.
uniform vec4 lamps[12];

vec3 lampLight() {
    vec3 sum = vec3(0);
    vec3 facing = normalize(cross(dFdy(place), dFdx(place)));
    for (int i = 0; i < lamps.length(); i += 3) {
        vec4 from = lamps[i], color = lamps[i + 1], axis = lamps[i + 2];
        vec3 way = from.xyz - place;
        float distance2 = dot(way, way);
        vec3 direction = way * inversesqrt(distance2);
        float cone = clamp((dot(-direction, axis.xyz) - axis.w) * color.w, 0.0, 1.0);
        float reach = max(1.0 - distance2 * from.w, 0.0);
        sum += color.rgb * (cone * reach * reach * max(dot(facing, direction), 0.0));
    }
    return sum;
}
#endif

#ifdef GLASS
in vec3 inCabin, intoCabin;

// How much of a cushion a ray meets: a block whose corners are rounded off.
float meets(vec3 way, vec3 perWay, vec3 center, vec3 halfSize) {
    vec3 middle = (center - inCabin) * perWay, reach = halfSize * abs(perWay);
    vec3 enters = middle - reach, leaves = middle + reach;
    float first = max(max(enters.x, enters.y), max(enters.z, 0.0));
    float last = min(leaves.x, min(leaves.y, leaves.z));
    vec2 off = (inCabin - center + way * (first + last) * 0.5).xy * (1.0 / halfSize.xy);
    off *= off;
    return clamp((last - first) * 0.125, 0.0, 1.0) * clamp(2.5 - 2.5 * dot(off, off), 0.0, 1.0);
}

float seatAt(float x, vec3 way, vec3 perWay) {
    return meets(way, perWay, vec3(x, 0, 0), vec3(13, 8, 6)) + meets(way, perWay, vec3(x, -37, 4), vec3(24, 30, 8));
}

// No car has an inside: its glass shows two seats before the light of the windows beyond.
vec3 cabin(vec3 tint) {
    vec3 way = normalize(intoCabin) + 1e-5, perWay = 1.0 / way;
    float seats = seatAt(-30.0, way, perWay) + seatAt(30.0, way, perWay);
    float light = smoothstep(-40.0, 25.0, inCabin.y);
    return tint * mix(0.45 + 0.95 * light, 0.25, min(seats, 1.0) * 0.7);
}
#endif

#ifdef GLOSS
centroid in vec3 outwards;
flat in float finish;
const float Paint = 0.0, Matt = 2.0, Metal = 3.0, Glow = 4.0;

// What every car mirrors, wherever it stands: dark ground, a bright horizon, blue sky with a bank of clouds.
vec3 surroundings(vec3 way) {
    float height = way.y + 0.16;
    float clouds = 1.0 - smoothstep(0.13, 0.2, abs(height - 0.72 + 0.22 * way.x));
    float blue = smoothstep(0.0, 0.5, height) * (1.0 - 0.52 * clouds);
    vec3 above = mix(vec3(1.0, 0.99, 0.97), vec3(0.25, 0.4, 0.72), blue);
    vec3 below = mix(vec3(0.3, 0.32, 0.4), vec3(0.03, 0.04, 0.08), smoothstep(-0.8, 0.0, height));
    return mix(below, above, smoothstep(-0.03, 0.03, height));
}

vec3 glossy(vec3 color, float sun, vec3 lamplight) {
    vec3 facing = normalize(outwards), sight = normalize(place), mirrored = reflect(sight, facing);
    float sunny = smoothstep(-0.3, 0.95, dot(facing, sunDirection.xyz)) * mix(0.25, 1.0, sun);
    vec3 shade = _ShadowColor.rgb * (1.0 + 0.26 * facing.y);
    vec3 light = shade + (_HighLightColor.rgb * 1.04 - shade) * sunColor.rgb * sunny + lamplight;
    vec3 around = surroundings(mirrored) * _HighLightColor.rgb;
    float grazing = 1.0 - clamp(-dot(sight, facing), 0.0, 1.0);
    float rim = grazing * grazing * grazing;
    float atSun = max(dot(mirrored, sunDirection.xyz), 0.0);
    float sheen = atSun * atSun * atSun;
    float highlight = 0.13 * sheen * sheen + 0.75 * smoothstep(0.955, 0.98, atSun);
    vec3 glint = sunColor.rgb * _HighLightColor.rgb * sun * highlight;
#ifdef GLASS
    // Slanted bands of light wander over it as it turns.
    float band = sin(mirrored.x * 3.0 + mirrored.z * 2.0 + (inCabin.x + inCabin.z) * 0.04 + inCabin.y * 0.06);
    vec3 skylight = vec3(0.6, 0.8, 1) * _HighLightColor.rgb * (0.05 + 0.16 * smoothstep(0.6, 0.66, band));
    return mix(cabin(color) * (_HighLightColor.rgb + lamplight), around, 0.12 + 0.4 * rim) + skylight + glint * 0.6;
#else
    if (finish == Glow) return color * (0.9 + 0.14 * (1.0 - grazing)) + glint * 0.5;
    if (finish == Matt) return color * light + around * (0.025 + 0.1 * rim) + glint * 0.1;
    if (finish == Metal) return color * (light.g * 0.66 + mix(around, around.ggg, 0.6) * 0.55) + glint;
    // Paint gets deeper in the shade, not greyer.
    float brightest = max(max(color.r, color.g), max(color.b, 0.01));
    vec3 deep = mix(color * color / brightest, color, 0.25 + 0.6 * sunny);
    vec3 lit = deep * mix(light, light.ggg, 0.35) * (0.88 + 0.16 * around.g);
    return lit + (1.0 - lit) * (around * around * (0.17 + 0.45 * rim) + glint);
#endif
}
#endif

#ifdef GHOST
uniform float _Opacity;
uniform vec4 _TintColor; // it shines in it; the alpha tells how much of its own colours that takes
uniform vec4 _DitherTexture_ST;
uniform sampler2D _DitherTexture;
#endif

void main() {
    float sun = 1.0;
    if (sunDirection.w > 0.0) sun = sunAt(shadowPlace);
#ifdef PICTURE
    vec4 picture = texture(_MainTex, texturePlace.xy);
#else
    vec4 picture = vec4(1);
#endif
#ifdef DECAL
    vec3 fromCenter = abs(texturePlace - 0.5);
    picture *= step(max(fromCenter.x, max(fromCenter.y, fromCenter.z)), 0.5);
    picture *= step(dot(outwards, projectorZ.xyz), -0.001); // sides that do not face it stay clean
#endif
    vec4 color = vec4(mix(darkSurface, surface.rgb, picture.rgb), surface.a * picture.a);
    vec3 light = vec3(0);
#ifdef LAMPS
    light += lampLight();
#endif
#ifdef LIGHTMAP
    light += texture(_LightMap, clamp(onLightMap.xy, 0.0, 1.0)).rgb * (clamp(onLightMap.z, 0.0, 1.0) * onLightMap.w);
#endif
#if defined GLOSS && defined DECAL
    // Stickers stay off lamps, windows and trim.
    color = finish == Paint ? vec4(glossy(color.rgb / max(color.a, 0.01), sun, light), 1) * color.a : vec4(0);
#elif defined GLOSS
    color.rgb = glossy(color.rgb, sun, light);
#else
    color.rgb = mix(color.rgb * (light + shade + sunlight * sun), vec3(1), sheen);
#endif
#ifdef GHOST
    float lightness = dot(color.rgb, vec3(0.4)) + 0.15;
    vec3 shining = _TintColor.rgb * (0.55 + 0.7 * lightness) + 0.35 * lightness * lightness;
    color.rgb = mix(color.rgb, shining * color.a, _TintColor.a);
#endif
    color.rgb = mix(color.rgb, horizon.rgb * color.a, hazeAt(place));
    result = color;
#ifdef GHOST
    // At the end: some chips forget a pixel that is left out, and its neighbours need it to know their slopes.
    if (texture(_DitherTexture, gl_FragCoord.xy / 800.0 * _DitherTexture_ST.xy).r >= _Opacity) discard;
#endif
}
#endif
