#include "game/ui/message/FeatureDisabled.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/ui/MVMessage.h"

void FeatureDisabled::Show() {
    MVMessage::ShowMessage(Localized("alpha_version"), Localized("feature_disabled"))
        .AddOk()
        .SetMessageIcon(MessageIcons::ALPHA)
        .SetForceMessage(true) // also before anybody has signed in
        .EnqeueMVMessageInstance();
}
