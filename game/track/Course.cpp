#include "game/track/Course.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(Course);

static constexpr double PointSpacing = 8;

static Vec2 Turned(Vec2 v, float radians) { // clockwise, seen from above
    float c = std::cos(radians), s = std::sin(radians);
    return {v.x * c + v.y * s, v.y * c - v.x * s};
}

Vec2 Course::Bend::At(double distance) const {
    if (distance < arcFrom) return glm::mix(start, entry, float((distance - from) / (arcFrom - from)));
    if (to == arcFrom) return entry;
    return center + Turned(entry - center, angle * float((distance - arcFrom) / (to - arcFrom)));
}

void Course::LayOut() {
    bends.clear();
    for (size_t i = 0; i < corners.size(); ++i) {
        const Corner& corner = corners[i];
        const Corner &last = corners[i > 0 ? i - 1 : corners.size() - 1],
                     &next = corners[(i + 1) % corners.size()];
        Vec2 in = glm::normalize(corner.at - last.at), out = glm::normalize(next.at - corner.at);
        Bend bend{.height = corner.height, .width = corner.width > 0 ? corner.width : width};
        bend.angle = std::atan2(in.y * out.x - in.x * out.y, glm::dot(in, out));
        bend.bank = std::copysign(corner.bank, bend.angle);
        bend.entry = corner.at - in * corner.radius * std::tan(std::abs(bend.angle) / 2);
        bend.center = bend.entry + Turned(in, std::copysign(Pi / 2, bend.angle)) * corner.radius;
        bend.end = bend.center + Turned(bend.entry - bend.center, bend.angle);
        bends.push_back(bend);
    }
    double distance = 0;
    Vec2 place = bends.back().end;
    for (Bend& bend : bends) {
        bend.start = std::exchange(place, bend.end);
        bend.from = distance;
        bend.arcFrom = distance += double(glm::distance(bend.start, bend.entry));
        bend.to = distance += double(std::abs(bend.angle) * glm::distance(bend.entry, bend.center));
    }
}

void Course::OnCreated() {
    LayOut();
    int count = int(std::round(bends.back().to / PointSpacing));
    std::vector<Vec3> middles;
    for (int i = 0; i < count; ++i) {
        double percent = double(i) / count, distance = percent * bends.back().to;
        Vec2 place = BendAt(distance).At(distance);
        middles.emplace_back(place.x, Blend(percent, &Bend::height), place.y);
    }
    roadPath->SetPoints(middles, true);
    if (racingLine) racingLine->SetPoints(RacingLine(middles), true);
}

const Course::Bend& Course::BendAt(double distance) const {
    auto found = std::ranges::find_if(bends, [&](auto& bend) { return distance <= bend.to; });
    return found == bends.end() ? bends.back() : *found;
}

// Evenly from the middle of one bend to the middle of the next.
float Course::Blend(double percent, float Bend::* value) const {
    double length = bends.back().to, distance = percent * length;
    auto next = std::ranges::find_if(bends, [&](auto& bend) { return distance < bend.Middle(); });
    const Bend& to = next == bends.end() ? bends.front() : *next;
    const Bend& from = next == bends.begin() ? bends.back() : next[-1];
    auto ahead = [&](double span) { return span < 0 ? span + length : span; };
    float share = float(ahead(distance - from.Middle()) / ahead(to.Middle() - from.Middle()));
    return Lerp(from.*value, to.*value, share * share * (3 - 2 * share));
}

Course::Slice Course::At(double percent) const {
    percent -= std::floor(percent);
    SplineSample sample = roadPath->At(percent);
    Quat rotation = sample.rotation * AngleAxis(-Blend(percent, &Bend::bank), Forward);
    return {sample.position, rotation * Right, rotation * Up, Blend(percent, &Bend::width) / 2};
}

float Course::CurvatureAt(double percent) const {
    double distance = (percent - std::floor(percent)) * bends.back().to;
    const Bend& bend = BendAt(distance);
    return distance <= bend.arcFrom ? 0
                                    : std::copysign(1 / glm::distance(bend.entry, bend.center), bend.angle);
}

// The way on the road that bends least: each point gives in to the stiffness of the line around it.
std::vector<Vec3> Course::RacingLine(const std::vector<Vec3>& middles) const {
    size_t count = middles.size();
    std::vector<Vec3> line = middles, sides;
    std::vector<float> offsets(count, 0), most;
    for (size_t i = 0; i < count; ++i) {
        Vec3 along = middles[(i + 1) % count] - middles[(i + count - 1) % count];
        sides.push_back(Normalized(glm::cross(Up, along)));
        most.push_back(std::max(Blend(double(i) / double(count), &Bend::width) / 2 - margin, 0.0f));
    }
    constexpr int Rounds = 3000;
    constexpr float Yielding = 0.1f;
    for (int round = 0; round < Rounds; ++round)
        for (size_t i = 0; i < count; ++i) {
            auto at = [&](size_t steps) -> const Vec3& {
                size_t place = i + count + steps - 2;
                while (place >= count) place -= count; // dividing would take most of the time
                return line[place];
            };
            Vec3 strain = at(0) - 4.0f * at(1) + 6.0f * at(2) - 4.0f * at(3) + at(4);
            offsets[i] = std::clamp(offsets[i] - Yielding * glm::dot(strain, sides[i]), -most[i], most[i]);
            line[i] = middles[i] + sides[i] * offsets[i];
        }
    return line;
}
