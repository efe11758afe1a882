#include "game/shop/catalogue/ShopCatalogue.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/shop/ShopArt.h"
#include "game/shop/buttons/ShopButtonBundle.h"
#include "game/shop/buttons/ShopButtonParts.h"
#include "game/shop/buying/ShopQuestions.h"
#include "game/shop/catalogue/ShopCards.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/countdown/TimeUpdateUIText.h"
#include <algorithm>

REGISTER_COMPONENT(ShopCatalogue);

static constexpr int DailySlots = 3, FirstSlotChild = 4;
static constexpr const char* FixedSection = "Shop_TMP"; // not made of offers, and always there

static const ShopRequests& Offers() { return *MVManagers::Backend().shop; }

bool ShopCatalogue::ShowsCurrentTier() const { return lastTierIndex == Offers().CurrentShopTier.index; }

void ShopCatalogue::SetUpVirtualGoods(bool shouldOnlyShowEssentials) {
    timeLeftUpdateUI->object->SetActive(true);
    timeLeftUpdateUI->SetEndTime(DateTime::FromEpoch(Offers().updateShopTime));
    if (!ShowsCurrentTier()) DropCards();
    lastTierIndex = Offers().CurrentShopTier.index;
    if (lastLanguage != LocalizationManager::currentLanguage) DropAll();
    lastLanguage = LocalizationManager::currentLanguage;

    if (MVShop::IsShopActive()) AddBundles();
    _bundleBackground->MakeFirst();
    Sections used;
    AddGoods(used);
    AddDailyOffers();
    if (!Offers().VirtualGoodsDailyList.empty()) used.insert("daily_deal");
    if (!Offers().VirtualGoodsPartsList.empty()) used.insert("parts");

    for (auto& bundle : _bundleButtonList) bundle->object->SetActive(!shouldOnlyShowEssentials);
    ShowBundleStages(!shouldOnlyShowEssentials);
    if (shouldOnlyShowEssentials)
        for (const char* tag : {"daily_deal", "parts", "toolcabinet"}) used.erase(tag);
    ShowSections(used);
    FollowPlayer();
    if (!shouldOnlyShowEssentials) PopButtons();
}

// At once, since pictures and slots go by the places of cards.
void ShopCatalogue::DropCard(const std::string& key) {
    if (ShopButton* card = FindCard(key)) card->object->DestroyNow();
    _shopButtonsDictionary.erase(key);
    std::erase_if(_bundleButtonList, [](auto& card) { return !card; });
}

void ShopCatalogue::DropCards() {
    for (auto& [key, offer] : std::exchange(_shopButtonsDictionary, {})) offer.card->object->DestroyNow();
    _bundleButtonList.clear();
    debugBundle = nullptr;
    packs.clear();
}

void ShopCatalogue::DropAll() {
    DropCards();
    for (auto& [slot, locked] : std::exchange(_lockedObjs, {})) locked->DestroyNow();
    ShowSections({});
}

ShopButton& ShopCatalogue::Add(const std::string& key, ShopButton& card, ShopPrices::Costs costs,
                               Press press) {
    _shopButtonsDictionary[key] = {&card, costs};
    card.prizeText->SetText(ShopPrices::CreateCostText(costs));
    card.Get<MVButton>()->OnAnimateUpCompleted.Add(this, [=, this] { ((*questions).*press)(key); });
    return card;
}

// --- Bundles

std::vector<Ptr<Bundle>> ShopCatalogue::ChooseBundles(const std::vector<Ptr<Bundle>>& bundles,
                                                      const std::vector<std::string>& bought) {
    OrderedMap<std::string, Ptr<Bundle>> groups;
    for (auto& bundle : bundles) {
        Ptr<Bundle>& chosen = groups[bundle->bundle_type.empty() ? bundle->key : bundle->bundle_type];
        if (!chosen || bundle->type_priority < chosen->type_priority ||
            std::ranges::count(bought, chosen->key))
            chosen = bundle;
    }
    std::vector<Ptr<Bundle>> choice;
    for (auto& [type, bundle] : groups) choice.push_back(bundle);
    return choice;
}

void ShopCatalogue::AddBundles() {
    for (auto& bundle : ChooseBundles(Offers().VirtualGoodBundles, MVManagers::MyPlayer()->bundles_bought))
        if (!FindCard(bundle->key)) AddBundle(*bundle).object->MakeFirst();
}

