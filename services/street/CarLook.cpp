#include "services/street/CarLook.h"
#include "engine/core/math/Math.h"
#include "engine/render/pictures/Photo.h"
#include "services/backend/Values.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>

namespace {

constexpr int Columns = 32, Rows = 24, Cells = Columns * Rows;

using Tones = std::array<Vec3, Cells>;
using Weights = std::array<float, Cells>; // their sum is 1

// Lightness, red against green, yellow against blue.
Vec3 ToneOf(const uint8_t* pixel) {
    Vec3 color = Vec3(pixel[0], pixel[1], pixel[2]) / 255.0f;
    return {glm::dot(color, Vec3(0.3f, 0.59f, 0.11f)), 1.5f * (color.r - color.g),
            1.5f * ((color.r + color.g) / 2 - color.b)};
}

// An upright photo lies between blurred sides in a wide frame.
Picture WithoutSides(const Picture& picture) {
    constexpr int Edge = 16;
    auto isBlurred = [&](int x) {
        for (int y = 1; y < picture.height; ++y)
            if (std::abs(picture.At(x, y)[1] - picture.At(x, y - 1)[1]) > Edge) return false;
        return true;
    };
    int side = 0;
    while (side < picture.width / 3 && isBlurred(side) && isBlurred(picture.width - 1 - side)) ++side;
    return Photo::Middle(picture, picture.width - 2 * side, picture.height);
}

template <class Weigh> Weights WeightsBy(const Weigh& weigh) {
    Weights weights;
    float sum = 0;
    for (int i = 0; i < Cells; ++i) sum += weights[size_t(i)] = weigh(i % Columns, i / Columns);
    for (float& weight : weights) weight /= sum;
    return weights;
}

Vec3 Mean(const Tones& tones, const Weights& weights) {
    Vec3 sum(0);
    float weight = 0;
    for (size_t i = 0; i < Cells; ++i) sum += tones[i] * weights[i], weight += weights[i];
    return sum / weight;
}

// That share of the picture is not lighter.
float LightnessAt(float share, const Tones& tones, const Weights& weights) {
    std::array<std::pair<float, float>, Cells> sorted;
    for (size_t i = 0; i < Cells; ++i) sorted[i] = {tones[i].x, weights[i]};
    std::ranges::sort(sorted);
    size_t place = 0;
    while (place < Cells - 1 && (share -= sorted[place].second) > 0) ++place;
    return sorted[place].first;
}

// How much of the picture is about that light.
float ShareOf(float lightness, const Tones& tones, const Weights& weights) {
    float share = 0;
    for (size_t i = 0; i < Cells; ++i)
        share += weights[i] * std::exp(-std::pow((tones[i].x - lightness) / 0.07f, 2.0f));
    return share;
}

// The tone that fills the middle and not the edges, and how much of the middle it fills.
Vec4 FindBody(const Tones& tones, const Weights& middle) {
    const Weights edges =
        WeightsBy([](int x, int y) { return float(x < 2 || x >= Columns - 2 || y < 3 || y >= Rows - 3); });
    Vec4 body(0);
    float best = -1;
    for (int y : {6, 8, 10, 12, 14})
        for (int x : {9, 12, 15, 18, 22}) {
            Weights alike;
            float inside = 0, outside = 0;
            for (size_t i = 0; i < Cells; ++i) {
                Vec3 way = tones[i] - tones[size_t(y * Columns + x)];
                float likeness = std::exp(-glm::dot(way, way) / (0.12f * 0.12f));
                inside += alike[i] = middle[i] * likeness;
                outside += edges[i] * likeness;
            }
            if (float score = inside - outside / 2; score > best) {
                best = score;
                body = Vec4(Mean(tones, alike), inside);
            }
        }
    return body;
}

}

CarLook::CarLook(const Picture& picture) {
    const Picture photo = WithoutSides(picture);
    const Picture small =
        Photo::Shrunk(Photo::Middle(photo, photo.width, photo.width * Rows / Columns), Columns, Rows);
    Tones tones;
    for (size_t i = 0; i < Cells; ++i) tones[i] = ToneOf(&small.pixels[i * 4]);
    const Weights all = WeightsBy([](int, int) { return 1.0f; });
    const Weights middle = WeightsBy([](int x, int y) {
        float across = (float(x) + 0.5f) / Columns - 0.5f, up = (float(y) + 0.5f) / Rows - 0.45f;
        return std::exp(-std::pow(across / 0.27f, 4.0f) - std::pow(up / 0.2f, 4.0f));
    });
    Weights strong;
    for (size_t i = 0; i < Cells; ++i)
        strong[i] = middle[i] * (tones[i].y * tones[i].y + tones[i].z * tones[i].z) + 1e-8f;

    for (float share : {0.1f, 0.5f, 0.9f}) values.push_back(LightnessAt(share, tones, middle));
    for (float share : {0.05f, 0.5f, 0.95f}) values.push_back(LightnessAt(share, tones, all));
    for (const Vec3& tone : {Mean(tones, strong), Mean(tones, middle), Mean(tones, all)})
        values.insert(values.end(), {tone.y, tone.z});
    const Vec4 body = FindBody(tones, middle);
    values.insert(values.end(), {body.x, body.y, body.z, body.w});
    for (int tenths = 0; tenths <= 10; ++tenths) values.push_back(ShareOf(float(tenths) / 10, tones, middle));
}

std::string CarLook::FindPaint(const Json& known) const {
    const std::string paint = NearestPaint(known["all"]);
    const Json& colourless = known["colourless"];
    return FindBy(colourless["looks"], "paint", paint) ? NearestPaint(colourless) : paint;
}

std::string CarLook::NearestPaint(const Json& known) const {
    const size_t compared = std::min(values.size(), known["weights"].Size());
    std::string paint;
    double nearest = std::numeric_limits<double>::max();
    for (const Json& look : known["looks"].Items()) {
        double distance = 0;
        for (size_t i = 0; i < compared; ++i) {
            double way = 100 * values[i] - look["percent"][i].Number().value_or(0);
            distance += std::pow(way * known["weights"][i].Number().value_or(0), 2);
        }
        if (distance >= nearest) continue;
        nearest = distance;
        paint = TextOf(look, "paint");
    }
    return paint;
}
