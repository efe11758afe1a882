#include "services/street/CarKinds.h"
#include "engine/core/Error.h"
#include "engine/core/math/Random.h"
#include "engine/files/Files.h"
#include "engine/render/pictures/Photo.h"
#include "services/street/PhotoFrame.h"
#include <algorithm>
#include <cmath>

static float Total(const CarKinds::Shares& seen) {
    float total = 0;
    for (auto& [vehicle, share] : seen) total += share;
    return total;
}

static float ShareOf(const std::string& vehicle, const CarKinds::Shares& seen) {
    auto found = seen.find(vehicle);
    return found == seen.end() ? 0 : found->second;
}

static Error Slip(const std::string& what) { return Error("backend/eyes/kinds.json: " + what); }

static float NumberIn(const Json& value) {
    if (auto number = value.Number()) return float(*number);
    throw Slip(value.ToText() + " stands where a number belongs");
}

CarKinds::CarKinds(const std::filesystem::path& folder)
    : network(folder),
      table(Json::Parse(Files::ReadText("kinds.json", folder).value_or("")).value_or(Json())) {
    if (table["kinds"].Items().empty()) throw Slip("it is no JSON, or lists no kinds");
}

std::string CarKinds::FindType(const Picture& photo, SeededRandom& random) const {
    constexpr float Enough = 0.3f;
    const Picture whole = PhotoFrame::Without(photo);
    Shares seen = network.Look(whole);
    if (Total(seen) <= Enough) // it may be far away
        seen = network.Look(Photo::Middle(whole, whole.width / 2, whole.height / 2));
    if (Total(seen) <= Enough) return "";
    const Json& cars = FindLine(seen)["cars"];
    float lot = float(random.Next(100));
    for (auto& [type, lots] : cars.Members())
        if ((lot -= NumberIn(lots)) < 0) return type;
    throw Slip("these lots are not 100: " + cars.ToText());
}

const Json& CarKinds::FindLine(const Shares& seen) const {
    for (const Json& line : table["named"].Items()) {
        float share = 0;
        for (const Json& vehicle : line["answers"].Items())
            share += ShareOf(vehicle.Text().value_or(""), seen);
        if (share > NumberIn(line["above"])) return line;
    }
    return *std::ranges::max_element(table["kinds"].Items(), {},
                                     [&](const Json& kind) { return Likeness(kind, seen); });
}

float CarKinds::Likeness(const Json& kind, const Shares& seen) {
    float likeness = NumberIn(kind["start"]);
    for (auto& [vehicle, weight] : kind["answers"].Members())
        likeness += NumberIn(weight) * std::log(ShareOf(vehicle, seen) + 0.001f);
    return likeness;
}
