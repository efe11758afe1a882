#include "services/backend/World.h"
#include "engine/core/time/Clock.h"

int64_t World::Now() const { return Clock::UtcEpoch() + clockOffset; }

void World::Tell(const std::string& playerId, const char* key) {
    pushes.push_back({playerId, {{{"key", key}}, "", "", ""}});
}

Json World::EverydayVersion() {
    Json version{{"set", true}};
    for (const std::string platform : {"android", "ios"}) {
        version["newest_version_" + platform] = 0;
        version["lowest_version_" + platform] = 0;
        version["is_available_" + platform] = true;
        version["available_text_" + platform] = "";
        version["update_link_" + platform] = "";
    }
    version["lockout_text"] = "";
    return version;
}
