#pragma once
#include "engine/core/Event.h"
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class Image;
class MVButton;
class RaceGroup;
class SoundSource;
class SpecialRaceBanner;
class Text;

// The player's division at the head of the race list, and the colours that it gives to the screen.
class DivisionHeader : public Component {
public:
    Event<> onRankChanged; // once the new one stands

    void UpdateMyRank();
    void ShowRank(int rank);
    // Slides from there to the player's rank.
    void ChangeToRank(int lastRank);
    // Shares of the division. What lies between the two is shown as a gain or a loss.
    void SetRankProgress(float current, float target);
    void SetRankProgress(float current) { SetRankProgress(current, current); }

private:
    static void Dress(MVButton& button, int rank);
    void CountPoints(float share);
    void Paint(const RaceGroup& from, const RaceGroup& to, float share);

    Ref<MVButton> _raceGroupBttn, _nextRaceGroupBttn; // each is a DivisionObj too
    Ref<Image> rankBackground, divisionOverlay, _raceBackground, _specialRaceBackground;
    Ref<SpecialRaceBanner> banner;
    Ref<Object> titleObj, _sliderBase, _sliderPositive, _sliderNegative;
    Ref<Text> pointsText;
    Ref<SoundSource> ss_MoveDivision;

    int shownRank = 0;

    SCENE_FIELDS(_raceGroupBttn, _nextRaceGroupBttn, rankBackground, divisionOverlay, _raceBackground,
                 _specialRaceBackground, banner, titleObj, _sliderBase, _sliderPositive, _sliderNegative,
                 pointsText, ss_MoveDivision)
};
