// What the shop does for a player who is short of something.
#include "engine/core/text/Culture.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/shop/MVShop.h"
#include "game/shop/ShopArt.h"
#include "game/shop/buttons/ShopButton.h"
#include "game/shop/catalogue/ShopCatalogue.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include <algorithm>

ENUM_NAMES(RessourcesToShow, NONE, TOOLS, GREENS, CARS) // for the log

int MVShop::FundAmount::MissingAmount() const {
    // With a price of 500 and 320 tools, 180 are missing. Zero or less means that the balance
    // covers the price.
    if (ressource == RessourcesToShow::TOOLS) return price - MVManagers::MyPlayer()->tools;
    if (ressource == RessourcesToShow::GREENS) return price - MVManagers::MyPlayer()->greens;
    // For CARS the price itself is the number missing, with no balance taken off. NONE gives 0,
    // and so ends in the general refusal of MissingText.
    return ressource == RessourcesToShow::CARS ? price : 0;
}

static std::string MissingText(MVShop::FundAmount fundAmount) {
    int missing = fundAmount.MissingAmount();
    // The backend may refuse a price that the balance here would cover.
    if (missing <= 0) return Localized("could_not_make_purchase");
    std::string amount = MVResources::GetRessourcesAmountAndIcon(
        missing, MVResources::RessourcesToShowToSpriteIcons(fundAmount.ressource));
    // The amount carries its own colour tag, so the translated sentence needs just one gap for it.
    return FillText(Localized("out_of_x"),
                    "<color=#" + ShopArt::Get()->missingFundsRed.ToHex() + ">" + amount + "</color>");
}

static MessageIcons MissingIcon(RessourcesToShow ressource) {
    if (ressource == RessourcesToShow::TOOLS) return MessageIcons::TOOLBOX_COLLECT;
    // Whatever is neither TOOLS nor CARS gets the wallet, NONE included.
    return ressource == RessourcesToShow::CARS ? MessageIcons::PARKING : MessageIcons::WALLET;
}

void MVShop::ShowInsufficientFunds(const std::string& showShopFrom, int price, RessourcesToShow fundType,
                                   const Action& onWait) {
    ShowInsufficientFunds(showShopFrom, {price, fundType}, onWait);
}

void MVShop::ShowInsufficientFunds(const std::string& showShopFrom, FundAmount fundAmount,
                                   const Action& onWait) {
    // Captures copies, because the player answers long after this call has returned.
    auto getMore = [=] { ShowShopInsufficientFunds(showShopFrom, fundAmount, onWait); };
    // The back button does the same as "wait", so onWait runs whichever way the player declines.
    MVMessage::ShowQuestion(Localized("not_enough_resources"), MissingText(fundAmount))
        .AddButton(Localized("get_more"), getMore, ButtonStyle::NORMAL)
        .AddButton(Localized("wait"), onWait, ButtonStyle::SMALL)
        .AddFunctionToBackBttn(onWait)
        .SetRessourcesToShow(RessourcesToShow::STANDARD)
        .SetMessageIcon(MissingIcon(fundAmount.ressource))
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void MVShop::ShowShopInsufficientFunds(const std::string& showShopFrom, FundAmount fundAmount,
                                       const Action& onWait) {
    Log::Plain(FillText("Show missing ressources {0} {1}", fundAmount.price,
                        std::string(NameOf(fundAmount.ressource))));
    // An open shop only has to scroll. A closed one is opened first, and the scrolling waits for
    // the callback and then for twice the delay.
    if (instance->isOpen) return instance->MoveToPack(fundAmount, 250);
    ShowMVShop(showShopFrom, [=] { instance->MoveToPack(fundAmount, 500); }, onWait, true);
}

void MVShop::MoveToPack(FundAmount fundAmount, int delay) {
    // The pack is chosen now, by what is missing at this moment; only the scrolling is put off.
    Ref<ShopButton> card = catalogue->FindPack(fundAmount.ressource, fundAmount.MissingAmount());
    auto move = [this, card] {
        if (card && isOpen) MoveToShopButton(*card, true, 0.3f);
    };
    // By the time this runs, the card may be gone or the shop closed, so move checks for both.
    MainQueue::After(delay, move, this);
}

void MVShop::MoveToShopButton(ShopButton& target, bool popButton, float moveTime) {
    // Positions and sizes are measured below, so the layout has to be up to date first.
    Layout::RebuildAll();
    Object& content = *scrollRect->Content();
    // Local y grows upwards, so the minus turns a place below the content's origin into a positive
    // depth.
    float depth = -content.transform.PointToLocal(target.GetTransform().Position()).y;
    float view = scrollRect->object->GetRect().Size().y;
    // Content shorter than the view can't scroll. The 0 also keeps the upper bound of the clamp
    // from falling below the lower one.
    float lowest = std::max(0.0f, content.GetRect().Size().y - view);
    // Leftover swing and an earlier tween would pull against the new move, so both end first.
    scrollRect->StopMovement();
    Tweens::Cancel(content);
    // Brings the target to the middle of the view as far as the ends allow. With a view of 800 and
    // content of 3000, a depth of 1500 scrolls to 1100, a depth of 200 to 0 and one of 2900 to
    // 2200.
    Tweens::MoveAnchoredY(content, std::clamp(depth - view / 2, 0.0f, lowest), moveTime)
        .With(Ease::QuadOut)
        .Unscaled();
    // Starts together with the scrolling, not after it.
    if (popButton) target.PopButton(0.4f, true);
}
