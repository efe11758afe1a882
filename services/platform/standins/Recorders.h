#pragma once
#include "services/platform/Analytics.h"
#include <map>

// Keeps what the game tells, the newest events only, for tests and the curious.
class AnalyticsStandIn : public Analytics {
public:
    struct Record {
        std::string name;
        Parameters parameters;
    };

    void CheckDependencies(std::function<void(const std::string&)> callback) override;
    void SetCollection(bool on) override { isCollecting = on; }
    void SetSessionTimeout(double minutes) override { sessionTimeout = minutes; }
    void SetUserId(const std::string& id) override { userId = id; }
    void SetScreen(const std::string& name) override { screen = name; }
    void SetUserProperty(const std::string& name, const std::string& value) override {
        properties[name] = value;
    }
    void LogEvent(const std::string& name, const Parameters& parameters) override {
        Keep(events, name, parameters);
    }
    void SetCustomUserId(const std::string& id) override { customUserId = id; }
    void SendCustomEvent(const std::string& name, const Parameters& parameters) override {
        Keep(customEvents, name, parameters);
    }

    bool isCollecting = true;
    double sessionTimeout = 0;
    std::string userId, customUserId, screen;
    std::map<std::string, std::string> properties;
    std::vector<Record> events, customEvents;

private:
    static void Keep(std::vector<Record>& records, const std::string& name, const Parameters& parameters);
};

class AttributionStandIn : public Attribution {
public:
    void Start() override { isStarted = true; }
    void SetLeastTimeBetweenSessions(int seconds) override { leastSeconds = seconds; }

    bool isStarted = false;
    int leastSeconds = 0;
};

class CrashReportsStandIn : public CrashReports {
public:
    void SetMetadata(const std::string& key, const std::string& value) override { metadata[key] = value; }

    std::map<std::string, std::string> metadata;
};
