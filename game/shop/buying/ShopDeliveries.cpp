#include "game/shop/buying/ShopDeliveries.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/shop/buttons/ShopButton.h"
#include "game/shop/catalogue/ShopCatalogue.h"
#include "game/ui/MVMessage.h"
#include "game/ui/resources/RessourceFlights.h"
#include "game/ui/resources/ToolboxCredit.h"
#include <algorithm>

REGISTER_COMPONENT(ShopDeliveries);

static constexpr float FlightTime = 1.5f; // until the counters start
static constexpr int Shower = 30;

void ShopDeliveries::OnStarted() {
    MVManagers::Backend().shop->onDelivery.Add(this,
                                               [this](const ShopDelivery& delivery) { Deliver(delivery); });
}

static void TellUnseen() {
    MVMessage::ShowMessage(Localized("purchased"), Localized("social", "summary"))
        .AddOk()
        .SetMessageIcon(MessageIcons::TOOLBOX_COLLECT)
        .SetIsAnswer(true)
        .EnqeueMVMessageInstance();
}

void ShopDeliveries::Deliver(const ShopDelivery& delivery) {
    MVShop::instance->DisableLoadingScreen();
    if (delivery.isUnseen) return TellUnseen();
    MVManagers::MyPlayer()->greens -= delivery.greens; // they are counted in as they arrive
    if (delivery.greens != 0) ShowGreensBuy(delivery.code, delivery.greens);
    if (delivery.tools != 0) ShowToolsBuy(delivery.code, delivery.tools);
    if (delivery.slots != 0) ShowSlotsBuy(delivery.code, delivery.slots);
    if (delivery.isItem) OnItemBuy(delivery.code);
    if (delivery.toolbox) MVMessage::instance->ShowToolbox(delivery.toolbox, MVShop::UpdateRedTextStatic);
    if (delivery.bundle) OnBuyBundle(*delivery.bundle);
    MVResources::instance->PopRessource(RessourcesIcons::GREENS);
}

// A load takes out whatever is bought and not yet consumed, unseen; that purchase ends with a load of its
// own.
static void OnCountUpDone() {
    if (MVManagers::MyPlayer() && !MVShop::instance->IsLoading())
        MVManagers::Backend().playerLoad->UpdatePlayerDetails();
}

static void CountIn(int greens, int tools, MVResources::Action onDone = {}) {
    Toolbox change;
    change.greens = greens;
    change.tools = tools;
    MVResources::AddToolboxToPlayer(change, FlightTime, std::move(onDone));
    MVShop::UpdateRedTextStatic();
}

// None, which is the middle of the screen, once the shop has slid away.
Object* ShopDeliveries::SourceOf(const std::string& key) const {
    if (!MVShop::instance->IsOpen()) return nullptr;
    ShopButton* card = catalogue->FindCard(key);
    return card ? card->object : &catalogue->ContentPanel();
}

void ShopDeliveries::Fly(const std::string& key, RessourcesIcons type, int amount, float spread,
                         const std::string& item) const {
    if (amount <= 0) return;
    MVResources::instance->flights->Spawn3DRessource({.type = type,
                                                      .amount = amount,
                                                      .from = SourceOf(key),
                                                      .yOffset = 100,
                                                      .extra = item,
                                                      .delayMin = 0.8f,
                                                      .delayMax = 1.2f,
                                                      .randomPositionMultiplier = spread});
}

void ShopDeliveries::ShowGreensBuy(const std::string& shortCode, int addAmount) {
    if (addAmount > 0) MVSoundManager::Play(&MVSoundManager::ss_ToolboxOpenCount);
    MVResources::AddGreensToPlayer(addAmount, FlightTime, OnCountUpDone);
    Fly(shortCode, RessourcesIcons::GREENS, Shower);
}

void ShopDeliveries::ShowToolsBuy(const std::string& shortCode, int addAmount) {
    if (addAmount > 0) MVSoundManager::Play(&MVSoundManager::ss_ToolboxOpenCount);
    MVResources::AddToolsToPlayer(addAmount, FlightTime, OnCountUpDone);
    Fly(shortCode, RessourcesIcons::TOOLS, Shower);
}

