#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Camera;
class Car3DModel;
class RenderTexture;
class ZoomToCar;
struct Car;

// Where the cars of a profile are filmed, one at a time: a new one pushes the old one out of the picture.
class FavoriteCarStage : public Component {
public:
    // Switches it on. The picture is made once, so many units large.
    const AssetPtr<RenderTexture>& Open(Vec2 size);
    void Close();

    // From the right with 1, from the left with -1, on the spot with 0.
    void SpawnCar(const Ptr<Car>& car, int dir, std::function<void()> onArrived);
    // One is being loaded, or slides in.
    bool IsSpawning() const { return spawning; }
    // Also one that is still on its way.
    void ClearCars();
    void Bttn_JumpCurrentCar();
    Object& CameraPointsParent() const { return *_pointsParent; }

private:
    void Arrive(Car3DModel& model, const Car& car, int dir);
    void Slide(int dir);

    Ref<Camera> renderCamera;
    Ref<Object> _carModelParent, _carModelParent2, _tempSpawnPosition, _pointsParent;
    Ref<ZoomToCar> _zoomToCar;
    AssetPtr<RenderTexture> _carRenderTexture;
    Ref<Car3DModel> _currentCarObj;
    Latest spawn;
    bool spawning = false;

    SCENE_FIELDS(renderCamera, _carModelParent, _carModelParent2, _tempSpawnPosition, _pointsParent,
                 _zoomToCar)
};
