#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Assets.h"

class Template;

// The look of a division. Its file gives one colour, which the others follow.
class RaceGroup : public Asset {
public:
    static constexpr int maxDefinedRacegroups = 13; // that have a name, a look and items

    // The division of a rank, among those that the backend has and the game can name.
    static int TranslateRaceRank(int rank);
    static const RaceGroup& OfRank(int rank);
    static std::string NameOfRank(int rank);

    void SetColors(const Color& color);

    Color raceGroupColor, raceGroupColorLighter, raceGroupColorDarker, raceGroupColorButtonBackground;
    AssetLink<Template> layoutTemplate; // its line-up of cars

private:
    template <class, class> friend class SceneClassOf;
    template <class V> void VisitSceneFields(V& visit) {
        FOR_EACH(VISIT_FIELD, raceGroupColor, layoutTemplate)
        SetColors(raceGroupColor);
    }
};
