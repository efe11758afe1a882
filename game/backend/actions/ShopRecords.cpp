#include "game/backend/actions/ShopRecords.h"
#include "engine/files/Records.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/data/BackendSettings.h"
#include "game/data/ToolboxContentAmount.h"
#include <algorithm>
#include <charconv>
#include <ranges>

std::vector<std::string> VirtualGood::Tags() const {
    std::vector<std::string> all;
    for (auto tag : std::views::split(tags, ',')) all.emplace_back(tag.begin(), tag.end());
    return all;
}

bool VirtualGood::HasTag(const std::string& tag) const { return std::ranges::count(Tags(), tag) > 0; }

static int UnlockLevel(int slot, int MetadataCollectionSettingsBackendDailyDeals::* const (&levels)[3]) {
    auto& settings = MVManagers::Backend().backendSettingsForGameSparks;
    return settings && slot >= 0 && slot < 3 ? settings->DailyDeals.*levels[slot] : 0;
}

int ShopTier::GetItemUnlockLevel(int slot) {
    using Deals = MetadataCollectionSettingsBackendDailyDeals;
    return UnlockLevel(slot, {&Deals::DailyDealAccessoryUnlockLevelSlot1,
                              &Deals::DailyDealAccessoryUnlockLevelSlot2,
                              &Deals::DailyDealAccessoryUnlockLevelSlot3});
}

int ShopTier::GetPartUnlockLevel(int slot) {
    using Deals = MetadataCollectionSettingsBackendDailyDeals;
    return UnlockLevel(slot, {&Deals::DailyDealPartUnlockLevelSlot1, &Deals::DailyDealPartUnlockLevelSlot2,
                              &Deals::DailyDealPartUnlockLevelSlot3});
}

// Amounts come as numbers or as texts.
static int ReadAmount(const Json& value) {
    int amount = value.Int().value_or(0);
    std::string text = value.Text().value_or("");
    std::from_chars(text.data(), text.data() + text.size(), amount);
    return amount;
}

Ptr<Bundle> Bundle::Read(const Json& data) {
    auto bundle = Records::FromJson<Bundle>(data);
    if (bundle)
        for (const Json& parts : data["parts"].Items())
            for (auto& [unicarKey, amount] : parts.Members())
                bundle->AddToBundleParts(unicarKey, ReadAmount(amount));
    return bundle;
}

int Bundle::PartsTotal() const {
    int total = 0;
    for (auto& [unicarKey, amount] : bundleParts) total += amount;
    return total;
}

Ptr<ToolboxContentAmount> Bundle::ToToolboxAmount() const {
    auto content = Make<ToolboxContentAmount>();
    content->toolboxName = key;
    content->contentType = ToolboxContentType::BUNDLE;
    content->greens = MinMax(greens, -1);
    content->tools = MinMax(tools, -1);
    content->toolcabinets = tool_cabinets;
    content->fixedAccessory = items;
    content->fixedParts = bundleParts;
    content->fixesUnicars = unicars;
    content->specificUnicars = specific_unicars;
    return content;
}
