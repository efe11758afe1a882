#pragma once
#include "game/data/cars/UniCar.h"
#include "game/data/collections/VersionedCollection.h"

struct MVRaceRequirements;

// The static car types.
class MVUnicarManager : public VersionedCollection<std::vector<Ptr<UniCar>>> {
public:
    MVUnicarManager();

    void SetUnicars(int newVersion, std::vector<Ptr<UniCar>> unicars);
    // Empty until a copy is loaded.
    const std::vector<Ptr<UniCar>>& UnicarList() const { return content; }

    bool HasUnicar(const std::string& unicarKey) const { return unicarMap.contains(unicarKey); }
    // The first car type stands in for an unknown one; never none.
    Ptr<UniCar> GetUnicarByKey(const std::string& unicarKey) const;
    // The same for one seed on every machine. Any car type when none meets the requirements.
    Ptr<UniCar> GetRandomUnicar(int64_t seed, const MVRaceRequirements* requirements) const;
    Ptr<UniCar> GetFirstMatchingUnicar(const MVRaceRequirements* requirements) const;

protected:
    void BuildTables() override;

private:
    std::vector<Ptr<UniCar>> Matching(const MVRaceRequirements* requirements) const;

    std::unordered_map<std::string, Ptr<UniCar>> unicarMap;
};
