#include "services/street/CarKinds.h"
#include "engine/core/math/Random.h"
#include "engine/files/Files.h"
#include "engine/render/pictures/Photo.h"
#include "services/backend/Values.h"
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

CarKinds::CarKinds(const std::filesystem::path& folder)
    : network(folder), table(Json::Parse(Files::ReadText("kinds.json", folder).value_or("")).value()) {}

std::string CarKinds::FindType(const Picture& photo, SeededRandom& random) const {
    constexpr float Enough = 0.3f;
    const Picture whole = PhotoFrame::Without(photo);
    Shares seen = network.Look(whole);
    if (Total(seen) <= Enough) // it may be far away
        seen = network.Look(Photo::Middle(whole, whole.width / 2, whole.height / 2));
    if (Total(seen) <= Enough) return "";
    int lot = random.Next(100);
    for (auto& [type, lots] : FindLine(seen)["cars"].Members())
        if ((lot -= lots.Int().value()) < 0) return type;
    return "";
}

const Json& CarKinds::FindLine(const Shares& seen) const {
    for (const Json& line : table["named"].Items()) {
        float share = 0;
        for (const Json& vehicle : line["answers"].Items()) share += ShareOf(*vehicle.Text(), seen);
        if (share > Real(line, "above")) return line;
    }
    return *std::ranges::max_element(table["kinds"].Items(), {},
                                     [&](const Json& kind) { return Likeness(kind, seen); });
}

float CarKinds::Likeness(const Json& kind, const Shares& seen) {
    float likeness = float(Real(kind, "start"));
    for (auto& [vehicle, weight] : kind["answers"].Members())
        likeness += float(*weight.Number()) * std::log(ShareOf(vehicle, seen) + 0.001f);
    return likeness;
}
