#pragma once
#include <functional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

// Two services count what players do. Nothing is ever read back.
class Analytics {
public:
    using Value = std::variant<bool, int64_t, double, std::string>;
    using Parameters = std::vector<std::pair<std::string, Value>>; // in order

    virtual ~Analytics() = default;

    // "Available", or the name of what is wrong. Answers on ANOTHER thread.
    virtual void CheckDependencies(std::function<void(const std::string& status)> callback) = 0;
    virtual void SetCollection(bool on) = 0;
    virtual void SetSessionTimeout(double minutes) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetScreen(const std::string& name) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    virtual void LogEvent(const std::string& name, const Parameters& parameters) = 0;

    // The second service.
    virtual void SetCustomUserId(const std::string& id) = 0;
    virtual void SendCustomEvent(const std::string& name, const Parameters& parameters) = 0;
};

// Tells which advertisement brought a player. Never started in development builds.
class Attribution {
public:
    virtual ~Attribution() = default;

    virtual void Start() = 0;
    virtual void SetLeastTimeBetweenSessions(int seconds) = 0;
};

class CrashReports {
public:
    virtual ~CrashReports() = default;

    // Goes along with a report of a crash.
    virtual void SetMetadata(const std::string& key, const std::string& value) = 0;
};
