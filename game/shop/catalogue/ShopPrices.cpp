#include "game/shop/catalogue/ShopPrices.h"
#include "engine/core/text/Culture.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include "game/ui/MVResources.h"
#include <charconv>

ShopPrices::Costs ShopPrices::CostsOf(const VirtualGood& good) {
    return good.type == "CURRENCY" ? Costs() : good.currencyCosts;
}

ShopPrices::Costs ShopPrices::CostsOf(const VirtualGoodMorvith& offer) {
    return {std::max(offer.greens, 0), std::max(offer.tools, 0)};
}

ShopPrices::Costs ShopPrices::CostsOf(const Bundle& bundle) {
    return {bundle.price > 0 ? 0 : std::max(bundle.price_greens, 0), 0};
}

std::string ShopPrices::CreateCostText(Costs costs) {
    auto price = [](int amount, SpriteIcons sign) {
        return MVResources::GetRessourcesIconAndAmount(FillText("{0:N0}", amount), sign, 0);
    };
    std::string text = costs.greens > 0 ? price(costs.greens, SpriteIcons::greensIcon) : "";
    if (costs.tools <= 0) return text;
    return text + (text.empty() ? "" : " ") + price(costs.tools, SpriteIcons::toolsIcon);
}

bool ShopPrices::CanBuy(Costs costs) { return GetCost(costs).MissingAmount() <= 0; }

MVShop::FundAmount ShopPrices::GetCost(Costs costs) {
    bool hasGreens = MVManagers::MyPlayer()->greens >= costs.greens;
    if (costs.greens > 0 && (!hasGreens || costs.tools <= 0)) return {costs.greens, RessourcesToShow::GREENS};
    if (costs.tools > 0) return {costs.tools, RessourcesToShow::TOOLS};
    return {};
}

std::optional<int> ShopPrices::GetPackAmount(const std::string& shortCode, RessourcesToShow ressource) {
    size_t prefix = std::min<size_t>(ressource == RessourcesToShow::GREENS ? 8 : 7, shortCode.size());
    const char* end = shortCode.data() + shortCode.size();
    int amount = 0;
    auto [stop, error] = std::from_chars(shortCode.data() + prefix, end, amount);
    if (error == std::errc() && stop == end) return amount;
    MVDebug::Log("The pack " + shortCode + " names no amount", MVLogType::ERROR, true);
    return {};
}

int ShopPrices::GetToolcabinetId(const std::string& shortCode) {
    char last = shortCode.empty() ? '0' : shortCode.back();
    return last >= '0' && last <= '9' ? last - '0' : 0;
}
