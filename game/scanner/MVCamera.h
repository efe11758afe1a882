#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "services/platform/DeviceCamera.h"

class AudioSource;
class CameraButton;
class CameraScannerAimation;
class MVShowMissions;
class ScannerControls;
class ScannerGauge;
class SoundSource;
class Sprite;
class Viewfinder;
struct Car;

// The scanner's screen. It leads one scan at a time from the shot to the reveal, or to the reason why not.
class MVCamera : public Component {
public:
    static inline Ref<MVCamera> instance;

    // From the shot until all is in its place again.
    bool IsScanning() const { return isScanning; }
    DeviceOrientation GetCurrentDeviceOrientation() const { return currentOrientation; }

    // The player's charges have changed.
    void UpdatePowerSlots();
    // The reveal of a new car has closed.
    void AfterScannedCar();

    void Bttn_TakePicture();
    void Bttn_TapBackground();
    void Bttn_Refill();
    void Bttn_Info();
    void Bttn_Missions();
    void Garage_bttn();

    void OnStarted() override;
    void OnUpdate() override;
    void OnDestroyed() override;

private:
    void OnStartUp();
    void UpdateOrientation(DeviceOrientation orientation, bool force);
    void ShowWhatAScanLacks();
    void CheckForEmptyCameraTooltip();

    void Occupy();
    void Shoot();
    void Send(const std::optional<Picture>& picture);
    bool CanReveal(int scan) const;
    void OnScannerDone(const Ptr<Car>& car);
    void OnScannerFail(const std::string& error, const std::string& plate, const std::string& errorKey);
    Routine ShowNewCar(float wait);
    Routine AfterScanWait();
    Routine WaitOnFail(bool wasNoCar);

    Ref<Viewfinder> viewfinder;
    Ref<ScannerControls> controls;
    Ref<ScannerGauge> gauge;
    Ref<CameraScannerAimation> cameraScannerAnimation;
    Ref<CameraButton> cameraButton;
    Ref<MVShowMissions> showMissions;
    Ref<AudioSource> sound_loading;
    Ref<SoundSource> ss_ScanStart;
    Ref<Object> garageButton, refillButton; // there only while they are of use
    AssetPtr<Sprite> howToSpotSprite;

    DeviceOrientation currentOrientation = DeviceOrientation::Portrait;
    double lastTakePicture = 0;
    int scans = 0;
    bool hasFailed = false; // the last scan
    bool isScanning = false, canTakePicture = true, hasShownOutOfPower = false;
    Ptr<Car> newCar; // until its reveal begins
    RoutineHandle recovery;

    SCENE_FIELDS(viewfinder, controls, gauge, cameraScannerAnimation, cameraButton, showMissions,
                 sound_loading, ss_ScanStart, garageButton, refillButton, howToSpotSprite)
    SCENE_OPERATIONS(Bttn_TakePicture, Bttn_TapBackground, Bttn_Refill, Bttn_Info, Bttn_Missions, Garage_bttn)
};
