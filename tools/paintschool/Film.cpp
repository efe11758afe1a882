#include "tools/paintschool/Film.h"
#include "engine/render/pictures/Picture.h"
#include "tools/paintschool/Chance.h"
#include "tools/paintschool/Place.h"
#include "tools/paintschool/Snapshot.h"
#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

static const Vec3 Lightness(0.22f, 0.7f, 0.08f);

// From linear light up to 1 to a picture's numbers.
static float Encoded(float light) {
    constexpr int Steps = 4096;
    static const std::vector<float> table = [] {
        std::vector<float> values;
        for (int i = 0; i <= Steps; ++i) values.push_back(std::pow(float(i) / Steps, 1 / 2.2f));
        return values;
    }();
    return table[size_t(std::min(light, 1.0f) * Steps)];
}

Picture Film::Expose(const Snapshot& snapshot, const std::vector<Vec3>& seen, Chance& chance) {
    Vec3 sum(0);
    float brightness = 0, count = 0;
    for (size_t i = 0; i < seen.size(); i += 5) {
        if (snapshot.place.backdrop && !snapshot.IsCar(i)) continue;
        const Vec3 light = glm::min(seen[i], 8.0f);
        sum += light;
        brightness += std::log(glm::dot(light, Lightness) + 0.01f);
        ++count;
    }
    // Balanced to the lamps more than to the scene.
    Vec3 balance = glm::pow(Vec3(glm::dot(sum, Lightness)) / (sum + 1e-3f), Vec3(chance.Between(0, 0.4f))) *
                   chance.Between(Vec3(0.95f), Vec3(1.05f));
    // By the light that falls on the car, and by what comes back from the scene.
    const float measured = chance.Between(0.4f, 1);
    const float exposure = std::exp2(chance.Between(-0.5f, 0.6f)) *
                           std::pow(0.8f / glm::dot(snapshot.LightOnCar(), Lightness), measured) *
                           std::pow(0.2f / std::exp(brightness / std::max(count, 1.0f)), 1 - measured);
    const float shoulder = chance.Between(0, 0.8f), contrast = chance.Between(0, 0.6f),
                saturation = chance.Between(0.75f, 1.35f);
    const float haze = chance.Happens(0.3f) ? chance.Between(0, 0.02f) : 0, noise = chance.Between(0, 0.03f);
    Picture picture(Snapshot::Width, Snapshot::Height);
    for (size_t i = 0; i < seen.size(); ++i) {
        Vec3 light = seen[i] * balance * exposure;
        light = glm::max(glm::mix(Vec3(glm::dot(light, Lightness)), light, saturation), 0.0f) + haze;
        light = glm::mix(light, light * 1.6f / (1.0f + light), shoulder);
        Vec3 color(Encoded(light.r), Encoded(light.g), Encoded(light.b));
        color += contrast * color * (1.0f - color) * (2.0f * color - 1.0f);
        if (snapshot.place.backdrop && !snapshot.IsCar(i)) color = *snapshot.place.backdrop;
        color += chance.Between(Vec3(-noise), Vec3(noise));
        for (int c = 0; c < 3; ++c)
            picture.pixels[i * 4 + size_t(c)] = uint8_t(glm::clamp(color[c], 0.0f, 1.0f) * 255 + 0.5f);
        picture.pixels[i * 4 + 3] = 255;
    }
    return picture;
}
