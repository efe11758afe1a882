#include "tools/paintschool/Place.h"
#include "tools/paintschool/CarBody.h"
#include "tools/paintschool/Chance.h"
#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

static float Grain(int x, int y) {
    uint32_t hash = uint32_t(x) * 0x9E3779B1u ^ uint32_t(y) * 0x85EBCA77u;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    hash = (hash ^ hash >> 12) * 0x297A2D39u;
    return float(hash >> 8) * 0x1p-24f;
}

static float Noise(const Vec2& at) {
    Vec2 cell = glm::floor(at), part = at - cell;
    part = part * part * (3.0f - 2.0f * part);
    int x = int(cell.x), y = int(cell.y);
    return glm::mix(glm::mix(Grain(x, y), Grain(x + 1, y), part.x),
                    glm::mix(Grain(x, y + 1), Grain(x + 1, y + 1), part.x), part.y);
}

// 0 to 1, coarse and fine.
static float Mottled(const Vec2& at) {
    return (Noise(at) * 4 + Noise(at * 2.3f) * 2 + Noise(at * 5.1f) + Noise(at * 11.7f)) / 8;
}

static Vec3 ColorOf(Chance& chance, float most) { // of any hue
    Vec3 color = chance.Between(Vec3(0), Vec3(1));
    float grey = (color.r + color.g + color.b) / 3;
    return ToLight(glm::clamp(Vec3(grey) + (color - grey) * chance.Between(0, most), 0.0f, 1.0f));
}

Place::Place(Chance& chance) : shift(chance.Between(0, 900), chance.Between(0, 900)) {
    float kind = chance.Between(0, 1);
    if (kind < 0.72f)
        BuildStreet(chance);
    else if (kind < 0.86f)
        BuildStudio(chance);
    else
        BuildHall(chance);
    if (chance.Happens(kind < 0.72f ? 0.1f : 0.2f)) {
        float tone = chance.Between(0, 1);
        backdrop = tone < 0.55f   ? Vec3(1)
                   : tone < 0.75f ? Vec3(0)
                   : tone < 0.9f  ? Vec3(chance.Between(0, 1))
                                  : ColorOf(chance, 1);
    }
}

void Place::AddThings(Chance& chance, int count, float top) {
    static const std::vector<Vec3> Walls = {{0.75f, 0.72f, 0.66f}, {0.6f, 0.35f, 0.28f},
                                            {0.85f, 0.85f, 0.84f}, {0.45f, 0.45f, 0.47f},
                                            {0.7f, 0.6f, 0.42f},   {0.3f, 0.3f, 0.33f}};
    float at = chance.Between(-4, -3.5f);
    while (at < 3.2f) {
        float wide = chance.Between(0.1f, 1.3f);
        bool isLeafy = chance.Happens(0.45f);
        Vec3 color = isLeafy ? Vec3(chance.Between(0.15f, 0.4f), chance.Between(0.25f, 0.45f),
                                    chance.Between(0.1f, 0.22f))
                             : chance.Of(Walls) * chance.Between(0.7f, 1.1f);
        things.push_back({at, at + wide, -1, chance.Between(0, top) * chance.Between(0.2f, 1),
                          ToLight(color) * daylight * chance.Between(0.3f, 1),
                          isLeafy || chance.Happens(0.6f) ? chance.Between(4, 14) : 0, isLeafy});
        at += wide * chance.Between(0.7f, 1.2f);
    }
    for (int i = 0; i < count; ++i) { // cars, people, signs
        float middle = chance.Between(-Pi, Pi), wide = chance.Between(0.01f, 0.25f),
              bottom = chance.Between(-0.25f, 0.05f);
        things.push_back({middle - wide, middle + wide, bottom, bottom + chance.Between(0.05f, 0.4f),
                          ColorOf(chance, 2) * daylight * chance.Between(0.3f, 1), 0, false});
    }
}

void Place::AddLamp(const Vec3& at, const Vec2& size, const Vec3& light) {
    const Vec3 way = Normalized(at), along = Normalized(Vec3(way.z, 0.001f, -way.x));
    lamps.push_back({way, along / size.x, glm::cross(way, along) / size.y, light});
}

