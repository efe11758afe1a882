#pragma once
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/time/DateTime.h"
#include "engine/files/Guid.h"
#include "engine/scene/Component.h"
#include "game/core/CallbackOrders.h"
#include <map>

// Kinds of log entries, as bits.
enum class MVLogType {
    NONE = 0,
    ERROR = 1,
    EXCEP = 2,
    LOG = 4,
    GS = 8,
    IS = 16,
    FIREB = 32,
    SETTINGS = 64,
    SAVELOAD = 128,
    IAP = 256,
    CAR = 512,
    SCAN = 1024,
    GSTRACE = 2048,
    SOCIAL = 4096,
    GAMESPARKSRESPONSE = 8192 // never kept
};
ENUM_NAMES(MVLogType, NONE, ERROR, EXCEP, LOG, GS, IS, FIREB, SETTINGS, SAVELOAD, IAP, CAR, SCAN, GSTRACE,
           SOCIAL, GAMESPARKSRESPONSE)

// The game's own log. It outlives the run and is uploaded when the backend asks for it.
class MVDebug : public Component {
public:
    struct DebugString {
        std::string text;
        std::optional<int64_t> ts_utc; // ticks
        MVLogType type = MVLogType::LOG;
        std::string stack;
        bool isError = false;

        std::string TimeString() const;
        std::string ToString() const;
        std::string ToStringRichText() const;
        // All of its bits must be in the mask.
        bool IsInside(int mask) const { return (int(type) & mask) == int(type); }

        FIELDS(text, ts_utc, type, stack, isError)
    };
    struct DebugStringCollection {
        std::vector<DebugString> debugStrings; // oldest first

        FIELDS(debugStrings)
    };
    // What the backend lets the player do.
    struct PlayerDebug {
        bool can_open_debug = false, can_scan_unlimited = false, should_upload_images = false,
             should_upload_log = false;

        FIELDS(can_open_debug, can_scan_unlimited, should_upload_images, should_upload_log)
    };

    static constexpr int CallbackOrder = CallbackOrders::MVDebug;
    static constexpr int defaultLog = 6143; // all but GSTRACE and GAMESPARKSRESPONSE

    static inline Ref<MVDebug> instance;
    static inline bool enableDebug = false;
    static inline int currentLogs = defaultLog; // what the console and the debug panel show
    // The log session: one for each run.
    static inline Guid debugCurrentGUID;
    static inline DateTime debugCurrentTime;
    // For the debug panel.
    static inline int APIRequestCount = 0, MessagesCount = 0;
    static inline std::map<std::string, int> APIRequestDic, messagesDic;

    static inline Event<> onLogChanged, onCountersChanged;

    DebugStringCollection debugStringsCollection;

    static void Log(const std::string& text, MVLogType type = MVLogType::LOG, bool isError = false,
                    const std::string& stack = "");
    // Any thread; the entry is made in the next frame.
    static void DelayedLog(const std::string& text, MVLogType type = MVLogType::LOG, bool isError = false,
                           const std::string& stack = "");

    // Entries inside the mask, newest first: as an upload, and a line each.
    static std::string LogStringsToJSON(int mask);
    std::string LogStrings(int mask) const;
    // Unforced, at most every 10 seconds.
    void Save(bool isForced);

    static void AddAPIRequest(const std::string& className);
    static void AddGameSparksMessage(const std::string& message);
    // Crash reports tell which item was viewed last.
    static void SetToolbarHeader(const std::string& name, const std::string& type, const std::string& id);
    static void SetNativeAPILoggingEnabled(bool set);

    void OnCreated() override;
    void OnUpdate() override;
    void OnLowMemory() override;

private:
    void LogStart();
    static void OnEngineMessage(const ::Log::Message& message);

    DateTime nextUpload;   // local time
    double nextSave = -10; // when the log was last saved
};
