#include "tools/paintschool/Snapshot.h"
#include "tools/paintschool/Chance.h"
#include "tools/paintschool/Paint.h"
#include "tools/paintschool/Place.h"
#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

static constexpr float Nearest = 0.2f; // metres

Snapshot::Snapshot(const Place& place, Chance& chance)
    : place(place), reflections(place), pixels(Width * Height), isShaded(Width * Height) {
    float pitch = chance.Happens(0.8f) ? chance.Between(0, 0.25f) : chance.Between(0.1f, 0.6f);
    float yaw =
        chance.Happens(0.7f) ? chance.Between(-1.3f, 1.3f) : chance.Between(0, 2 * Pi); // mostly its front
    float distance = chance.Between(4.5f, 14);
    eye = Vec3(std::sin(yaw) * std::cos(pitch), std::sin(pitch), std::cos(yaw) * std::cos(pitch)) * distance +
          Vec3(0, 0.8f, 0);
    forward = Normalized(Vec3(0, 0.7f, 0) - eye);
    float roll = chance.Between(-0.05f, 0.05f);
    right = Normalized(glm::cross(Vec3(roll, 1, 0), forward));
    up = glm::cross(forward, right);
}

Vec3 Snapshot::ToScreen(const Vec3& at) const {
    Vec3 way = at - eye;
    float depth = glm::dot(way, forward);
    return {middle.x + glm::dot(way, right) / depth * zoom.x, middle.y + glm::dot(way, up) / depth * zoom.y,
            depth};
}

Vec3 Snapshot::WayThrough(float x, float y) const {
    return glm::normalize(forward + right * ((x - middle.x) / zoom.x) + up * ((y - middle.y) / zoom.y));
}

void Snapshot::Aim(const CarBody& body, Chance& chance) {
    zoom = Vec2(1);
    middle = Vec2(0);
    Vec2 least(1e9f), most(-1e9f);
    for (const CarBody::Corner& corner : body.corners) {
        Vec2 at(ToScreen(corner.place));
        least = glm::min(least, at);
        most = glm::max(most, at);
    }
    // A part of the photo, whose sides may be of another shape.
    float filled = chance.Happens(0.8f) ? chance.Between(0.62f, 1) : chance.Between(0.45f, 1.3f);
    zoom.x = std::min(filled * Width / (most.x - least.x), filled * 1.1f * Height / (most.y - least.y));
    zoom.y = zoom.x * chance.Between(0.95f, 1.2f);
    Vec2 free = Vec2(Width, Height) - (most - least) * zoom;
    middle = Vec2(Width, Height) / 2.0f - (least + most) / 2.0f * zoom +
             free * Vec2(chance.Between(-0.3f, 0.3f), chance.Between(-0.3f, 0.2f));
}

void Snapshot::Add(CarBody body, const Paint& paint, const Vec3& at, float turn) {
    const float c = std::cos(turn), s = std::sin(turn);
    auto turned = [&](const Vec3& way) { return Vec3(c * way.x + s * way.z, way.y, c * way.z - s * way.x); };
    for (CarBody::Corner& corner : body.corners)
        corner = {turned(corner.place) + at, turned(corner.outwards)};
    cars.push_back({std::move(body), paint});
}

void Snapshot::AddBehind(CarBody body, const Paint& paint, Chance& chance) {
    const float side = chance.Between(-7, 7), away = chance.Between(2.5f, 9);
    const Vec3 back = Normalized(Vec3(forward.x, 0, forward.z));
    Add(std::move(body), paint, back * away * 1.4f + Vec3(back.z, 0, -back.x) * side,
        chance.Between(0, 2 * Pi));
}

// Calls fill(x, y, nearness) for the pixels of a triangle on the screen.
template <class Fill> static void Rasterise(const std::array<Vec3, 3>& at, Fill fill) {
    auto edge = [](const Vec3& a, const Vec3& b, float x, float y) {
        return (b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x);
    };
    float area = edge(at[0], at[1], at[2].x, at[2].y);
    if (std::abs(area) < 1e-6f) return;
    auto [left, far] = std::minmax({at[0].x, at[1].x, at[2].x});
    auto [low, high] = std::minmax({at[0].y, at[1].y, at[2].y});
    const int fromX = std::max(0, int(std::ceil(left - 0.5f))),
              toX = std::min(Snapshot::Width - 1, int(std::floor(far - 0.5f)));
    const int fromY = std::max(0, int(std::ceil(low - 0.5f))),
              toY = std::min(Snapshot::Height - 1, int(std::floor(high - 0.5f)));
    for (int y = fromY; y <= toY; ++y)
        for (int x = fromX; x <= toX; ++x) {
            float px = float(x) + 0.5f, py = float(y) + 0.5f;
            float a = edge(at[1], at[2], px, py) / area, b = edge(at[2], at[0], px, py) / area, c = 1 - a - b;
            if (a >= 0 && b >= 0 && c >= 0)
                fill(size_t(y * Snapshot::Width + x), a / at[0].z + b / at[1].z + c / at[2].z);
        }
}

