#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Animator;
class Car3DModel;
class RevealHighlights;
class RevealPicture;
class ShowACar;
class SoundSource;
class Texture;
struct Car;

// Reveals a new car: it drives in over the present screen, is celebrated, and ends in its profile.
class ShowScannedCar : public Component {
public:
    enum class ShowScannedCarState { NOTSHOWING, INTRO, FIRSTSCANOFTHEDAY, NEWUNICAR, PROFILE };

    Ref<ShowACar> showACar;
    Event<> cameraDisable;          // it covers the screen now
    static inline Event<> onClosed; // the screen beneath is back

    void ShowCar(const Ptr<Car>& car, bool showScrapArea);
    // Seen around the car until the screen is covered.
    void SetBackgroundCanvas(const AssetPtr<Texture>& image);
    // On to the next car that waits, or back to the screen beneath.
    void EndShowCar();
    void DisableShowScannedCars();
    bool IsShowningACar() const { return _isShowing; }
    ShowScannedCarState State() const { return currentShowScannedCarState; }

    // Called by the drive-in, in this order.
    void DisableMVCamera();
    void ShowFirstScanOfTheDay();
    void CarDriveInDone();

    void ContinueShowScannedCar();

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void FollowDriveIn(Car3DModel& model);
    void ShowBanner();
    void ShowProfile();
    void Close();
    void ScrapCar();

    Ref<RevealPicture> picture;
    Ref<RevealHighlights> highlights;
    Ref<Animator> carAnimator;
    Ref<Object> carPosition, wheelRotation; // animated, for the body and the wheels to follow
    Ref<Object> _screen_Overlay;
    Ref<SoundSource> ss_ScanSuccessful;

    ShowScannedCarState currentShowScannedCarState = ShowScannedCarState::NOTSHOWING;
    Ptr<Car> currentNewCar; // none once it is scrapped
    bool _isShowing = false;
    double closedAt = 0; // the button stays while whoever takes over gets going

    SCENE_FIELDS(showACar, picture, highlights, carAnimator, carPosition, wheelRotation, _screen_Overlay,
                 ss_ScanSuccessful)
    SCENE_OPERATIONS(DisableMVCamera, ShowFirstScanOfTheDay, CarDriveInDone, ContinueShowScannedCar)
};
