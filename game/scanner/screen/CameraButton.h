#pragma once
#include "engine/scene/Component.h"
#include "game/data/colors/ButtonColor.h"
#include "game/ui/buttons/MVButton.h"

// The colour of the scan button tells what a press will do.
class CameraButton : public Component {
public:
    void SetNormal() { camera_bttn->SetColor(*_cameraColor); }
    void SetOutOfPower() { camera_bttn->SetColor(*_cameraPayColor); }
    void SetGarageFull() { camera_bttn->SetColor(*_cameraGarageFullColor); }

private:
    Ref<MVButton> camera_bttn;
    AssetPtr<ButtonColor> _cameraColor, _cameraPayColor, _cameraGarageFullColor;

    SCENE_FIELDS(camera_bttn, _cameraColor, _cameraPayColor, _cameraGarageFullColor)
};