ShopButton& ShopCatalogue::AddBundle(const Bundle& bundle) {
    ShopButton& card = cards->CreateBundleButton(bundle, *shopObjectsParent);
    _bundleButtonList.emplace_back(card.Get<ShopButtonBundle>());
    return Add(bundle.key, card, ShopPrices::CostsOf(bundle), &ShopQuestions::ShowBuyBundleQuestion);
}

void ShopCatalogue::CreateDebugBundle(const Ptr<Bundle>& bundle) {
    std::string key = bundle->key;
    for (int number = 1; FindCard(bundle->key); ++number) bundle->key = key + std::to_string(number);
    if (debugBundle) DropCard(debugBundle->key);
    debugBundle = bundle;
    AddBundle(*bundle).object->SetSiblingIndex(1);
}

Ptr<Bundle> ShopCatalogue::GetVirtualGoodBundle(const std::string& key) const {
    if (Ptr<Bundle> listed = Offers().GetVirtualGoodBundle(key)) return listed;
    return debugBundle && debugBundle->key == key ? debugBundle : nullptr;
}

void ShopCatalogue::ShowBundleStages(bool show) {
    for (auto& bundle : _bundleButtonList)
        bundle->SetLayoutInstance(show && bundle->object->IsActiveInScene());
}

// --- Goods and offers of the day

Object* ShopCatalogue::FindSection(const std::string& tag) const {
    for (Object* child : shopObjectsParent->Children())
        if (child->name == tag && child != _bundleBackground.Get() && !child->Get<ShopButton>()) return child;
    return nullptr;
}

void ShopCatalogue::AddGoods(Sections& used) {
    for (const VirtualGood& good : Offers().VirtualGoodsList) {
        std::vector<std::string> tags = good.Tags();
        auto tag = std::ranges::find_if(tags, [this](auto& name) { return FindSection(name) != nullptr; });
        if (tag == tags.end()) continue;
        used.insert(*tag);
        if (!FindCard(good.shortCode)) AddGood(good, *FindSection(*tag));
    }
}

static RessourcesToShow PackContent(const VirtualGood& good) {
    if (good.HasTag("toolcabinet")) return RessourcesToShow::NONE;
    if (good.HasTag("greens")) return RessourcesToShow::GREENS;
    if (good.HasTag("tools")) return RessourcesToShow::TOOLS;
    return good.HasTag("slots") ? RessourcesToShow::CARS : RessourcesToShow::NONE;
}

void ShopCatalogue::AddGood(const VirtualGood& good, Object& section) {
    RessourcesToShow content = PackContent(good);
    std::optional<int> amount;
    if (content != RessourcesToShow::NONE) amount = ShopPrices::GetPackAmount(good.shortCode, content);
    ShopButton& card = Add(good.shortCode, cards->CreateVirtualGoodButton(good, amount.value_or(0), section),
                           ShopPrices::CostsOf(good), &ShopQuestions::ShowBuyQuestion);
    if (amount) packs.push_back({content, *amount, &card});
}

void ShopCatalogue::AddDailyOffers() {
    Object &dealsSection = *FindSection("daily_deal"), &partsSection = *FindSection("parts");
    auto dealCard = [&](const VirtualGoodDaily& deal) {
        if (ShopButton* card = FindCard(deal.key)) return card;
        return &Add(deal.key, cards->CreateVirtualGoodDailyButton(deal, dealsSection),
                    ShopPrices::CostsOf(deal), &ShopQuestions::ShowBuyDailyQuestion);
    };
    auto partsCard = [&](const VirtualGoodParts& parts) {
        if (ShopButton* card = FindCard(parts.uni_key)) return card;
        return &Add(parts.uni_key, cards->CreateVirtualGoodPartButton(parts, partsSection),
                    ShopPrices::CostsOf(parts), &ShopQuestions::ShowBuyPartQuestion);
    };
    auto& deals = Offers().VirtualGoodsDailyList;
    auto& parts = Offers().VirtualGoodsPartsList;
    for (int slot = 0; slot < DailySlots; ++slot) {
        PlaceSlot(dealsSection, slot, slot < std::ssize(deals) ? dealCard(deals[size_t(slot)]) : nullptr,
                  ShopTier::GetItemUnlockLevel(slot));
        PlaceSlot(partsSection, slot, slot < std::ssize(parts) ? partsCard(parts[size_t(slot)]) : nullptr,
                  ShopTier::GetPartUnlockLevel(slot));
    }
}

