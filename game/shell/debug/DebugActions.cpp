#include "game/shell/debug/DebugActions.h"
#include "engine/files/Files.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Object.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include "game/shell/debug/DebugPanel.h"
#include "game/shell/debug/SubmitBug.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/popups/MVSupport.h"
#include "game/visuals/stages/CaptureCarImages.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"
#include "services/platform/NativeHelpers.h"

REGISTER_COMPONENT(DebugActions);

void DebugActions::Bttn_Feedback() {
    if (!MVManagers::instance) return;
    SubmitBug::OpenBugLink();
    MVManagers::Backend().UploadPlayerLog();
}

void DebugActions::Bttn_ExportLog() {
    auto player = MVManagers::MyPlayer();
    std::string log = MVDebug::instance->LogStrings(MVDebug::defaultLog);
    Services::NativeHelpers().Share("Kestrow Log. PlayerID " + (player ? player->PlayerDisplayName() : ""),
                                    log);
    Services::NativeHelpers().CopyToClipboard(log);
}

void DebugActions::Bttn_ClearMessagesAndView() {
    MVDebug::instance->debugStringsCollection.debugStrings.clear();
    MVDebug::instance->Save(true);
    MVDebug::onLogChanged.Raise();
}

void DebugActions::Ask(const char* headline, const char* text, const char* answer,
                       std::function<void()> action) {
    DebugPanel::instance->OnCloseBug();
    MVMessage::ShowQuestion(headline, text)
        .AddButton(answer, std::move(action), ButtonStyle::SMALL)
        .AddButton("Back", {}, ButtonStyle::NORMAL)
        .SetForceMessage(true)
        .SetMessageIcon(MessageIcons::ALPHA)
        .EnqeueMVMessageInstance();
}

void DebugActions::Bttn_DeleteLocalFiles() {
    if (!MVManagers::instance) return;
    Ask("Delete local files",
        "This will delete all locally saved files (not any progress). Use this in case of errors to get "
        "newest files local.\n Please reopen Kestrow after this.",
        "Delete", DeleteLocalFiles);
}

void DebugActions::DeleteLocalFiles() {
    CaptureCarImages::ResetAllSavedImages();
    MVSceneloader::ClearSceneLoaderCount();
    for (const std::string& name : Files::List("", "*")) Files::Delete(name);
}

void DebugActions::Bttn_SkipOnboarding() {
    Ask("Skip Onboarding",
        "This will skip the onboarding process. You will not get any cars or bonuses given in the "
        "onboarding.",
        "Skip", [] {
            MVManagers::Backend().onboarding->SkipOnboarding(
                [] { MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby); });
        });
}

void DebugActions::Bttn_ResetDriverProgression() {
    Ask("Reset DriverProgression",
        "This will <b>delete</b> your driver progression and set your XP to 0. Use this to reset a players "
        "progression.\n Please reopen Kestrow after this.",
        "Reset", [] { MVManagers::Backend().progression->ResetDriverProgression(); });
}

void DebugActions::Bttn_OpenRecoveryTap() {
    DebugPanel::instance->OnCloseBug();
    // What is on the screen belongs to the player who has left.
    MVSupport::OpenRecoveryCode([] { MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby); });
}

void DebugActions::Bttn_SendCheckConnection() {
    if (MVManagers::instance) MVManagers::Backend().CheckConnection();
}

void DebugActions::Bttn_GSUpdatePlayerDetails() {
    if (MVManagers::instance) MVManagers::Backend().playerLoad->UpdatePlayerDetails();
}

void DebugActions::Bttn_GSDisconnect() { Services::Backend().Disconnect(); }

void DebugActions::Bttn_GSShutdown() {
    hasShutDown |= std::exchange(MVManagers::shouldReconnect, false);
    Services::Backend().Disconnect();
}

// A game that was locked for another reason stays so.
void DebugActions::Bttn_GSReconnect() {
    if (std::exchange(hasShutDown, false)) MVManagers::shouldReconnect = true;
    if (MVManagers::shouldReconnect) Services::Backend().Connect();
}

void DebugActions::Bttn_ClearUnloadedAssets() { Lifecycle::TellAll(&Component::OnLowMemory); }

void DebugActions::Bttn_ProvokeNullReferenceException() {
    Ref<Object> none;
    none->SetActive(true);
}
