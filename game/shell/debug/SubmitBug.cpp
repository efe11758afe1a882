/*
 * Builds the address of the bug form from the configuration, adding one query field at a time, and
 * has the platform open it.
 */
#include "game/shell/debug/SubmitBug.h"
#include "engine/net/Http.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/Configuration.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/player/GSPlayer.h"
#include "services/Services.h"
#include "services/platform/NativeHelpers.h"

void SubmitBug::OpenBugLink(const std::string& log) {
    const Configuration::BugReport& report = Configuration::Get().bugReport;
    if (report.form.empty()) return Log::Warning("there is no form for bug reports");
    std::string link = report.form;
    // The first field is joined with ? and later ones with &; if the form's own address already
    // has a ?, all get &. Only the value is encoded, so the configured field names must be fit for
    // an address as they are.
    auto fill = [&](const std::string& field, const std::string& value) {
        link += (link.find('?') == std::string::npos ? "?" : "&") + field + "=" + Http::Encode(value);
    };
    // Without a player the report carries just the build, and the log if one is given.
    if (auto player = MVManagers::MyPlayer()) {
        fill(report.playerNameField, player->PlayerDisplayName());
        fill(report.playerIdField, player->player_id);
    }
    fill(report.buildField, std::to_string(GameVersionHelper::GetVersionHelper().buildNumber));
    if (!log.empty()) fill(report.logField, log);
    Services::NativeHelpers().OpenAddress(link);
}
