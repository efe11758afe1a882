#pragma once
#include "game/backend/actions/ShopRecords.h"
#include "game/shop/MVShop.h"

// What offers cost, and what their short codes and tags say.
namespace ShopPrices {

using Costs = VirtualGood::Costs;

// Packs for money have no price here.
Costs CostsOf(const VirtualGood& good);
Costs CostsOf(const VirtualGoodMorvith& offer);
Costs CostsOf(const Bundle& bundle);

std::string CreateCostText(Costs costs);
bool CanBuy(Costs costs);
// The price in the currency that the player is short of.
MVShop::FundAmount GetCost(Costs costs);

// "greens_x200" holds 200. None, and a line in the log, for a code that tells no amount.
std::optional<int> GetPackAmount(const std::string& shortCode, RessourcesToShow ressource);
int GetToolcabinetId(const std::string& shortCode);

}
