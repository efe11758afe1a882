#include "game/shop/buying/ShopQuestions.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVToolboxManager.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/colors/ColorHandler.h"
#include "game/shop/ShopArt.h"
#include "game/shop/ShopStage.h"
#include "game/shop/buttons/ShopButton.h"
#include "game/shop/buying/ShopPurchases.h"
#include "game/shop/catalogue/ShopCatalogue.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/items/ItemLook.h"
#include "game/visuals/stages/MVRenderTexture.h"
#include <algorithm>

REGISTER_COMPONENT(ShopQuestions);

static Ptr<ToolboxContentAmount> NamedContent(const std::string& name, const std::string& text) {
    auto content = Make<ToolboxContentAmount>();
    content->SetEmpty();
    content->contentType = ToolboxContentType::OTHER;
    content->toolboxName = name;
    content->extraText = text;
    return content;
}

// Such a panel stands low, which leaves room above it for what is sold.
static void ShowContent(MVMessageInstance& question, Ptr<ToolboxContentAmount> content,
                        Object* card = nullptr) {
    constexpr float yOffsets = 170;
    question.SetToolboxContent(std::move(content), card)
        .SetYOffset(yOffsets)
        .SetButtomCenterAnchor(true)
        .SetCanPressBackground(false);
}

bool ShopQuestions::TakesPresses() {
    return MVShop::instance->IsOpen() && !MVShop::instance->IsLoading() && !MVMessage::IsShowingMessage();
}

void ShopQuestions::Begin(const std::string& key) {
    if (ShopButton* card = catalogue->FindCard(key)) card->PopButton(0, false);
    stage->Hide3DGraphicsAndCamera();
}

MVMessageInstance ShopQuestions::Question(const std::string& key, ShopPrices::Costs costs, Buy buy) const {
    auto hideStage = WhileAlive(stage.Get(), &ShopStage::HideWithQuestion);
    auto confirm = [key, buy, hideStage, purchases = purchases] {
        hideStage();
        if (MVShop::instance->IsOpen()) ((*purchases).*buy)(key);
    };
    return MVMessage::ShowQuestion("", "")
        .AddButton(ShopPrices::CreateCostText(costs), confirm, ButtonStyle::SHOP)
        .AddFunctionToBackBttn(hideStage)
        .SetShowMessageIcon(false)
        .SetForceMessage(true);
}

void ShopQuestions::ShowStage(MVMessageInstance& question, float offset) const {
    question.SetRenderTexture(stage->GetRenderTexture().Shared(), offset);
}

// --- Listed goods

void ShopQuestions::ShowBuyQuestion(const std::string& shortCode) {
    if (!TakesPresses() || Clock::UnscaledTime() - lastPress < 0.15) return;
    lastPress = Clock::UnscaledTime(); // a paused race may wait below the shop
    Begin(shortCode);
    const VirtualGood* good = MVManagers::Backend().shop->GetVirtualGood(shortCode);
    if (!good) return;
    if (good->type == "CURRENCY") return purchases->TellNotBought(); // nothing is sold for money

    MVMessageInstance question = Question(shortCode, good->currencyCosts, &ShopPurchases::BuyVirtualGood);
    auto names = [&](const char* word) { return shortCode.find(word) != std::string::npos; };
    if (names("toolcabinet"))
        AboutCabinet(question, ShopPrices::GetToolcabinetId(shortCode));
    else if (good->HasTag("accessory"))
        AboutAccessory(question, shortCode);
    else if (good->HasTag("greens"))
        AboutPack(question, shortCode, RessourcesToShow::GREENS);
    else if (names("tools"))
        AboutPack(question, shortCode, RessourcesToShow::TOOLS);
    else if (names("slots"))
        AboutPack(question, shortCode, RessourcesToShow::CARS);
    else
        AboutOtherGood(question, *good);
    question.EnqeueMVMessageInstance();
}

void ShopQuestions::AboutCabinet(MVMessageInstance& question, int id) const {
    ShowContent(question, MVManagers::instance->mvToolboxManager->GetToolCabinetById(id));
    question.SetRays(ItemLook::RarityColor(id + 1));
    stage->ShowToolboxGraphics(id);
    ShowStage(question, -800);
}

