#pragma once
#include "engine/scene/Component.h"

class DivisionHeader;
class DivisionObj;
class DivisionWheel;
class Image;
class RaceGroup;
class SoundSource;
class TextureImage;

// Celebrates a new division: between two bars a wheel spins up, and rolls away from the cars and the badge.
class DivisionChangeVisuals : public Component {
public:
    // From the moment that the race list takes a change until the exit begins.
    static inline bool DivisionChangeInProgress = false;
    // Also while one still waits.
    static bool IsDivisionChangeInProgress();

    // The player's record has the new rank.
    void ShowDivisionChangeVisuals(int oldRank);
    bool InProgress() const { return _inProgress; }

    void Bttn_SkipDivision();

    void OnDestroyed() override { DivisionChangeInProgress = false; }

private:
    void CreateLineUp(const RaceGroup& group);
    void Reveal();
    void EndDivisionChange();
    // 0: across the screen; 1: beside it.
    void SlideBars(float out);
    void PlaySwipe(float pitch);

    bool _inProgress = false;
    int _oldRank = -1;
    Ref<Object> _currentRaceGroupLayout;

    Ref<DivisionHeader> header;
    Ref<Image> _barUpper, _barLower, _backgroundImage; // each bar lies in its mask
    Ref<Object> _divisionBox, _divisionMask;
    Ref<DivisionObj> _divisionObj;
    Ref<TextureImage> _rawImageWheel, _rawImageDivision;
    Ref<DivisionWheel> wheel;
    Ref<SoundSource> ss_Division, ss_Swipe;

    SCENE_FIELDS(header, _barUpper, _barLower, _backgroundImage, _divisionBox, _divisionMask, _divisionObj,
                 _rawImageWheel, _rawImageDivision, wheel, ss_Division, ss_Swipe)
    SCENE_OPERATIONS(Bttn_SkipDivision)
};
