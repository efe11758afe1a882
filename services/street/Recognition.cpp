#include "services/street/Recognition.h"
#include "engine/core/Error.h"
#include "engine/core/math/Math.h"
#include "engine/core/math/Random.h"
#include "engine/render/pictures/Photo.h"
#include "services/backend/Content.h"
#include "services/backend/Values.h"
#include <algorithm>
#include <map>

namespace {

constexpr int ThumbnailSide = 32;

Picture ThumbnailOf(const Picture& picture) { return Photo::Shrunk(picture, ThumbnailSide, ThumbnailSide); }

// 0 to 255.
int Difference(const uint8_t* a, const uint8_t* b) {
    return std::max({std::abs(a[0] - b[0]), std::abs(a[1] - b[1]), std::abs(a[2] - b[2])});
}

bool AreAlike(const Picture& a, const Picture& b) {
    constexpr int MeanDifference = 8; // more than packing and shrinking make
    if (a.pixels.size() != b.pixels.size()) return false;
    int sum = 0;
    for (size_t i = 0; i < a.pixels.size(); i += 4) sum += Difference(&a.pixels[i], &b.pixels[i]);
    return sum <= MeanDifference * a.width * a.height;
}

// Noise and soft light have no edges at this size.
bool HasStructure(const Picture& thumbnail) {
    constexpr int Edge = 16, FewestEdges = 8;
    int edges = 0;
    for (int y = 1; y < thumbnail.height; ++y)
        for (int x = 1; x < thumbnail.width; ++x)
            edges += Difference(thumbnail.At(x, y), thumbnail.At(x - 1, y - 1)) > Edge;
    return edges >= FewestEdges;
}

Vec3 ColorAt(const Picture& picture, size_t pixel) {
    const uint8_t* part = &picture.pixels[pixel * 4];
    return Vec3(part[0], part[1], part[2]) / 255.0f;
}
float Lightness(const Vec3& color) { return std::max({color.r, color.g, color.b}); }
float Strength(const Vec3& color) { return Lightness(color) - std::min({color.r, color.g, color.b}); }

// Glass and shadows look a little blue.
bool IsPaint(const Vec3& color) {
    float least = color.b > color.r && color.b > color.g ? 0.5f : 0.27f;
    return Lightness(color) > 0.05f && Strength(color) > least * Lightness(color);
}

const char* NameOfPaint(const Vec3& color) {
    float purity = Strength(color) / Lightness(color);
    float hue = std::atan2(std::sqrt(3.0f) * (color.g - color.b), 2 * color.r - color.g - color.b) * Degrees;
    return hue < -112  ? "blue"
           : hue < -25 ? "violet"
           : hue < 5   ? (purity > 0.35f ? "red" : "brown")
           : hue < 28  ? (purity > 0.64f ? "orange" : "brown")
           : hue < 68  ? (hue + 34 * purity > 66 ? "yellow" : "golden")
           : hue < 174 ? "green"
                       : "blue";
}

std::vector<float> LightnessOf(const Picture& picture) {
    std::vector<float> values;
    for (size_t i = 0; i < picture.pixels.size() / 4; ++i) values.push_back(Lightness(ColorAt(picture, i)));
    return values;
}

float ValueAt(float share, std::vector<float> values) {
    auto place = values.begin() + int(share * float(values.size()));
    std::ranges::nth_element(values, place);
    return *place;
}

// Tyres, gaps and glass tell how dark black is in this light, and so does what lies around the car.
const char* NameOfGrey(float lightness, float darkest, float surroundings) {
    float light = 3.2f * std::sqrt(darkest + 0.02f) * std::pow(surroundings + 0.02f, 0.6f);
    float relative = lightness / std::min(light, 1.0f);
    return relative < 0.53f ? "black" : relative < 0.69f ? "grey" : relative < 0.89f ? "silver" : "white";
}

// Of one that fills the picture. Its paint is looked for below the windows.
std::string ColorOfCar(const Picture& picture, const Picture& thumbnail) {
    int side = std::min(picture.width, picture.height);
    Picture middle = ThumbnailOf(Photo::Middle(picture, side / 2, side * 36 / 100));
    std::vector<float> lightness = LightnessOf(middle);
    float darkest = ValueAt(0.02f, lightness);
    lightness.resize(lightness.size() * 5 / 9);

    std::map<std::string, float> votes; // lamps are few
    int painted = 0, light = 0;
    for (size_t i = 0; i < lightness.size(); ++i)
        if (Vec3 color = ColorAt(middle, i); IsPaint(color)) {
            votes[NameOfPaint(color)] += Strength(color);
            ++painted;
        } else if (lightness[i] > 0.3f) {
            ++light;
        }
    if (painted > int(lightness.size()) / 5 && painted > light * 2 / 5)
        return std::ranges::max_element(votes, {}, [](auto& vote) { return vote.second; })->first;
    return NameOfGrey(ValueAt(0.6f, lightness), darkest, ValueAt(0.25f, LightnessOf(thumbnail)));
}

}

void Recognition::Remember(const Picture& upright, const std::optional<SeenCar>& car) {
    std::lock_guard guard(lock);
    lastThumbnail = ThumbnailOf(upright);
    lastCar = car;
}

Task<bool> Recognition::NextAnswer() {
    std::lock_guard guard(lock);
    return nextAnswer = Task<bool>();
}

void Recognition::NoteAnswer() const {
    std::lock_guard guard(lock);
    nextAnswer.End(TaskState::Value, true);
}

std::optional<SeenCar> Recognition::FindCar(const Picture& picture, SeededRandom& random) const {
    Picture thumbnail = ThumbnailOf(picture);
    if (std::lock_guard guard(lock); AreAlike(thumbnail, lastThumbnail)) return lastCar;
    if (!HasStructure(thumbnail)) return {};
    SeenCar car = SeenCar::Draw(content, random);
    car.color = ColorOfCar(picture, thumbnail);
    return car;
}

std::optional<Json> Recognition::Recognise(std::string_view jpeg, int64_t day, int vehicles) const {
    Picture picture;
    try {
        picture = Photo::Decode(jpeg, 360);
    } catch (const Error&) {
        return {};
    }
    SeededRandom random(int64_t(StableHash(jpeg)) << 32 | day);
    std::optional<SeenCar> car = FindCar(picture, random);
    Json matches = Json::MakeList();
    for (int place = 0; car && place < vehicles; ++place)
        matches.Add(Describe(place == 0 ? *car : SeenCar::Draw(content, random), place));
    return Json{{"hasError", false}, {"matches", std::move(matches)}};
}

Json Recognition::Describe(const SeenCar& car, int place) const {
    const Json& seen = *FindBy(content.seenCars, "unicar", car.type);
    const Json* unicar = content.FindUnicar(car.type);
    return {{"plate", car.plate},
            {"plate_text_confidence", 0.93},
            {"plate_detection_confidence", 0.97},
            {"plate_area", {{"w", 180 / (place + 1)}, {"h", 40 / (place + 1)}}},
            {"vehicle_box", {{"xmin", 90}, {"ymin", 420}, {"xmax", 630}, {"ymax", 880}}},
            {"vehicle_confidence", 0.98},
            {"vehicle_type", unicar ? TextOf(*unicar, "Body_type") : ""},
            {"country", "eu"},
            {"country_confidence", 0.8},
            {"brand", seen["make"]},
            {"model", seen["model"]},
            {"brandmodel_confidence", 0.9},
            {"color", car.color},
            {"color_confidence", 0.9}};
}