void ShopQuestions::AboutPack(MVMessageInstance& question, const std::string& shortCode,
                              RessourcesToShow content) const {
    bool isRoom = content == RessourcesToShow::CARS;
    std::string name = Localized(shortCode);
    auto pack = NamedContent(name, FillText(Localized(isRoom ? "buy_slots_text" : "buy_tools_text"), name));
    int amount = ShopPrices::GetPackAmount(shortCode, content).value_or(0);
    int place = catalogue->GetBttnChildIndex(shortCode);
    if (content == RessourcesToShow::TOOLS) {
        pack->tools = MinMax(amount, -1);
        stage->SpawnToolsObj(place);
        question.SetRays(MVManagers::instance->colorHandler->toolsRedColor);
    } else if (content == RessourcesToShow::GREENS) {
        pack->greens = MinMax(amount, -1);
        stage->SpawnGreensObj(place);
        question.SetRays(MVManagers::instance->colorHandler->greensGreenColor);
    } else {
        pack->workshopSlots = amount;
        stage->SpawnSlotsObj(place);
        question.SetRays(ShopArt::Get()->workshopBlue);
    }
    ShowContent(question, pack);
    ShowStage(question, -750);
}

void ShopQuestions::AboutAccessory(MVMessageInstance& question, const std::string& key) const {
    std::string name =
        ExtensionMethods::Capitalize(LocalizationManager::instance->GetLocalizedAccessory(key).Name);
    auto content = NamedContent(name, FillText(Localized("buy_accessory_text"), name));
    content->fixedAccessory = {key};
    stage->SpawnAccessoryObj(key);
    ShowContent(question, content);
    ShowStage(question, -700);
    question.SetRays(Color());
}

void ShopQuestions::AboutOtherGood(MVMessageInstance& question, const VirtualGood& good) const {
    question.SetYOffset(-200);
    // The backend knows a single name for all languages.
    question.headline = Culture::Current().ToUpper(
        LocalizationManager::GetLozalizedString("", good.shortCode, good.displayName));
}

// --- Offers of the day, and bundles

void ShopQuestions::ShowBuyDailyQuestion(const std::string& key) {
    if (!TakesPresses()) return;
    Begin(key);
    const VirtualGoodDaily* deal = MVManagers::Backend().shop->GetVirtualGoodsDaily(key);
    if (!deal) return;
    MVMessageInstance question = Question(key, ShopPrices::CostsOf(*deal), &ShopPurchases::BuyDailyDeal);
    AboutAccessory(question, key);
    question.EnqeueMVMessageInstance();
}

void ShopQuestions::ShowBuyPartQuestion(const std::string& unikey) {
    if (!TakesPresses()) return;
    Begin(unikey);
    const VirtualGoodParts* parts = MVManagers::Backend().shop->GetVirtualGoodsPart(unikey);
    if (!parts) return;
    std::string name = MVManagers::instance->mvUnicarManager->GetUnicarByKey(unikey)->GetName();
    std::string amount = MVResources::GetRessourcesAmountAndIcon(parts->amount, SpriteIcons::partsIcon);
    auto content = NamedContent(FillText(Localized("x_parts"), name),
                                FillText(Localized("buy_parts_text"), amount, name));
    content->fixedParts[unikey] = parts->amount;

    MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    const CarTag& tag = cars.GetCarTagFromUniKey(unikey);
    bool isOwned =
        MVCarHandler::playerCarCatalogue.GetCatalougeStatusOfCar(unikey) == CarCatalougeStatus::OWNED;
    cars.MVRenderTexture->ShowCar(unikey, true,
                                  isOwned ? std::nullopt : std::optional(tag.GetDarkenTagColor()));

    MVMessageInstance question = Question(unikey, ShopPrices::CostsOf(*parts), &ShopPurchases::BuyDailyParts);
    ShowContent(question, content);
    question.AddTagBackground(*std::ranges::find(cars.carTags, &tag, &AssetPtr<CarTag>::Get))
        .SetRays(Color())
        .SetRenderTexture(cars.MVRenderTexture->GetRenderTexture().Shared(), -630)
        .EnqeueMVMessageInstance();
}

void ShopQuestions::ShowBuyBundleQuestion(const std::string& key) {
    if (!TakesPresses()) return;
    Begin(key);
    Ptr<Bundle> bundle = catalogue->GetVirtualGoodBundle(key);
    ShopButton* card = catalogue->FindCard(key);
    if (!bundle || !card) return;
    MVMessageInstance question = Question(key, ShopPrices::CostsOf(*bundle), &ShopPurchases::BuyBundle);
    ShowContent(question, bundle->ToToolboxAmount(), card->object);
    ShowStage(question, -25); // for a look at one of its cabinets
    // On a low screen the card needs the room above the panel.
    question.SetYOffset(std::clamp(MVscreenresolutionHelper::LocalScreenHeight() - 1300, 36.0f, 170.0f));
    question.SetRenderTextureAnchor(RenderTextureAnchor::BUTTOM).EnqeueMVMessageInstance();
}
