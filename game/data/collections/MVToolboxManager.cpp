#include "game/data/collections/MVToolboxManager.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/ToolboxContentAmount.h"

MVToolboxManager::MVToolboxManager()
    : VersionedCollection({"Toolboxes", "toolboxes_filename", "toolboxes.dat", "serverfiles/toolboxes.json",
                           GameVersionHelper::GetVersionHelper().ToolboxesVersion}) {
    Load();
}

void MVToolboxManager::SetToolboxes(int newVersion, std::vector<MetadataCollectionToolbox> toolboxes) {
    if (!toolboxes.empty()) Set(newVersion, std::move(toolboxes));
}

Ptr<ToolboxContentAmount> MVToolboxManager::GetToolCabinetById(int toolCabinetId) const {
    auto found = cabinets.find(toolCabinetId);
    if (found == cabinets.end()) return nullptr;
    // Looked up here, since the language may have changed since the table was built.
    found->second.content->toolboxName = Localized(found->second.nameKey);
    return found->second.content;
}

static ToolboxContentAmount::RaritySlots SlotsOf(std::initializer_list<int> amounts) {
    ToolboxContentAmount::RaritySlots slots;
    for (int amount : amounts) {
        int rarity = int(slots.size());
        slots.push_back(amount > 0 ? std::optional(MinMax(amount, rarity)) : std::nullopt);
    }
    return slots;
}

static Ptr<ToolboxContentAmount> ContentOf(const MetadataCollectionToolbox& cabinet) {
    auto amount = Make<ToolboxContentAmount>();
    amount->greens = MinMax(cabinet.Greens_min, cabinet.Greens_max, -1);
    amount->tools = MinMax(cabinet.Tools_min, cabinet.Tools_max, -1);
    auto& parts = *cabinet.Parts;
    amount->parts = SlotsOf({parts.R1->Parts, parts.R2->Parts, parts.R3->Parts, parts.R4->Parts,
                             parts.R5->Parts, parts.R6->Parts});
    auto& items = *cabinet.Items;
    amount->accessories = SlotsOf({items.R1, items.R2, items.R3, items.R4, items.R5, items.R6});
    return amount;
}

// One faulty cabinet leaves the table empty: half of the shop's cabinets would be worse than none.
void MVToolboxManager::BuildTables() {
    cabinets.clear();
    std::unordered_map<int, Cabinet> built;
    bool isSound = Log::Guarded("tool cabinets", [&] {
        for (auto& toolbox : content) {
            if (toolbox.Type != DbToolboxType::ToolCabinet) continue;
            int id = toolbox.Toolbox_id.value_or(toolbox.Toolcabinet_id.value_or(-1));
            auto number = toolbox.Toolbox_id ? toolbox.Toolbox_id : toolbox.Toolcabinet_id;
            std::string nameKey = toolbox.Toolbox_id ? "toolbox_" : "toolcabinet_";
            if (number) nameKey += std::to_string(*number);
            if (!built.emplace(id, Cabinet{nameKey, ContentOf(toolbox)}).second)
                throw Error("tool cabinet " + std::to_string(id) + " is defined twice");
        }
    });
    if (isSound) cabinets = std::move(built);
}