void Place::BuildStreet(Chance& chance) {
    float weather = chance.Between(0, 1);
    if (weather < 0.55f) { // sunny
        horizon = Vec3(1.3f, 1.5f, 1.7f) * chance.Between(0.7f, 1.5f);
        zenith = Vec3(0.25f, 0.5f, 1) * chance.Between(0.4f, 1);
        clouds = chance.Between(0, 0.7f);
        cloud = Vec3(chance.Between(1.5f, 4));
        towardsSun = Normalized(chance.Between({-1, 0.15f, -1}, {1, 1.6f, 1}));
        sun = glm::mix(Vec3(1, 0.55f, 0.25f), Vec3(1, 0.95f, 0.86f), Clamp01(towardsSun.y * 2.5f)) *
              chance.Between(2, 5);
        if (chance.Happens(0.2f)) sun *= 0; // the car stands in the shade
    } else if (weather < 0.9f) {            // overcast
        horizon = chance.Between(Vec3(0.8f), Vec3(1)) * chance.Between(0.7f, 1.2f);
        zenith = horizon * chance.Between(0.8f, 1.8f);
        clouds = chance.Between(0, 0.8f);
        cloud = zenith * chance.Between(0.6f, 1.5f);
        sun = Vec3(chance.Between(0, 0.6f));
    } else { // dusk
        horizon = Vec3(1, 0.6f, 0.35f) * chance.Between(0.4f, 1);
        zenith = Vec3(0.15f, 0.2f, 0.4f) * chance.Between(0.3f, 1);
    }
    cloudSize = chance.Between(0.6f, 4);
    const Vec3 skylight = (zenith * 2.0f + horizon) / 3.0f;
    daylight = skylight + sun * towardsSun.y;
    inShade = skylight / daylight * 0.7f;
    static const std::vector<Vec3> Grounds = {
        {0.35f, 0.35f, 0.36f}, {0.45f, 0.45f, 0.45f}, {0.28f, 0.28f, 0.3f}, {0.6f, 0.58f, 0.55f},
        {0.55f, 0.48f, 0.4f},  {0.3f, 0.4f, 0.18f},   {0.38f, 0.42f, 0.2f}, {0.88f, 0.9f, 0.93f}};
    float turn = chance.Between(0, 2 * Pi);
    Vec2 across(std::cos(turn), std::sin(turn));
    auto add = [&](float from, float to, const Vec3& color) {
        strips.push_back({across, from, to, ToLight(color), chance.Between(0.1f, 1)});
    };
    add(-1000, 1000,
        Grounds[size_t(chance.Below(chance.Happens(0.8f) ? 5 : 8))] * chance.Between(0.75f, 1.15f));
    for (float side : {-1.0f, 1.0f})
        if (chance.Happens(0.7f)) {
            float from = chance.Between(1.5f, 8);
            if (chance.Happens(0.4f))
                strips.push_back({across * side, from - 0.4f, from - 0.28f, Vec3(0.6f), 0.2f});
            strips.push_back({across * side, from, 1000,
                              ToLight(chance.Of(Grounds) * chance.Between(0.75f, 1.15f)),
                              chance.Between(0.1f, 1)});
        }
    AddThings(chance, chance.Below(9), chance.Between(0.1f, 1.6f));
}

void Place::BuildStudio(Chance& chance) {
    static const std::vector<float> Tones = {1, 1, 0.9f, 0.5f, 0.2f, 0.02f, 0.02f};
    horizon = Vec3(chance.Of(Tones)) * chance.Between(Vec3(0.92f), Vec3(1));
    if (chance.Happens(0.15f)) horizon *= ColorOf(chance, 1);
    zenith = horizon * chance.Between(0.05f, 1);
    daylight = Vec3(1);
    strips.push_back({{1, 0},
                      -1000,
                      1000,
                      chance.Happens(0.7f) ? horizon : ToLight(Vec3(chance.Between(0.05f, 0.95f))),
                      chance.Between(0, 0.1f)});
    for (int i = chance.Below(5) + 1; i > 0; --i)
        AddLamp(chance.Between({-1, 0.1f, -1}, {1, 1.5f, 1}),
                {chance.Between(0.1f, 0.9f), chance.Between(0.1f, 0.5f)}, Vec3(chance.Between(2, 9)));
}

