#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Template;

// Shows one of several garages; the arrow keys lead to the others.
class GarageSwitcher : public Component {
public:
    void ShowNextGarage() { Step(1); }
    void ShowPreviousGarage() { Step(-1); }
    void UpdateGarageLevel();

    void OnStarted() override;
    void OnUpdate() override;

private:
    void Step(int way);
    Object& Current() const { return *instancedGarages.at(size_t(index)); }

    std::vector<AssetPtr<Template>> garageBackgroundModels; // their names hold their levels
    Ref<Object> levelObject;                                // its child "level-text" tells the level
    int index = 0;

    std::vector<Ref<Object>> instancedGarages;
    Ref<Object> garageLevel;

    SCENE_FIELDS(garageBackgroundModels, levelObject, index)
    SCENE_OPERATIONS(ShowNextGarage, ShowPreviousGarage, UpdateGarageLevel)
};