void ShopDeliveries::ShowSlotsBuy(const std::string& shortCode, int addAmount) {
    if (addAmount > 0) MVSoundManager::Play(&MVSoundManager::ss_ToolboxOpenCount);
    MVSoundManager::Play(&MVSoundManager::ss_Reward);
    Fly(shortCode, RessourcesIcons::CARS, addAmount);
}

void ShopDeliveries::OnItemBuy(const std::string& key) {
    Log::Plain("!!! OnItemBuy");
    MVSoundManager::Play(&MVSoundManager::ss_Reward);
    Start(DeliverItemIE(key));
}

Routine ShopDeliveries::DeliverItemIE(std::string key) {
    Ref<ShopButton> card = catalogue->FindCard(key);
    if (card) {
        if (card->object->Parent()->name == "daily_deal") card->SetPurchased();
        Tweens::Cancel(*card->object);
        Tweens::Scale(*card->object, 0, 0.25f).With(Ease::Spring);
    }
    MVResources::instance->flights->Spawn3DRessource({.type = RessourcesIcons::ITEM,
                                                      .from = SourceOf(key),
                                                      .extra = key,
                                                      .delayMin = 1,
                                                      .delayMax = 1,
                                                      .randomPositionMultiplier = 0});
    co_await Seconds(1.75);
    if (card) Tweens::Scale(*card->object, 1, 0.25f).With(Ease::Spring);
    OnCountUpDone();
}

void ShopDeliveries::OnBuyDailyParts(const std::string& uni_key) {
    Log::Plain("!!! OnBuyDailyParts");
    const VirtualGoodParts* parts = MVManagers::Backend().shop->GetVirtualGoodsPart(uni_key);
    if (!parts) return OnCountUpDone();
    MVSoundManager::Play(&MVSoundManager::ss_Reward);
    Fly(uni_key, RessourcesIcons::PARTS, std::min(parts->amount, Shower));
    ShopPrices::Costs costs = ShopPrices::CostsOf(*parts);
    CountIn(-costs.greens, -costs.tools, OnCountUpDone);
}

void ShopDeliveries::OnBuyBundle(const Bundle& bundle) {
    MVSoundManager::Play(&MVSoundManager::ss_Reward);
    auto& bought = MVManagers::MyPlayer()->bundles_bought;
    if (!std::ranges::count(bought, bundle.key)) bought.push_back(bundle.key);
    catalogue->FollowPlayer();
    if (bundle.greens > 0) Fly(bundle.key, RessourcesIcons::GREENS, Shower);
    if (bundle.tools > 0) Fly(bundle.key, RessourcesIcons::TOOLS, Shower);
    CountIn(bundle.greens, bundle.tools);
    for (const std::string& item : bundle.items) Fly(bundle.key, RessourcesIcons::ITEM, 1, 2, item);
    Fly(bundle.key, RessourcesIcons::PARTS, std::min(bundle.PartsTotal(), 75), 3.5f);
    if (bundle.tool_cabinet_values.empty() && bundle.unicars_values.empty()) return;
    MVShop::instance->IgnoreTouchesFor(3);
    Start(OpenBundleIE(bundle.tool_cabinet_values, bundle.unicars_values));
}

Routine ShopDeliveries::OpenBundleIE(std::vector<Ptr<Toolbox>> cabinets, std::vector<Ptr<Car>> cars) {
    const ToolboxCredit credit; // the player may be loaded anew during the wait
    co_await Seconds(2);
    auto unopened = std::make_shared<size_t>(cabinets.size());
    auto onOpened = [unopened] {
        --*unopened;
        OnCountUpDone();
    };
    for (auto& cabinet : cabinets)
        MVMessage::instance->ShowToolbox(cabinet, onOpened, false, Make<ToolboxCredit>(credit));
    co_await Until{[unopened] { return *unopened == 0 && !MVMessage::IsShowingToolbox(); }};
    for (auto& car : cars) ShowACar::ShowANewCar(car, true);
}
