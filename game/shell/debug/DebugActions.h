#pragma once
#include "engine/scene/Component.h"

// The debug panel's actions on the game itself: its log, its files, the player and the connection.
class DebugActions : public Component {
public:
    void Bttn_Feedback();
    void Bttn_ExportLog();
    void Bttn_ClearMessagesAndView();
    void Bttn_DeleteLocalFiles();
    void Bttn_SkipOnboarding();
    void Bttn_ResetDriverProgression();
    void Bttn_OpenRecoveryTap();
    void Bttn_SendCheckConnection();
    void Bttn_GSUpdatePlayerDetails();
    void Bttn_GSDisconnect();
    // Unlike after a disconnect, the game does not connect again by itself.
    void Bttn_GSShutdown();
    void Bttn_GSReconnect();
    void Bttn_ClearUnloadedAssets();
    void Bttn_ProvokeNullReferenceException();

private:
    static void Ask(const char* headline, const char* text, const char* answer, std::function<void()> action);
    static void DeleteLocalFiles();

    bool hasShutDown = false;

    SCENE_OPERATIONS(Bttn_Feedback, Bttn_ExportLog, Bttn_ClearMessagesAndView, Bttn_DeleteLocalFiles,
                     Bttn_SkipOnboarding, Bttn_ResetDriverProgression, Bttn_OpenRecoveryTap,
                     Bttn_SendCheckConnection, Bttn_GSUpdatePlayerDetails, Bttn_GSDisconnect, Bttn_GSShutdown,
                     Bttn_GSReconnect, Bttn_ClearUnloadedAssets, Bttn_ProvokeNullReferenceException)
};
