/*
 * Opens and closes the debug panel and keeps its texts up to date. MVDebug's change events only
 * set stale flags; OnLateUpdate then rewrites the marked texts while the panel is open, so changes
 * made while it is closed wait for the next opening. AddBug holds the clock and OnCloseBug lets it
 * go, so the two must stay paired.
 */
#include "game/shell/debug/DebugPanel.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/InputReceiver.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextParser.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/shell/debug/DebugLogView.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"

REGISTER_COMPONENT(DebugPanel);

void DebugPanel::OnCreated() {
    instance = this;
    object->MakePersistent();
    MVDebug::onLogChanged.Add(this, [this] { isLogStale = true; });
    MVDebug::onCountersChanged.Add(this, [this] { areCountersStale = true; });
}

bool DebugPanel::IsOpen() { return instance && instance->bugObj->IsActive(); }

void DebugPanel::AddBug() {
    logView->CreateFilter();
    burgerMenuObj->SetActive(false);
    // Refuses to open again within a second of the last opening, even if the panel was closed in
    // between. lastBug starts at -1, so the first call passes even at time 0.
    if (Clock::RealSeconds() < lastBug + 1 || IsOpen()) return;
    debugRayCaster->SetEnabled(true);
    _version_Text->SetText(GameVersionHelper::GetVersionHelper().GetVersionString());
    isLogStale = areCountersStale = true;
    lastBug = Clock::RealSeconds();
    bugObj->SetActive(true);
    Clock::Hold(true);
}

void DebugPanel::OnCloseBug() {
    // Keeps a repeated close from releasing the clock a second time.
    if (!IsOpen()) return;
    logView->Shrink();
    bugObj->SetActive(false);
    debugRayCaster->SetEnabled(false);
    burgerMenuObj->SetActive(false);
    Clock::Hold(false);
}

// Marks the chosen page stale, so the next OnLateUpdate writes it anew even if nothing has
// changed.
void DebugPanel::ShowPage(bool isLog) {
    _logScreen->SetActive(isLog);
    _gameSparksScreen->SetActive(!isLog);
    burgerMenuObj->SetActive(false);
    (isLog ? isLogStale : areCountersStale) = true;
}

void DebugPanel::Bttn_ToggleBurgerMenu() { burgerMenuObj->SetActive(!burgerMenuObj->IsActive()); }

void DebugPanel::Bttn_ToggleFPS() {
    if (_fpsCounter) _fpsCounter->SetActive(!_fpsCounter->IsActive());
}

void DebugPanel::OnLateUpdate() {
    if (!IsOpen()) return;
    ShowStatus();
    // The flag is cleared before the redraw, so an entry logged during it marks the text stale
    // again for the next frame.
    if (std::exchange(isLogStale, false)) logView->Redraw();
    if (std::exchange(areCountersStale, false)) _gameSparksText->SetText(GameSparksText());
}

// Not tied to the stale flags: written on each frame while the panel is open. The online state
// stays blank until MVManagers exists.
void DebugPanel::ShowStatus() {
    _isOnline_Text->SetText(
        "Online :" + (MVManagers::instance ? TruthText(MVManagers::Backend().IsOnlineAndConnected()) : ""));
    _durable_Text->SetText(FillText("Durable :{0}\nTotal request: {1}",
                                    Services::Backend().durableQueue.size(), MVDebug::APIRequestCount));
}

static std::string CountLines(const std::map<std::string, int>& counts) {
    std::string lines;
    // The map keeps the names sorted; a count of 3 for "A" gives the line "A 3".
    for (auto& [name, count] : counts) lines += Verbatim(name) + " " + std::to_string(count) + "\n";
    return lines;
}

std::string DebugPanel::GameSparksText() {
    const BackendSdk& sdk = Services::Backend();
    std::string text = "<b>API Requests:</b>\n" + CountLines(MVDebug::APIRequestDic);
    text += FillText("<b>\n\n\nDurableQueueCount: {0} RequestQueueCount: {1}\nDurableDrainInterval: {2} "
                     "DurableConcurrentRequests: {3}\nDurableQueueLoaded: {4} DurableQueueRunning: {5}\n</b>",
                     sdk.durableQueue.size(), sdk.requestQueueCount, sdk.durableDrainInterval,
                     sdk.durableConcurrentRequests, TruthText(sdk.isDurableQueueLoaded),
                     TruthText(sdk.isDurableQueueRunning));
    // A queued request without an event key still gets its line, a blank one.
    for (const BackendRequest& request : sdk.durableQueue)
        text += Verbatim(request.data["eventKey"].Text().value_or("")) + "\n";
    return text + FillText("<b>\n\n\nTotal Messages: {0}\n</b>", MVDebug::MessagesCount) +
           CountLines(MVDebug::messagesDic);
}
