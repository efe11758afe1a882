#include "game/ui/message/FeatureDisabled.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/ui/MVMessage.h"

void FeatureDisabled::Show() {
    MVMessage::ShowMessage(LocalizationManager::GetLozalizedString("alpha_version"),
                           LocalizationManager::GetLozalizedString("feature_disabled"))
        .AddButton(LocalizationManager::GetLozalizedString("ok"), {}, ButtonStyle::NORMAL)
        .SetMessageIcon(MessageIcons::ALPHA)
        .EnqeueMVMessageInstance();
}
