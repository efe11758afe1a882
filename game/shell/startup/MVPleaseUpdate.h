#pragma once
#include "engine/scene/Component.h"
#include "game/core/Broadcasts.h"

class MVSupport;
class Text;

// Where the game stops when it may not be played on, and says why. While the service is away, it goes on by
// itself as soon as that is back.
class MVPleaseUpdate : public Component, public ILocalizationChanged {
public:
    void Bttn_Update();
    void Bttn_Background();
    void Bttn_Support();

    void OnLocalizationChanged() override { ShowReason(); }
    void OnStarted() override;

private:
    void ShowState();
    void ShowReason();
    Routine WaitForService();
    static void ShowBanned();
    void ShowOutdated();

    double _nextCheck = 0; // the last check, or the start of the wait
    Ref<Text> _killSwitchText;
    Ref<Object> _update_bttn;
    Ref<MVSupport> _support;

    SCENE_FIELDS(_killSwitchText, _update_bttn, _support)
    SCENE_OPERATIONS(Bttn_Update, Bttn_Background, Bttn_Support)
};