void ShopCatalogue::PlaceSlot(Object& section, int slot, ShopButton* card, int unlockLevel) {
    std::string name = section.name + "_" + std::to_string(slot);
    if (!card && !_lockedObjs.contains(name))
        _lockedObjs[name] = &cards->CreateLockedBttn(unlockLevel, section, section.name == "parts");
    // Who has all cars of a kind at their top may be offered less than the level allows.
    bool isLocked = Offers().lastShopLevel < unlockLevel;
    if (_lockedObjs.contains(name)) _lockedObjs[name]->SetActive(!card && isLocked);
    (card ? *card->object : *_lockedObjs[name]).SetSiblingIndex(FirstSlotChild + slot);
}

void ShopCatalogue::RebuildCard(const std::string& key) {
    DropCard(key);
    AddDailyOffers();
    FollowPlayer();
}

// --- The whole

void ShopCatalogue::ShowSections(const Sections& used) {
    std::optional<Color> top; // seen when the list is pulled down
    for (Object* child : shopObjectsParent->Children()) {
        if (child == _bundleBackground.Get()) continue;
        bool isCard = child->Get<ShopButton>();
        if (!isCard && child->name != FixedSection) child->SetActive(used.contains(child->name));
        if (!top && child->IsActive())
            top = isCard ? ShopArt::Get()->workshopBlue : child->Child(1).Get<Image>()->GetColor();
    }
    if (top) _backgroundImage->SetColor(*top);
}

void ShopCatalogue::PopButtons() {
    Layout::RebuildAll();
    std::vector<ShopButton*> shown;
    for (auto& [key, offer] : _shopButtonsDictionary)
        if (offer.card->object->IsActiveInScene()) shown.push_back(offer.card.Get());
    std::ranges::sort(shown, std::greater(), [](ShopButton* card) { // as one reads
        Vec3 place = card->GetTransform().Position();
        return place.y - place.x / 100;
    });
    for (size_t i = 0; i < shown.size() && shown[i]->object->Parent()->name != "toolcabinet"; ++i) {
        if (i < _bundleButtonList.size()) shown[i]->GetTransform().SetLocalScale(0);
        shown[i]->PopButton(0.1f + 0.075f * float(i), true);
    }
}

void ShopCatalogue::FollowPlayer() {
    const GSPlayer& player = *MVManagers::MyPlayer();
    for (auto& [key, offer] : _shopButtonsDictionary) {
        auto& bought =
            offer.card->Get<ShopButtonBundle>() ? player.bundles_bought : player.daily_deals_bought;
        if (std::ranges::count(bought, key) && !offer.card->isPurchased) offer.card->SetPurchased();
        if (auto* parts = offer.card->Get<ShopButtonParts>()) parts->FollowPlayer();
    }
    UpdateRedText();
}

void ShopCatalogue::UpdateRedText() {
    for (auto& [key, offer] : _shopButtonsDictionary) {
        if (offer.card->isPurchased) continue;
        AssetPtr<ShopArt> art = ShopArt::Get();
        if (ShopPrices::CanBuy(offer.costs))
            offer.card->SetPriceColors(Color(), art->workshopBlue);
        else
            offer.card->SetPriceColors(art->missingFundsRed, art->missingFundsGray);
    }
}

ShopButton* ShopCatalogue::FindCard(const std::string& key) const {
    auto found = _shopButtonsDictionary.find(key);
    return found == _shopButtonsDictionary.end() ? nullptr : found->second.card.Get();
}

ShopButton* ShopCatalogue::FindPack(RessourcesToShow ressource, int amount) const {
    for (const Pack& pack : packs)
        if (pack.ressource == ressource && pack.amount >= amount) return pack.card.Get();
    return nullptr;
}

int ShopCatalogue::GetBttnChildIndex(const std::string& shortCode) const {
    ShopButton* card = FindCard(shortCode);
    return card ? card->object->SiblingIndex() : 0;
}
