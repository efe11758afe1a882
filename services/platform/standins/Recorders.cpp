#include "services/platform/standins/Recorders.h"
#include "engine/core/threads/Background.h"

void AnalyticsStandIn::CheckDependencies(std::function<void(const std::string&)> callback) {
    Background::Run([callback = std::move(callback)]() -> std::optional<bool> {
        callback("Available");
        return true;
    });
}

void AnalyticsStandIn::Keep(std::vector<Record>& records, const std::string& name,
                            const Parameters& parameters) {
    constexpr size_t Most = 1000;
    if (records.size() == Most) records.erase(records.begin(), records.begin() + Most / 2);
    records.push_back({name, parameters});
}
