#include "game/shop/MVShop.h"
#include "engine/core/text/Culture.h"
#include "game/backend/GSPlayer.h"
#include "game/shell/MVManagers.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/message/FeatureDisabled.h"

void MVShop::ShowInsufficientFunds(const std::string&, int price, RessourcesToShow ressource,
                                   const std::function<void()>& onWait) {
    auto say = [](const char* key) { return LocalizationManager::GetLozalizedString(key); };
    const GSPlayer& player = *MVManagers::MyPlayer();
    int missing = price - (ressource == RessourcesToShow::TOOLS ? player.tools : player.greens);
    SpriteIcons icon = MVResources::RessourcesToShowToSpriteIcons(ressource);
    // The backend may refuse a price that the balance here would cover.
    std::string text = missing > 0
                           ? FillText(say("out_of_x"), MVResources::GetRessourcesAmountAndIcon(missing, icon))
                           : say("could_not_make_purchase");
    MVMessage::ShowMessage(say("not_enough_resources"), text)
        .AddButton(say("ok"), onWait, ButtonStyle::NORMAL)
        .AddFunctionToBackBttn(onWait)
        .SetRessourcesToShow(ressource)
        .SetMessageIcon(MessageIcons::WALLET)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void MVShop::ShowGreensBuy(const std::string&, int amount) { MVResources::AddGreensToPlayer(amount); }
void MVShop::ShowToolsBuy(const std::string&, int amount) { MVResources::AddToolsToPlayer(amount); }

void MVShop::ShowMVShop(const std::string& source) {
    ShowShopFrom = source;
    FeatureDisabled::Show();
}
