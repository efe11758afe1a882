#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class ScrollView;
class ShowRaceParticipant;
class SoundSource;
class Template;
class Text;
class ToolboxCredit;
struct GenericReward;
struct MVRace;

// The final ranking of a race: the player's row climbs from the bottom to its place, and the prize is opened.
class ShowRaceOverr : public Component {
public:
    void ShowRaceOver(const Ptr<MVRace>& race);
    // Whether the prize of that race would still come in time for the end of the climb.
    bool AwaitsRewardOf(const MVRace& race) const { return isRewardAwaited && &*currentRace == &race; }
    void SetRaceReward(const Ptr<GenericReward>& reward);
    // False when it has nothing to open.
    static bool OpenReward(const Ptr<GenericReward>& reward, const Ptr<ToolboxCredit>& credit = {});

    void OnDisabled() override;

private:
    void CreateRows();
    void SetLaidOut(bool set);
    Routine ShowRaceOverIE();
    Routine MovePlayerUp();
    Routine RevealTimesIE();
    Routine WaitForRewardIE();
    Routine CounterMoveGraphics();
    Routine CheckForSkip();
    // With the player at that place, from 0.
    int PlaceOf(int row, int playerPlace) const;
    float HeightOf(int row, int playerPlace) const;
    void MoveRows(int from, int to, float seconds);
    void NumberRows(int from, int to);

    Ref<Text> date_text;
    std::vector<Ref<Text>> raceNames_texts;
    AssetPtr<Template> raceParticipantTemplate;
    Ref<ScrollView> scrollRect;
    Ref<Object> participantParent; // its content: a column that fits its rows
    Ref<Object> backButtonObj;
    Ref<SoundSource> ss_MoveUp;

    Ptr<MVRace> currentRace;
    std::vector<Ref<ShowRaceParticipant>> gameDoneRaceParticipants; // the winner's first
    std::vector<float> finalHeights;                                // of these rows
    int endSpot = -1;                                               // the player's; -1 without an entry
    Ptr<GenericReward> playerReward;
    Ptr<ToolboxCredit> rewardCredit;
    bool isRewardAwaited = false, pressedSkip = false;

    SCENE_FIELDS(date_text, raceNames_texts, raceParticipantTemplate, scrollRect, participantParent,
                 backButtonObj, ss_MoveUp)
};
