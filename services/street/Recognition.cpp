#include "services/street/Recognition.h"
#include "engine/core/Error.h"
#include "engine/core/math/Random.h"
#include "engine/render/pictures/Photo.h"
#include "services/backend/Content.h"
#include "services/backend/Values.h"
#include "services/street/CarKinds.h"
#include "services/street/PaintNetwork.h"
#include <algorithm>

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
    if (std::lock_guard guard(lock); AreAlike(ThumbnailOf(picture), lastThumbnail)) return lastCar;
    const std::string type = CarKinds(content.Eyes()).FindType(picture, random);
    if (type.empty()) return {};
    if (!FindBy(content.seenCars, "unicar", type))
        throw Error("backend/eyes/kinds.json: there is no car " + type);
    SeenCar car = SeenCar::Draw(content, random);
    car.type = type;
    car.color = PaintNetwork(content.ReadPaints()).FindPaint(picture);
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
