#pragma once
#include "engine/core/WhileAlive.h"
#include "engine/scene/Object.h"
#include "game/data/races/DivisionChange.h"
#include <deque>

class DivisionChangeVisuals;
class DivisionHeader;
class Image;
class SoundSource;
class Text;

// Shows what a race has brought or cost: the points fly into the header's bar or out of it, one by one.
class DivisionPoints : public Component {
public:
    void AddToDivisionAdd(const DivisionChange& change) { _divisionAdds.push_back(change); }
    // Whether one that waits leads into another division.
    bool IsThereADivisionChange() const;
    // Plays the oldest one, if there is one.
    void ShowAddDivision();
    bool IsPlaying() const { return stageObj->IsActive(); }

    void Bttn_BreakDivisionAdd();

private:
    Routine DivisionAddIE(DivisionChange change);
    void FlyPoint(int number, bool isGain, std::function<void()> onArrived);
    void MoveBar(float current, float from, float to);
    void Close();
    Routine CloseIE(DivisionChange change);
    // Ends with the answer, or when it takes too long.
    Routine ReloadPlayerIE();
    void SetShown(bool set);

    std::deque<DivisionChange> _divisionAdds;
    RoutineHandle divisionAddCorotune;
    Latest flights, reload;
    bool isReloading = false;

    Ref<DivisionHeader> header;
    Ref<DivisionChangeVisuals> _divisionChangeVisuals;
    Ref<Image> divisionOverlay;
    Ref<Object> stageObj; // takes all touches
    Ref<Object> _divisionIcon, _sliderEnd, _sliderNegativeEnd;
    Ref<Text> addText;
    Ref<SoundSource> ss_ClickUp, ss_ClickDown, ss_MoveDivision;

    SCENE_FIELDS(header, _divisionChangeVisuals, divisionOverlay, stageObj, _divisionIcon, _sliderEnd,
                 _sliderNegativeEnd, addText, ss_ClickUp, ss_ClickDown, ss_MoveDivision)
    SCENE_OPERATIONS(Bttn_BreakDivisionAdd)
};
