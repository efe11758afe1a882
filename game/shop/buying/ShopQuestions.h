#pragma once
#include "engine/scene/Component.h"
#include "game/shop/catalogue/ShopPrices.h"

class ShopCatalogue;
class ShopPurchases;
class ShopStage;

// What a pressed card asks: it shows what the player gets, with the price on its only button.
class ShopQuestions : public Component {
public:
    void ShowBuyQuestion(const std::string& shortCode);
    void ShowBuyDailyQuestion(const std::string& key);
    void ShowBuyPartQuestion(const std::string& unikey);
    void ShowBuyBundleQuestion(const std::string& key);

private:
    using Buy = void (ShopPurchases::*)(const std::string&);

    static bool TakesPresses();
    // Its card answers the press, and the stage is made ready.
    void Begin(const std::string& key);
    MVMessageInstance Question(const std::string& key, ShopPrices::Costs costs, Buy buy) const;
    // The shop's stage stands on the panel, its lower edge so far below the panel's upper one.
    void ShowStage(MVMessageInstance& question, float offset) const;
    void AboutCabinet(MVMessageInstance& question, int id) const;
    void AboutPack(MVMessageInstance& question, const std::string& shortCode, RessourcesToShow content) const;
    void AboutAccessory(MVMessageInstance& question, const std::string& key) const;
    void AboutOtherGood(MVMessageInstance& question, const VirtualGood& good) const;

    double lastPress = -1;

    Ref<ShopCatalogue> catalogue;
    Ref<ShopPurchases> purchases;
    Ref<ShopStage> stage;

    SCENE_FIELDS(catalogue, purchases, stage)
};
