#include "game/race_org/MVQuickRace.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/ui/MVMessage.h"

void MVQuickRace::ShowQuickRaceError(QuickRaceError error) {
    const char* key = error == QuickRaceError::NOMATCH    ? "quickrace_error_nomatch"
                      : error == QuickRaceError::DISABLED ? "quickrace_error_disabled"
                                                          : "quickrace_error";
    MVMessage::ShowMessage(Localized("quickrace", "quickrace"), Localized("quickrace", key))
        .SetMessageIcon(MessageIcons::ALPHA)
        .AddOk()
        .EnqeueMVMessageInstance();
}