void Place::BuildHall(Chance& chance) {
    horizon = ToLight(chance.Between(Vec3(0.2f), Vec3(0.7f))) * chance.Between(0.3f, 1);
    zenith = horizon * chance.Between(0.1f, 1);
    daylight = chance.Between({0.8f, 0.7f, 0.5f}, {1, 1, 1}) * chance.Between(0.4f, 1);
    strips.push_back({{1, 0},
                      -1000,
                      1000,
                      chance.Happens(0.7f) ? ToLight(Vec3(chance.Between(0.1f, 0.85f))) : ColorOf(chance, 1),
                      chance.Between(0, 0.6f)});
    float spread = chance.Between(0.15f, 0.6f), size = chance.Between(0.03f, 0.12f);
    for (int x = -3; x <= 3; ++x)
        for (int z = -3; z <= 3; ++z)
            if (chance.Happens(0.6f))
                AddLamp({float(x) * spread, 1, float(z) * spread}, Vec2(size),
                        daylight * chance.Between(8, 30));
    AddThings(chance, chance.Below(14), chance.Between(0.2f, 1));
}

Vec3 Place::Sky(const Vec3& way) const {
    float height = std::max(way.y, 0.0f);
    Vec3 light = glm::mix(horizon, zenith, std::sqrt(height));
    if (clouds > 0) {
        float cover = Mottled(Vec2(way.x, way.z) / (height + 0.25f) * cloudSize + shift) + clouds - 0.75f;
        light = glm::mix(light, cloud, Clamp01(cover * 5) * 0.9f);
    }
    for (const Lamp& lamp : lamps) {
        if (glm::dot(way, lamp.way) < 0.3f) continue;
        if (std::abs(glm::dot(way, lamp.along)) < 1 && std::abs(glm::dot(way, lamp.across)) < 1)
            light = lamp.light;
    }
    return light;
}

Vec3 Place::Ground(const Vec3& point) const {
    Vec2 at(point.x, point.z);
    for (size_t i = strips.size(); i-- > 0;) { // the last lies on top
        const Strip& strip = strips[i];
        float beyond = glm::dot(at, strip.across);
        if (beyond < strip.from || beyond > strip.to) continue;
        float texture = (Mottled(at * 0.7f + shift) + 2 * Mottled(at * 9.0f + shift)) / 3;
        return strip.color * (1 + strip.grain * (texture - 0.5f) * 1.6f) * daylight;
    }
    return Vec3(0);
}

Vec3 Place::Seen(const Vec3& from, const Vec3& way) const {
    float level = std::sqrt(way.x * way.x + way.z * way.z) + 1e-4f, slope = way.y / level,
          around = std::atan2(way.x, way.z);
    for (size_t i = things.size(); i-- > 0;) {
        const Thing& thing = things[i];
        if (around < thing.from || around > thing.to || slope < thing.bottom || slope > thing.top + 0.1f)
            continue;
        if (thing.bottom <= -1 && slope < -0.04f) continue;
        Vec2 at(around * thing.pattern, slope * thing.pattern);
        if (thing.isLeafy) {
            float leaves = Mottled(at * 1.5f + shift);
            if (slope > thing.top + (leaves - 0.5f) * 0.2f) continue;
            return thing.light * (0.1f + 2 * leaves * leaves * 1.6f);
        }
        if (slope > thing.top) continue;
        bool isWindow = thing.pattern > 0 && at.x - std::floor(at.x) > 0.55f &&
                        at.y * 1.3f - std::floor(at.y * 1.3f) > 0.5f;
        return isWindow ? horizon * 0.25f : thing.light;
    }
    if (way.y > -0.012f) return Sky(way);
    return Ground(from - way * (from.y / way.y));
}
