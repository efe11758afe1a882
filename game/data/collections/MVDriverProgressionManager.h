#pragma once
#include "game/data/collections/CollectionRecords.h"
#include "game/data/collections/VersionedCollection.h"

// A driver level: the XP it spans, the rewards of its steps, and those of completing it.
struct GameMetadataCollectionDriverProgressionLevel {
    int Level = 0;
    int Xp_to_next_level = 0;
    int Total_xp = 0; // at which the level ends
    Ptr<MetadataCollectionDriverProgressionLevelStep> Level_rewards;
    std::vector<MetadataCollectionDriverProgressionLevelStep> Level_steps;

    bool ContainsStep(int step) const;
    // How far into the level the step lies, 0 to 1.
    float XPPercentForStep(int step) const;
    float BaseLevelXP() const { return float(Total_xp - Xp_to_next_level); }
    float GetXPBetweenSteps() const { return float(Xp_to_next_level) / float(Level_steps.size() + 1); }

    FIELDS(Level, Xp_to_next_level, Total_xp, Level_rewards, Level_steps)
};

// The levels that a driver rises through, and the car types that each workshop level opens.
class MVDriverProgressionManager
    : public VersionedCollection<std::vector<Ptr<GameMetadataCollectionDriverProgressionLevel>>> {
public:
    using Level = Ptr<GameMetadataCollectionDriverProgressionLevel>;

    MVDriverProgressionManager();

    void SetDriverProgressionLevels(int newVersion, std::vector<Level> levels);
    const std::vector<Level>& DriverProgressionLevels() const { return content; }
    int NumberOfLevels() const { return int(content.size()); }
    // None outside the list.
    Level GetLevelByIndex(int index) const;

    // By workshop level, in the order in which players reach them: the index up to which car types are open.
    const OrderedMap<int, int>& WorkshopLevelDictionary() const { return workshopLevels; }
    // -1 when no level opens it.
    int GetWorkshopLevelByUnicarIndex(int unicarIndex) const;
    std::vector<std::string> GetUnicarsInWorkshopLevel(int workshopLevel) const;

protected:
    void BuildTables() override;

private:
    OrderedMap<int, int> workshopLevels;
};
