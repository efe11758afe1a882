#pragma once
#include "engine/core/math/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class CaptureWithAlpha;
class CarViewer;
class Material;
class Renderer;

// Saves the viewer's car from one side after the other, as transparent pictures.
class CarViewerCapture : public Component {
public:
    float divideOverAngle = 90, steps = 7;
    float rotationAmount = 0; // of one step
    int width = 1024, height = 1024, upscaleFactor = 4;
    bool useCameraSize = false, isAccessory = false;
    std::string subfolder, fileName; // without a name the car's is taken

    // The pictures are numbered from 1. Ignored while a series is under way.
    void SaveSeries();
    void SetFileName(const std::string& newFileName) { fileName = newFileName; }
    glm::ivec2 GetCameraSize() const;

    void LookForCamera();
    // Takes the ground out of the picture, and brings it back.
    void SetupScene();
    void ResetScene();
    void SetUpCarViewer();
    void SetCarStatic();
    void ApplyNewSettings();
    void SetStartRotation();
    void RotateCar();
    void RecalculateRotationAngle();

    void OnCreated() override;

private:
    Routine SeriesIE();
    static Until PauseFor(float time);

    Ref<CarViewer> carviewer;
    Ref<CaptureWithAlpha> alphaCamera;
    Ref<Renderer> ground;
    std::vector<Ref<Renderer>> masks;
    AssetPtr<Material> maskingMaterial; // none: the ground is hidden
    int maskingValue = -1;              // its queue

    std::vector<std::pair<Ref<Renderer>, std::vector<AssetPtr<Material>>>> unmasked;
    bool isSaving = false;

    SCENE_FIELDS(divideOverAngle, steps, width, height, upscaleFactor, useCameraSize, isAccessory, subfolder,
                 fileName, carviewer, alphaCamera, ground, masks, maskingMaterial, maskingValue)
    SCENE_OPERATIONS(SaveSeries, SetFileName)
};
