#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"
#include <deque>

class Canvas;
class ShowScannedCar;
class Texture;
class ViewCarStats;
class ViewLevelUp;
struct Car;

// A stage on which a car is shown, with its views and what their buttons ask for. The garage has one of its
// own. Another one reveals the cars that the player gains, one after the other.
class ShowACar : public Component {
public:
    static inline Ref<ShowACar> instance; // the one that reveals; it goes with its scene

    // Now, or when those before it are done; then it always has the scrap area, and no background.
    static void ShowANewCar(const Ptr<Car>& newCar, bool showScrapArea,
                            const AssetPtr<Texture>& background = nullptr);
    static void ShowNextCar();
    static bool HasCarsInQueue() { return !showCars.empty(); }
    // In place of those that wait. It starts nothing.
    static void ShowMultipleCars(const std::vector<Ptr<Car>>& cars);
    static void ForgetCars() { showCars.clear(); }
    static bool IsShowingCar() { return isShowingCar; }
    static void SetIsShowingCar(bool set) { isShowingCar = set; }
    // Makes the instance where the scene has none yet.
    static ShowScannedCar& GetShowScannedCar();

    Ref<ViewCarStats> carStats;
    Ref<ShowScannedCar> showScannedCar; // not in the garage
    Ref<ViewLevelUp> carLevelUp;        // only in the garage
    Ref<Object> showCarObj, showCarCarObj, camObj;
    Ref<Canvas> canvas;

    Event<> onShowNickname, onToggleFavorite, onScrapCar, onTestDrive, onBuildCar;
    std::function<void()> OnCloseShowACar; // takes over when the last reveal is closed, once

    void Bttn_ShowNickname() { onShowNickname.Raise(); }
    void Bttn_ToggleFavorite() { onToggleFavorite.Raise(); }
    void Bttn_ScrapCar() { onScrapCar.Raise(); }
    void Bttn_TestDrive() { onTestDrive.Raise(); }
    void Bttn_BuildCar() { onBuildCar.Raise(); }

private:
    static inline std::deque<Ptr<Car>> showCars;
    static inline bool isShowingCar = false;

    SCENE_FIELDS(carStats, showScannedCar, carLevelUp, showCarObj, showCarCarObj, camObj, canvas)
    SCENE_OPERATIONS(Bttn_ShowNickname, Bttn_ToggleFavorite, Bttn_ScrapCar, Bttn_TestDrive, Bttn_BuildCar)
};
