#pragma once
#include "engine/core/time/Clock.h"
#include "engine/scene/Component.h"

class DebugLogView;
class InputReceiver;
class Text;

// The hidden panel for testers: the log, the backend's counters, and a menu of actions. The game stands still
// while it is open.
class DebugPanel : public Component {
public:
    static inline Ref<DebugPanel> instance;

    static bool IsOpen();

    void AddBug();
    void OnCloseBug();
    void Bttn_ShowLogScreen() { ShowPage(true); }
    void Bttn_ShowGameSparksScreen() { ShowPage(false); }
    void Bttn_ToggleBurgerMenu();
    void Bttn_ToggleFPS();

    void OnCreated() override;
    void OnLateUpdate() override;
    void OnDestroyed() override { Clock::Hold(false); }

private:
    void ShowPage(bool isLog);
    void ShowStatus();
    static std::string GameSparksText();

    double lastBug = -1;                               // real time
    bool isLogStale = false, areCountersStale = false; // however often they change, written once a frame

    Ref<Object> bugObj, burgerMenuObj, _logScreen, _gameSparksScreen, _fpsCounter;
    Ref<InputReceiver> debugRayCaster;
    Ref<DebugLogView> logView;
    Ref<Text> _gameSparksText, _isOnline_Text, _durable_Text, _version_Text;

    SCENE_FIELDS(bugObj, burgerMenuObj, _logScreen, _gameSparksScreen, _fpsCounter, debugRayCaster, logView,
                 _gameSparksText, _isOnline_Text, _durable_Text, _version_Text)
    SCENE_OPERATIONS(OnCloseBug, Bttn_ShowLogScreen, Bttn_ShowGameSparksScreen, Bttn_ToggleBurgerMenu,
                     Bttn_ToggleFPS)
};

// "True", "False", or nothing when it is not known.
inline std::string TruthText(std::optional<bool> truth) { return !truth ? "" : *truth ? "True" : "False"; }
