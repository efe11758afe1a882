#pragma once
#include "engine/core/math/Curve.h"
#include "game/progression/levels/track/TrackStop.h"
#include <functional>

// Where everything lies on the track of driver levels, as depths below its top. It is known before anything
// is built, so nothing moves when parts of the track come and go.
class TrackPlan {
public:
    static constexpr float LineHeight = 160, ButtonSpacing = 24;

    struct Section {
        float top = 0, bottom = 0;
        std::vector<TrackStop> stops; // from the top: the level's end, then its steps
        Curve meter;                  // the depth for a share of the level's XP

        int Number() const { return stops.front().level->Level; }
        // Anchored to the top of the track.
        float GetYPosForXpAmount(float amount) const { return -meter.At(amount); }
    };
    using WidthOf = std::function<float(const TrackReward&)>;

    TrackPlan() = default;
    // The levels of the game's data, up to the highest that can be reached.
    explicit TrackPlan(const WidthOf& widthOf);

    bool IsEmpty() const { return sections.empty(); }
    int LastLevel() const { return int(sections.size()) - 1; }
    float Height() const;
    // Beyond the ends of the track, both answer with the level at that end.
    const Section& SectionOf(int level) const;
    int LevelAt(float depth) const;
    // None when nothing waits.
    const TrackStop* NextToClaim() const;

private:
    static Section Measure(const MVDriverProgressionManager::Level& level, float top, const WidthOf& widthOf);

    std::vector<Section> sections; // by level
};
