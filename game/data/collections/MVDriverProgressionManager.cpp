#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/collections/MVUnicarManager.h"
#include <algorithm>

using Step = MetadataCollectionDriverProgressionLevelStep;

bool GameMetadataCollectionDriverProgressionLevel::ContainsStep(int step) const {
    return std::ranges::find(Level_steps, step, &Step::Step) != Level_steps.end();
}

float GameMetadataCollectionDriverProgressionLevel::XPPercentForStep(int step) const {
    auto found = std::ranges::find(Level_steps, step, &Step::Step);
    if (found == Level_steps.end()) return 0;
    return float(found - Level_steps.begin() + 1) / float(Level_steps.size() + 1);
}

MVDriverProgressionManager::MVDriverProgressionManager()
    : VersionedCollection({"DriverProgressionLevels", "driverprogression_filename", "driverprogression.dat",
                           "serverfiles/driverprogression.json",
                           GameVersionHelper::GetVersionHelper().DriverProgressionVersion}) {
    Load();
}

void MVDriverProgressionManager::SetDriverProgressionLevels(int newVersion, std::vector<Level> levels) {
    if (levels.empty()) return;
    std::ranges::stable_sort(levels, {}, [](const Level& level) { return level->Level; });
    Set(newVersion, std::move(levels));
}

MVDriverProgressionManager::Level MVDriverProgressionManager::GetLevelByIndex(int index) const {
    return index >= 0 && index < NumberOfLevels() ? content[size_t(index)] : nullptr;
}

void MVDriverProgressionManager::BuildTables() {
    workshopLevels.clear();
    for (auto& level : content) {
        if (!level->Level_rewards) continue;
        for (auto& reward : level->Level_rewards->Rewards) {
            int workshop = reward.Workshop.value_or(-1), unlocks = reward.UnicarIDUnlock.value_or(-1);
            if (workshop != -1 && unlocks != -1 && !workshopLevels.contains(workshop))
                workshopLevels[workshop] = unlocks;
        }
    }
}

int MVDriverProgressionManager::GetWorkshopLevelByUnicarIndex(int unicarIndex) const {
    for (auto& [workshop, unlocks] : workshopLevels)
        if (unlocks >= unicarIndex) return workshop;
    return -1;
}

std::vector<std::string> MVDriverProgressionManager::GetUnicarsInWorkshopLevel(int workshopLevel) const {
    int lower = workshopLevel < 2 ? 0 : workshopLevels.at(workshopLevel - 1);
    int upper = workshopLevels.at(workshopLevel);
    std::vector<std::string> keys;
    for (auto& unicar : MVManagers::instance->mvUnicarManager->UnicarList())
        if (unicar->Index > lower && unicar->Index < upper) keys.push_back(unicar->Uni_key);
    return keys;
}
