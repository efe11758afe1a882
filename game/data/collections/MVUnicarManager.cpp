#include "game/data/collections/MVUnicarManager.h"
#include "engine/core/math/Random.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/races/MVRaceRequirements.h"
#include <algorithm>

MVUnicarManager::MVUnicarManager()
    : VersionedCollection({"Unicars", "unicars_filename", "unicars.dat", "serverfiles/unicars.json",
                           GameVersionHelper::GetVersionHelper().UnicarsVersion}) {
    Load();
}

void MVUnicarManager::SetUnicars(int newVersion, std::vector<Ptr<UniCar>> unicars) {
    if (!unicars.empty()) Set(newVersion, std::move(unicars));
}

void MVUnicarManager::BuildTables() {
    std::ranges::stable_sort(content, {}, [](const Ptr<UniCar>& unicar) { return unicar->Index; });
    for (size_t i = 0; i < content.size(); ++i) content[i]->listIndex = int(i);
    unicarMap.clear();
    for (auto& unicar : content)
        if (!unicar->Uni_key.empty()) unicarMap.emplace(unicar->Uni_key, unicar);
}

Ptr<UniCar> MVUnicarManager::GetUnicarByKey(const std::string& unicarKey) const {
    if (auto found = unicarMap.find(unicarKey); found != unicarMap.end()) return found->second;
    return content.empty() ? UniCar::CreatePlaceholderUnicar(unicarKey, unicarKey, unicarKey)
                           : content.front();
}

std::vector<Ptr<UniCar>> MVUnicarManager::Matching(const MVRaceRequirements* requirements) const {
    if (!requirements) return content;
    auto matching = content;
    std::erase_if(matching, [&](const Ptr<UniCar>& unicar) { return !requirements->CanUseUnicar(*unicar); });
    return matching.empty() ? content : matching;
}

Ptr<UniCar> MVUnicarManager::GetRandomUnicar(int64_t seed, const MVRaceRequirements* requirements) const {
    auto candidates = Matching(requirements);
    if (candidates.empty()) return nullptr;
    return candidates[size_t(SeededRandom(seed).Next(int(candidates.size())))];
}

Ptr<UniCar> MVUnicarManager::GetFirstMatchingUnicar(const MVRaceRequirements* requirements) const {
    auto candidates = Matching(requirements);
    return candidates.empty() ? nullptr : candidates.front();
}
