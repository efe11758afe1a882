#include "game/garage/workshop/WorkshopQuestions.h"
#include "engine/core/text/Culture.h"
#include "engine/ui/widgets/InputField.h"
#include "game/backend/account/NameRules.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/UniCar.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/ui/MVMessage.h"
#include "game/ui/items/ItemLook.h"
#include "game/ui/widgets/MVInputfield.h"
#include "game/visuals/items/InventoryItems.h"

namespace {

using ItemType = BaseInventoryItem::ItemType;

constexpr int PlateLength = 8;

// How the questions speak of an item.
struct Wording {
    const char* kind = nullptr; // text key for the headline; none: there is no headline
    bool isChanged = false;     // a car always has one, so it goes by its kind and not by its name
    MessageIcons icon = MessageIcons::DEFAULT;
};

Wording WordingOf(ItemType type) {
    switch (type) {
    case ItemType::BUCKETS:
        return {"color", true, MessageIcons::CAR_PAINT};
    case ItemType::PLATES:
        return {"plate", true, MessageIcons::CAR_PLATE};
    case ItemType::WHEELS:
        return {"wheels", true};
    case ItemType::STICKERS:
        return {"sticker"};
    case ItemType::ACCESSORIES:
        return {"accessory"};
    default:
        return {};
    }
}

std::string UpperName(const BaseInventoryItem& item) {
    return Culture::Current().ToUpper(ItemLook::NameOf(item));
}

void AskAbout(const std::string& verb, const Car& car, const BaseInventoryItem& item,
              const std::string& remark, WorkshopQuestions::Action onYes) {
    Wording words = WordingOf(item.itemType);
    std::string headline = words.kind ? FillText(Localized(verb + "_x"), Localized(words.kind)) : "";
    std::string thing = words.isChanged ? Localized(words.kind) : UpperName(item);
    std::string text = FillText(Localized(verb + "_are_you_sure"), thing, car.carData->unicar()->GetName());
    MVMessage::ShowQuestion(headline, text + remark)
        .AddButton(Localized("yes"), std::move(onYes), ButtonStyle::NORMAL)
        .AddButton(Localized("no"), {}, ButtonStyle::SMALL)
        .SetMessageIcon(words.icon)
        .EnqeueMVMessageInstance();
}

const BaseInventoryItem* ReplacedBy(const BaseInventoryItem& added, const Car& car) {
    if (added.itemType == ItemType::PLATES) return nullptr;
    auto* mounted = dynamic_cast<const AccessoryInventoryItem*>(&added);
    for (const std::string& key : car.carData->accessories) {
        const BaseInventoryItem* fitted = MVManagers::instance->mvPlayerinventory->GetAccessory(key);
        auto* other = dynamic_cast<const AccessoryInventoryItem*>(fitted);
        if (mounted ? other && other->transformPlacement == mounted->transformPlacement
                    : fitted && fitted->itemType == added.itemType)
            return fitted;
    }
    return nullptr;
}

}

std::string WorkshopQuestions::FindAccessoryToRemove(const Car& car, const BaseInventoryItem& added) {
    const BaseInventoryItem* replaced = ReplacedBy(added, car);
    return replaced ? replaced->key : "";
}

void WorkshopQuestions::AskToFit(const Car& car, const BaseInventoryItem& item, Action onYes) {
    // Former paint and plates don't come back.
    bool losesFormer = item.itemType == ItemType::BUCKETS || item.itemType == ItemType::PLATES;
    const BaseInventoryItem* replaced = losesFormer ? nullptr : ReplacedBy(item, car);
    std::string remark = losesFormer ? "\n\n" + Localized("old_look_is_lost")
                         : replaced  ? "\n\n" + FillText(Localized("this_would_remove"), UpperName(*replaced))
                                     : "";
    AskAbout(WordingOf(item.itemType).isChanged ? "change" : "add", car, item, remark, std::move(onYes));
}

void WorkshopQuestions::AskToTakeOff(const Car& car, const BaseInventoryItem& item, Action onYes) {
    AskAbout("remove", car, item, "", std::move(onYes));
}

void WorkshopQuestions::AskForPlate(std::function<void(const std::string&)> onOk, Action onNo) {
    // An empty plate would use one up.
    auto takeText = [onOk, onNo] {
        auto text = ExtensionMethods::Trim(MVMessage::instance->inputField->GetInputField().GetText());
        text.empty() ? onNo() : onOk(text);
    };
    MVMessage::ShowQuestion(Localized("plate_custom"), Localized("letter_rules"))
        .AddButton(Localized("ok"), takeText, ButtonStyle::NORMAL)
        .AddButton(Localized("no"), onNo, ButtonStyle::SMALL)
        .AddFunctionToBackBttn(onNo)
        .SetMessageIcon(MessageIcons::CAR_PLATE)
        .SetInputField(Localized("plate_custom"), "", PlateLength, NameRules::FilterField)
        .EnqeueMVMessageInstance();
}

void WorkshopQuestions::ShowPlateError() {
    MVMessage::ShowMessage(Localized("plate_custom"), Localized("plate_custom_error"))
        .SetMessageIcon(MessageIcons::CHEATER)
        .AddOk()
        .EnqeueMVMessageInstance();
}
