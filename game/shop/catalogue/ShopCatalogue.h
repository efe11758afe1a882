#pragma once
#include "engine/scene/Component.h"
#include "game/core/localization/Language.h"
#include "game/shop/catalogue/ShopPrices.h"
#include <map>
#include <set>

class Image;
class ShopButton;
class ShopButtonBundle;
class ShopCards;
class ShopQuestions;
class TimeUpdateUIText;

// Lays the backend's offers out: bundles on top, then a section for each tag.
class ShopCatalogue : public Component {
public:
    // Of each type the one with the lowest priority; one that is bought gives way to any later one.
    static std::vector<Ptr<Bundle>> ChooseBundles(const std::vector<Ptr<Bundle>>& bundles,
                                                  const std::vector<std::string>& bought);

    // Cards that are there stay, until the backend's offers are of another tier.
    void SetUpVirtualGoods(bool shouldOnlyShowEssentials);
    bool ShowsCurrentTier() const;
    // An offer of the day that was taken for bought too early.
    void RebuildCard(const std::string& key);
    void UpdateRedText();
    // What a new record of the player says is bought, or too dear.
    void FollowPlayer();
    // For another player, or another language.
    void DropAll();
    void ShowBundleStages(bool show);
    // For makers: one more card on top, in place of the last such one. A key that is taken gets a number.
    void CreateDebugBundle(const Ptr<Bundle>& bundle);
    Ptr<Bundle> GetVirtualGoodBundle(const std::string& key) const;

    // None without a card.
    ShopButton* FindCard(const std::string& key) const;
    // The first one that holds so much.
    ShopButton* FindPack(RessourcesToShow ressource, int amount) const;
    int GetBttnChildIndex(const std::string& shortCode) const;
    Object& ContentPanel() const { return *shopObjectsParent; }

private:
    struct Offer {
        Ref<ShopButton> card;
        ShopPrices::Costs costs;
    };
    struct Pack {
        RessourcesToShow ressource;
        int amount;
        Ref<ShopButton> card;
    };
    using Sections = std::set<std::string>;
    using Press = void (ShopQuestions::*)(const std::string&);

    void DropCard(const std::string& key);
    void DropCards();
    ShopButton& Add(const std::string& key, ShopButton& card, ShopPrices::Costs costs, Press press);
    void AddBundles();
    ShopButton& AddBundle(const Bundle& bundle);
    void AddGoods(Sections& used);
    void AddGood(const VirtualGood& good, Object& section);
    void AddDailyOffers();
    void PlaceSlot(Object& section, int slot, ShopButton* card, int unlockLevel);
    Object* FindSection(const std::string& tag) const;
    void ShowSections(const Sections& used);
    void PopButtons();

    int lastTierIndex = -1;
    Language lastLanguage = Language::EN;
    std::map<std::string, Offer> _shopButtonsDictionary;
    std::vector<Ref<ShopButtonBundle>> _bundleButtonList;
    std::map<std::string, Ref<Object>> _lockedObjs; // by section and slot
    std::vector<Pack> packs;                        // in the order of their cards
    Ptr<Bundle> debugBundle;

    Ref<ShopCards> cards;
    Ref<ShopQuestions> questions;
    Ref<Object> shopObjectsParent, _bundleBackground;
    Ref<Image> _backgroundImage;
    Ref<TimeUpdateUIText> timeLeftUpdateUI;

    SCENE_FIELDS(cards, questions, shopObjectsParent, _bundleBackground, _backgroundImage, timeLeftUpdateUI)
};
