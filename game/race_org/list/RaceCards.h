#pragma once
#include "engine/scene/assets/Template.h"
#include "game/race_org/list/SpecialRaceBanner.h"
#include "game/ui/TooltipsHandler.h"

class MVRaceList;
class RaceGroup;
class RaceTokenButton;
struct MVRace;

// A card for each listed race, in one area for normal races and one for special ones. Each area shows its
// first few; the others wait for their turn.
class RaceCards : public Component {
public:
    void Build(const std::vector<Ptr<MVRace>>& races, const RaceGroup& raceGroup);
    void Clear();
    void Remove(const std::string& raceID);

    // What the banner is to tell.
    const SpecialRaces& Specials() const { return specials; }
    bool ShowsAsOpen(const std::string& raceID) const;
    // Points at the clock of the first open race, once the player has driven that; only the first time.
    void ShowRaceTimePopup() const;
    // The cards below the first open one make room for it.
    void ShowBelowFirst(TooltipsHandler::Tooltip& hint) const;

private:
    RaceTokenButton* FirstOpen() const;
    void EnableRaces();
    bool AdmitSpecial(const MVRace& race);

    Ref<MVRaceList> raceList;
    AssetPtr<Template> cardTemplate;
    Ref<Object> normalArea, specialArea, hintRoom;

    std::vector<Ref<RaceTokenButton>> cards; // in the order of the list
    SpecialRaces specials;
    bool popinElements = true;

    SCENE_FIELDS(raceList, cardTemplate, normalArea, specialArea, hintRoom)
};