void Snapshot::Draw(size_t car) {
    const CarBody& body = cars[car].body;
    const Vec3 slant = place.sun.g > 0.8f ? place.towardsSun / place.towardsSun.y : Up;
    std::vector<Vec3> seen, shade;
    for (const CarBody::Corner& corner : body.corners) {
        seen.push_back(ToScreen(corner.place));
        shade.push_back(ToScreen(corner.place - slant * corner.place.y));
    }
    for (uint32_t facet = 0; facet < body.facets.size(); ++facet) {
        auto [a, b, c] = body.facets[facet].corners;
        const Vec3& corner = body.corners[a].place;
        const Vec3 front = glm::cross(body.corners[b].place - corner, body.corners[c].place - corner);
        if (glm::dot(front, slant) > 0 && std::min({shade[a].z, shade[b].z, shade[c].z}) > Nearest)
            Rasterise({shade[a], shade[b], shade[c]}, [&](size_t pixel, float) { isShaded[pixel] = true; });
        if (glm::dot(front, corner - eye) >= 0 || std::min({seen[a].z, seen[b].z, seen[c].z}) < Nearest)
            continue;
        Rasterise({seen[a], seen[b], seen[c]}, [&](size_t pixel, float nearness) {
            if (nearness > pixels[pixel].nearness) pixels[pixel] = {nearness, int(car), facet};
        });
    }
}

Snapshot::Light Snapshot::LightAt(const Pixel& pixel, const Vec3& way) const {
    const Car& car = cars[size_t(pixel.car)];
    const CarBody::Facet& facet = car.body.facets[pixel.facet];
    const auto& [a, b, c] = facet.corners;
    const CarBody::Corner &first = car.body.corners[a], &second = car.body.corners[b],
                          &third = car.body.corners[c];
    const Vec3 at = eye + way / (pixel.nearness * glm::dot(way, forward));
    const Vec3 along = second.place - first.place, across = third.place - first.place,
               front = glm::cross(along, across);
    const float size = glm::dot(front, front);
    const float u = glm::dot(glm::cross(at - first.place, across), front) / size,
                v = glm::dot(glm::cross(along, at - first.place), front) / size;
    Vec3 outwards = glm::normalize(first.outwards * (1 - u - v) + second.outwards * u + third.outwards * v);
    float facing = -glm::dot(way, outwards);
    if (facing < 0.02f) outwards = glm::normalize(outwards - way * (0.02f - facing)), facing = 0.02f;
    const Vec3 mirrored = way + outwards * (2 * facing);

    const float atSun = std::max(glm::dot(mirrored, place.towardsSun), 0.0f),
                rim = std::pow(1 - facing, 5.0f);
    const float open = glm::mix(0.45f, 1.0f, Clamp01(at.y * 1.4f)); // towards the sky
    Vec3 around = reflections.Mirrored(mirrored);
    if (mirrored.y < 0 && at.y < -mirrored.y) around *= 0.4f; // the car's own shade
    return {.scattered = reflections.Scattered(outwards) * open +
                         place.sun * std::max(glm::dot(outwards, place.towardsSun), 0.0f),
            .glimmering = reflections.Glimmering(mirrored) * open + place.sun * 5.0f * std::pow(atSun, 9.0f),
            .mirrored = around + place.sun * 200.0f * std::pow(atSun, 400.0f),
            .coat = 0.04f + 0.96f * rim};
}

Vec3 Snapshot::LightOnCar() const {
    const Vec3 outwards = glm::normalize(Vec3(-forward.x, 0.6f, -forward.z));
    return reflections.Scattered(outwards) +
           place.sun * std::max(glm::dot(outwards, place.towardsSun), 0.0f) + 0.01f;
}

Vec3 Snapshot::Shade(const CarBody::Facet& facet, const Paint& paint, const Light& light) {
    const Vec3& color = facet.color;
    switch (facet.stuff) {
    case CarBody::Stuff::Paint:
        return glm::mix(paint.color * color *
                            glm::mix(light.scattered, light.glimmering, paint.flakes * 0.6f),
                        light.mirrored, light.coat * paint.gloss);
    case CarBody::Stuff::Gloss:
        return glm::mix(color * light.scattered, light.mirrored, light.coat);
    case CarBody::Stuff::Matt:
        return glm::mix(color * light.scattered, light.glimmering, light.coat * 0.2f);
    case CarBody::Stuff::Metal:
        return color * glm::mix(light.mirrored, light.glimmering, 0.6f);
    case CarBody::Stuff::Lamp:
        return glm::mix(color * light.scattered, light.mirrored, 0.25f);
    case CarBody::Stuff::Glass:
        return glm::mix(color * light.scattered, light.mirrored, 0.03f + light.coat);
    }
    return {};
}

std::vector<std::vector<Vec3>> Snapshot::Develop(const std::vector<Paint>& paints) {
    for (size_t car = 0; car < cars.size(); ++car) Draw(car);
    std::vector<Vec3> picture;
    std::vector<std::pair<size_t, Light>> painted;
    for (size_t i = 0; i < pixels.size(); ++i) {
        const Vec3 way = WayThrough(float(i % Width) + 0.5f, float(i / Width) + 0.5f);
        if (!IsCar(i)) {
            picture.push_back(place.Seen(eye, way) * (isShaded[i] ? place.inShade : Vec3(1)));
            continue;
        }
        const Car& car = cars[size_t(pixels[i].car)];
        const CarBody::Facet& facet = car.body.facets[pixels[i].facet];
        const Light light = LightAt(pixels[i], way);
        picture.push_back(Shade(facet, car.paint, light));
        if (&car == &cars[0] && facet.stuff == CarBody::Stuff::Paint) painted.emplace_back(i, light);
    }
    std::vector<std::vector<Vec3>> pictures;
    for (const Paint& paint : paints) {
        for (auto& [i, light] : painted)
            picture[i] = Shade(cars[0].body.facets[pixels[i].facet], paint, light);
        pictures.push_back(picture);
    }
    return pictures;
}
