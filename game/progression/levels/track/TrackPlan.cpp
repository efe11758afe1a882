#include "game/progression/levels/track/TrackPlan.h"
#include "game/core/MVManagers.h"
#include "game/data/GameSparksMetaSettings.h"
#include <algorithm>

static constexpr float RoomAtEnds = 200, RoomAroundLevelEnd = 30;

static std::vector<int> WrapLines(const std::vector<TrackReward>& rewards,
                                  const TrackPlan::WidthOf& widthOf) {
    constexpr float FullLine = 520;
    std::vector<int> lines{0};
    for (float total = 0; const TrackReward& reward : rewards) {
        if (total >= FullLine) {
            lines.push_back(0);
            total = 0;
        }
        ++lines.back();
        total += widthOf(reward) + TrackPlan::ButtonSpacing;
    }
    return lines;
}

static float CalculateLevelStepHeight(const TrackStop& stop) {
    return TrackPlan::LineHeight * float(stop.lines.size());
}

// Stops are evenly apart in XP, but not on the screen.
static void SetUpCurve(TrackPlan::Section& section) {
    for (const TrackStop& stop : section.stops) section.meter.Add({stop.Share(), stop.depth});
    section.meter.Add({0, section.bottom});
    section.meter.MakeLinear();
}

TrackPlan::TrackPlan(const WidthOf& widthOf) {
    auto& levels = *MVManagers::instance->mvDriverProgressionManager;
    int highest = MVManagers::Settings()->driver_progression.max_driver_progression_level;
    for (int level = std::min(highest, levels.NumberOfLevels() - 1); level >= 0; --level)
        sections.push_back(
            Measure(levels.GetLevelByIndex(level), IsEmpty() ? RoomAtEnds : sections.back().bottom, widthOf));
    std::ranges::reverse(sections);
}

TrackPlan::Section TrackPlan::Measure(const MVDriverProgressionManager::Level& level, float top,
                                      const WidthOf& widthOf) {
    Section section{.top = top};
    float depth = top;
    auto add = [&](int position) {
        TrackStop& stop = section.stops.emplace_back(TrackStop{level, position, depth, {}});
        stop.lines = WrapLines(stop.Rewards(), widthOf);
        depth += CalculateLevelStepHeight(stop);
    };
    add(TrackStop::LevelEnd);
    depth += RoomAroundLevelEnd;
    for (int step = int(level->Level_steps.size()) - 1; step >= 0; --step) add(step);
    section.bottom = depth + RoomAroundLevelEnd;
    SetUpCurve(section);
    return section;
}

float TrackPlan::Height() const { return IsEmpty() ? 0 : sections.front().bottom + RoomAtEnds; }

const TrackPlan::Section& TrackPlan::SectionOf(int level) const {
    return sections.at(size_t(std::max(std::min(level, LastLevel()), 0)));
}

int TrackPlan::LevelAt(float depth) const {
    auto found = std::ranges::partition_point(sections, [=](auto& section) { return section.top > depth; });
    return std::min(int(found - sections.begin()), LastLevel());
}

const TrackStop* TrackPlan::NextToClaim() const {
    for (const Section& section : sections)
        for (const TrackStop& stop : section.stops)
            if (stop.IsNextToClaim()) return &stop;
    return nullptr;
}
