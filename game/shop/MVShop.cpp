#include "game/shop/MVShop.h"
#include "engine/core/text/Culture.h"
#include "game/backend/GSPlayer.h"
#include "game/shell/MVManagers.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/shop/ShopArt.h"
#include "game/shop/buttons/AccessoryCard.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/message/FeatureDisabled.h"
#include "game/visuals/ColorHandler.h"

void MVShop::ShowInsufficientFunds(const std::string&, int price, RessourcesToShow ressource,
                                   const std::function<void()>& onWait) {
    const GSPlayer& player = *MVManagers::MyPlayer();
    int missing = price - (ressource == RessourcesToShow::TOOLS ? player.tools : player.greens);
    SpriteIcons icon = MVResources::RessourcesToShowToSpriteIcons(ressource);
    // The backend may refuse a price that the balance here would cover.
    std::string text =
        missing > 0 ? FillText(Localized("out_of_x"), MVResources::GetRessourcesAmountAndIcon(missing, icon))
                    : Localized("could_not_make_purchase");
    MVMessage::ShowMessage(Localized("not_enough_resources"), text)
        .AddOk(onWait)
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

Object& MVShop::SpawnObjCustom(RessourcesIcons ressource, const std::string& amount) {
    AssetPtr<ShopArt> art = ShopArt::Get();
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    auto& card = *art->otherPrefab->Instantiate().Get<AccessoryCard>();
    if (ressource == RessourcesIcons::GREENS)
        card.SetToOther(art->greensSprites.at(0), colors.greensGreenColor, "", 0.75f, true);
    if (ressource == RessourcesIcons::TOOLS)
        card.SetToOther(art->toolsSprites.at(0), colors.toolsRedColor, "", 0.75f, true);
    card.SetOtherAmount("x" + amount);
    card.SetShopOnStart();
    return *card.object;
}
