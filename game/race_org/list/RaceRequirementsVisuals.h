#pragma once
#include "engine/scene/Component.h"

class Image;
class Text;
struct MVRaceRequirements;

// Which cars a race admits, in a row: tags by name, car types by logo. What is excluded is struck out.
class RaceRequirementsVisuals : public Component {
public:
    // What finds no slot is left out.
    void SetRequirement(const MVRaceRequirements& race);
    virtual void SetGrayedOut(bool set);

private:
    void ShowTags(const MVRaceRequirements& race);
    void ShowLogos(const MVRaceRequirements& race);
    void ShrinkToFit();

    Ref<Object> _requirementsRow; // as wide as its slots; its parent is the room for it
    std::vector<Ref<Image>> _unicarLogos;
    std::vector<Ref<Text>> _requirementsTexts;
    std::vector<Ref<Object>> _unicarLogosUnavailable, _requirementsTextsUnavailable; // one for each slot

    SCENE_FIELDS(_requirementsRow, _unicarLogos, _requirementsTexts, _unicarLogosUnavailable,
                 _requirementsTextsUnavailable)
};
