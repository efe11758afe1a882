#pragma once
#include "engine/scene/Component.h"
#include "services/platform/DeviceCamera.h"

class Image;
class Text;

// How the things over the camera's picture come, go and turn.
class ScannerControls : public Component {
public:
    void SetScanButton(bool show);
    void SetUpperButtons(bool show);
    // These two, and the back button.
    void SetAll(bool show);

    void ShowErrorMessage(const std::string& text);
    void HideErrorMessage();
    // Rings spread from the information button, up to the third.
    void PopReadMore(int count = 0, float delay = 0);
    // A word over the scan button; it stays when it has no time.
    void ShowTooltip(const std::string& text, float offset, std::optional<float> seconds);

    void TurnTo(DeviceOrientation orientation);

    void OnStarted() override;
    void OnDestroyed() override;

private:
    Ref<Object> camera_bttn, upperButtonsObj, errorMessageObj;
    Ref<Text> errorMessage;
    Ref<Image> readMoreRecttransform;
    std::vector<Ref<Object>> rotateObjects; // the first also makes room for itself
    float backButtonDrop = 0;               // the player's picture is in its usual place

    std::optional<Vec2> usualBackPlace;

    SCENE_FIELDS(camera_bttn, upperButtonsObj, errorMessageObj, errorMessage, readMoreRecttransform,
                 rotateObjects, backButtonDrop)
};
