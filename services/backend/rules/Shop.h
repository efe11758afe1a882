#pragma once
#include "services/backend/Call.h"

// The shop: goods that are always there, bundles, and the offers of the day. Nothing costs money.
namespace Shop {

Json ListGoods(Call& call);
Json CanBuyBundle(Call& call);
Json BuyDailyDeal(Call& call);
Json BuyDailyParts(Call& call);

// Goods are bought first and give their content when they are consumed.
Json BuyGood(Call& call);
Json ConsumeGood(Call& call);
// What was bought but never consumed, since an answer was lost.
void ConsumeAll(Call& call);

}
