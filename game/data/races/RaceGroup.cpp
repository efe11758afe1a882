#include "game/data/races/RaceGroup.h"
#include "engine/scene/assets/Template.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/BackendSettings.h"
#include "game/data/colors/ColorExtension.h"
#include "game/data/colors/ColorHandler.h"
#include <algorithm>

REGISTER_ASSET(RaceGroup);

int RaceGroup::TranslateRaceRank(int rank) {
    auto& settings = MVManagers::Backend().backendSettingsForGameSparks; // none before the first sign-in
    int divisions = settings ? settings->Divisions.NumberOfDivisions : maxDefinedRacegroups;
    return std::max(0, std::min({rank, divisions - 1, maxDefinedRacegroups - 1}));
}

const RaceGroup& RaceGroup::OfRank(int rank) {
    auto& groups = MVManagers::instance->colorHandler->raceGroupColors;
    return *groups.at(size_t(TranslateRaceRank(rank)) % groups.size());
}

std::string RaceGroup::NameOfRank(int rank) {
    return Localized("race_group_" + std::to_string(TranslateRaceRank(rank)));
}

void RaceGroup::SetColors(const Color& color) {
    raceGroupColor = color;
    raceGroupColorDarker = Lerp(color, Color(0, 0, 0), 0.15f);
    raceGroupColorLighter = Lerp(color, Color(1, 1, 1), 0.4f);
    auto [h, s, v] = ColorExtension::ColorToHSV(raceGroupColorLighter);
    raceGroupColorButtonBackground = ColorExtension::ColorFromHSV(h, Clamp01(s - 0.14f), Clamp01(v - 0.19f));
}
