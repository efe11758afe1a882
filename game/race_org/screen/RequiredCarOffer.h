#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class BackendAnswer;
class CanvasGroup;
class RaceEntry;
class RaceStage;
class ShopLoader;
class ShowRaceScreen;
class Sprite;
class Template;
struct Car;
struct MVRace;
struct ToolboxContentAmount;
struct UniCar;

// Sells a car to a player who has none that a race admits, reveals it, and starts the race with it.
class RequiredCarOffer : public Component {
public:
    // As far as the game knows without asking the backend.
    static bool MayOffer(const MVRace& race);
    // If the backend agrees, and the player is still looking for a car by then.
    void Offer(const Ptr<MVRace>& race);
    // Until the new car's reveal is closed.
    bool IsBuying() const { return isBuying; }

    void OnDisabled() override { question.Drop(); }

private:
    struct Deal {
        Ptr<UniCar> unicar;
        bool buySlot = false; // the garage is full
        int price = 0;
    };

    void ShowMissingRequirementMessage();
    void ShowOnStage(const Deal& deal) const;
    Ptr<ToolboxContentAmount> ContentOf(const Deal& deal) const;
    void OnDecline();
    Routine LeaveCarListIE();
    void OnBuyRequiredCar(const Deal& deal);
    void OnBuyCarReturn(const Ptr<Car>& car);
    void OnRevealClosed(const std::string& carID);
    void OnBuyCarError(const BackendAnswer& answer, const std::string& refused);

    Ref<Object> notice; // that no car fits
    Ref<ShowRaceScreen> raceScreen;
    Ref<RaceEntry> entry;
    Ref<RaceStage> stage;
    Ref<CanvasGroup> _canvasGroup;
    Ref<ShopLoader> _shopLoader;
    AssetPtr<Template> _buySlotTemplate;
    AssetPtr<Sprite> _buySlotSprite;

    Ptr<MVRace> currentRace;
    Latest question;
    bool isBuying = false;

    SCENE_FIELDS(notice, raceScreen, entry, stage, _canvasGroup, _shopLoader, _buySlotTemplate,
                 _buySlotSprite)
};
