#include "game/core/MVDebug.h"
#include "engine/core/Device.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/core/threads/Background.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include "engine/ui/text/TextParser.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/Configuration.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/storage/EncryptionHelper.h"
#include "game/core/storage/IOHelpers.h"
#include "game/data/player/GSPlayer.h"
#include "game/outside/FacebookHandler.h"
#include "game/outside/FirebaseInit.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"
#include "services/platform/Analytics.h"
#include <charconv>
#include <ranges>

REGISTER_COMPONENT(MVDebug);

static constexpr size_t MaxSavedLogs = 1000;
static const char* const PrefLogFile = "mvdebug_filename";
static const char* const PrefNextUpload = "nextUploadLog";

std::string MVDebug::DebugString::TimeString() const {
    return ts_utc ? Culture::Current().Format(DateTime{*ts_utc}, "HH:mm:ss") : "NO TIME";
}

std::string MVDebug::DebugString::ToString() const {
    std::string line = TimeString() + " " + std::string(NameOf(type)) + ": " + text;
    return isError && !stack.empty() ? line + "\n" + stack : line;
}

std::string MVDebug::DebugString::ToStringRichText() const {
    std::string line = "<b>" + TimeString() + " " + std::string(NameOf(type)) + "</b>: " + Verbatim(text);
    if (!isError) return line;
    if (!stack.empty()) line += "\n<i>" + Verbatim(stack) + "</i>";
    return "<color=red>" + line + "</color>";
}

void MVDebug::OnCreated() {
    if (instance) return;
    instance = this;
    object->MakePersistent();
    if (auto stored = IOHelpers::ReadJsonObjectByPrefSetting<DebugStringCollection>(PrefLogFile))
        debugStringsCollection = std::move(*stored);
    std::string ticks = Preferences::GetText(PrefNextUpload);
    std::from_chars(ticks.data(), ticks.data() + ticks.size(), nextUpload.ticks);
    debugCurrentGUID = Guid::Random();
    debugCurrentTime = DateTime::UtcNow();
    ::Log::OnMessage().Add(this, OnEngineMessage);
    LogStart();
}

void MVDebug::LogStart() {
    const GameVersionHelper& version = GameVersionHelper::GetVersionHelper();
    Log("  ");
    Log("-- Start up Kestrow -- " + Culture::Current().ShortDate(debugCurrentTime) + " " +
        Culture::Current().Format(debugCurrentTime, "HH:mm") + " " + Device::Info().model + " " +
        version.GetVersionString());
    // The whole id signs the player in, and logs are passed on.
    if (version.isDevelopment) Log("-- DeviceID -- " + Device::UniqueId().substr(0, 8) + "…");
    Log("  ");
}

// Printed messages stay out: the log's own echo is one.
void MVDebug::OnEngineMessage(const ::Log::Message& message) {
    if (message.level == ::Log::Level::Printed) return;
    bool isError = message.level > ::Log::Level::Warning;
    Log(message.text, isError ? MVLogType::ERROR : MVLogType::LOG, isError, message.stack);
}

void MVDebug::Log(const std::string& text, MVLogType type, bool isError, const std::string& stack) {
    if (type == MVLogType::GAMESPARKSRESPONSE) return;
    DebugString entry{text, Clock::UtcTicks(), type, stack, isError};
    auto player = MVManagers::MyPlayer();
    if (player && (player->player_debug.can_open_debug || Services::Backend().isPreview) &&
        entry.IsInside(currentLogs))
        ::Log::Print(text);
    if (!instance) return;
    auto& entries = instance->debugStringsCollection.debugStrings;
    entries.push_back(std::move(entry));
    if (entries.size() > MaxSavedLogs) entries.erase(entries.begin());
    onLogChanged.Raise();
    instance->Save(false);
}

void MVDebug::DelayedLog(const std::string& text, MVLogType type, bool isError, const std::string& stack) {
    MainQueue::Post([=] {
        if (instance) Log(text, type, isError, stack);
    });
}

static Ref<MVDebug> saving; // none, or whose log is being written
static bool savesAgain = false;

// A full log takes longer than a frame has time for. No save may overtake another one.
static void SaveAside(MVDebug& debug) {
    saving = &debug;
    std::string file = IOHelpers::GetEnvironmentSpecificFilename("mvdebug.dat");
    Background::Run([=, log = debug.debugStringsCollection, folder = Folders::Data(),
                     passPhrase = Configuration::Get().encryptionPassPhrase] {
        std::string text = EncryptionHelper::EncryptString(Records::ToJson(log).ToText(), passPhrase);
        return std::optional(Files::Write(file, text, folder));
    }).Then(WhileAlive(&debug, [=, &debug](const Task<bool>& saved) {
        saving = nullptr;
        if (saved.HasValue() && saved.Value()) Preferences::SetText(PrefLogFile, file);
        if (std::exchange(savesAgain, false)) SaveAside(debug);
    }));
}

void MVDebug::Save(bool isForced) {
    if (!isForced && Clock::RealSeconds() < nextSave + 10) return;
    nextSave = Clock::RealSeconds();
    if (saving.Get() == this)
        savesAgain = true;
    else
        SaveAside(*this);
}

std::string MVDebug::LogStringsToJSON(int mask) {
    Json log = Json::MakeList();
    if (instance)
        for (auto& entry : instance->debugStringsCollection.debugStrings | std::views::reverse)
            if (entry.IsInside(mask)) log.Add(Records::ToJson(entry));
    return Json{{"log", std::move(log)}}.ToText();
}

std::string MVDebug::LogStrings(int mask) const {
    std::string lines;
    for (auto& entry : debugStringsCollection.debugStrings | std::views::reverse)
        if (entry.IsInside(mask)) lines += entry.ToString() + "\n";
    return lines;
}

void MVDebug::AddAPIRequest(const std::string& className) {
    ++APIRequestCount;
    ++APIRequestDic[className];
    onCountersChanged.Raise();
}

void MVDebug::AddGameSparksMessage(const std::string& message) {
    ++MessagesCount;
    ++messagesDic[message];
    onCountersChanged.Raise();
}

void MVDebug::SetToolbarHeader(const std::string&, const std::string& type, const std::string& id) {
    if (type.find("Player") == std::string::npos)
        Services::CrashReports().SetMetadata("last_view_" + type + "_id", id);
}

void MVDebug::SetNativeAPILoggingEnabled(bool set) {
    FacebookHandler::SetAutoLogAppEvents(set);
    FirebaseInit::SetAutoLogAppEvents(set);
}

void MVDebug::OnUpdate() {
    auto player = MVManagers::MyPlayer();
    if (!player || !player->player_debug.should_upload_log || DateTime::LocalNow() <= nextUpload) return;
    nextUpload = DateTime::LocalNow() + TimeSpan::FromHours(24);
    Preferences::SetText(PrefNextUpload, std::to_string(nextUpload.ticks));
    MVManagers::Backend().UploadPlayerLog();
}

void MVDebug::OnLowMemory() {
    Log("Low Memory. Unload Assets");
    MainQueue::Post(Assets::UnloadUnused); // once all others have let go of what they can spare
}
