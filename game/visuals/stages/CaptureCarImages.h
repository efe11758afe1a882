#pragma once
#include "engine/render/pictures/Texture.h"
#include "engine/scene/Component.h"
#include "game/data/cars/CarData.h"

class Camera;
class Car3DModel;
class RenderTexture;
class MVCarHandler;
class Sprite;
class Template;
struct Car;
template <class T> class AssetLink;

// Pictures of cars for lists: taken once on a small stage, and kept as files.
class CaptureCarImages : public Component {
public:
    using OnReturn = std::function<void(const AssetPtr<Texture>&)>;
    using OnSprite = std::function<void(const AssetPtr<Sprite>&)>;

    // The answer may come inside the call. Sprites hang from the middle of their upper edge.
    static void GetCarTexture(const BaseCarData& car, OnReturn onReturn);
    static void GetCarTexture(const Ptr<Car>& car, OnReturn onReturn);
    static void GetUnicarTexture(const std::string& uni_key, OnReturn onReturn);
    static void GetCarSprite(const BaseCarData& car, OnSprite onReturn);
    static void GetUnicarSprite(const std::string& uni_key, OnSprite onReturn);
    // Anew, after a change.
    static void SaveCarImage(const Ptr<Car>& car);

    // Takes it anew where it may overwrite.
    void SaveSpeceficCar(const BaseCarData& car, bool overwrite, OnReturn onReturn = {});
    void SaveSpeceficCarWithOverwriteModel(const BaseCarData& car, bool overwrite,
                                           const AssetLink<Template>& model, OnReturn onReturn = {});
    // Of all of the player's cars.
    void SaveCarImages();
    void ClearCarImagesList() { carImages.clear(); }
    // With their files.
    static void ResetAllSavedImages();

    void OnCreated() override { instance = this; }
    void OnStarted() override;
    void OnLowMemory() override { ClearCarImagesList(); }
    void OnUpdate() override;

private:
    struct Wish {
        BaseCarData car;
        OnReturn onReturn;
    };
    // A frame has time for one picture that is not known: the others wait, the latest wish first.
    bool Serve(const BaseCarData& car, const OnReturn& onReturn);
    void Remember(const std::string& name, const AssetPtr<Texture>& image);
    void SaveCarlistImage(const BaseCarData& car, bool overwrite, const AssetLink<Template>* model,
                          OnReturn onReturn);
    AssetPtr<Texture> TakePicture(Car3DModel& model, const BaseCarData& car);
    void LeftCornorCar(Car3DModel& model);
    static std::string GetCarTextureName(const BaseCarData& car);

    static inline Ref<CaptureCarImages> instance;

    Ref<Object> cameraSetupObj; // its light, switched on for the moment
    Ref<Object> carParent;
    Ref<Camera> captureCamera;
    Ref<MVCarHandler> carHandler;
    int imageWidth = 512, imageHeight = 512;
    Vec3 captureCamLocalpos{-26, 35, -450};
    std::vector<std::pair<std::string, AssetPtr<Texture>>> carImages; // by name, the latest last
    std::vector<Wish> wishes;
    AssetPtr<RenderTexture> target;
    int64_t busyUntil = -1; // frame

    SCENE_FIELDS(cameraSetupObj, carParent, captureCamera, carHandler, imageWidth, imageHeight,
                 captureCamLocalpos)
};
