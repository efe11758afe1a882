#pragma once
#include "engine/core/WhileAlive.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include "game/progression/levels/track/TrackStop.h"

class ButtonColor;
class CarImage;
class Image;
class MVButton;
class Text;
class TextureImage;
struct UniCar;

// One reward on the track. It is held down and tells what it is, until it pops out to be claimed.
class DriverProgressionButton : public Component {
public:
    enum class ButtonType { NOTSET, GAMEPLAY, CAR, SLOTS, GREENS, ACCESSORY, TOOLBOX, TOOLS, WORKSHOP };

    // NOTSET for a reward of no known kind.
    static ButtonType TypeOf(const TrackReward& reward);

    ButtonType buttonType = ButtonType::NOTSET;

    void SetToReward(const TrackReward& reward);
    // A car that is still locked shows as a silhouette. The track has no such button.
    void SetToCarUnlock(const UniCar& uniCar, bool unlocked);
    void SetOnPress(std::function<void()> action) { onPress = std::move(action); }

    void SetNormal();
    void SetReadyToCollect();
    void SetCollected();
    // False when it is not ready to be collected.
    bool PopOutReadyToCollect(float wait);
    void HoldDown();
    bool OpensSomething() const {
        return buttonType == ButtonType::WORKSHOP || buttonType == ButtonType::GAMEPLAY;
    }
    void ShowTooltip();
    void OnPool();

    void Bttn_Claim();

    void OnDestroyed() override;

private:
    void SetTexts(const std::string& text);
    void SetTooltip(std::string text) { tooltip = std::move(text); }
    void SetToGreens(int amount);
    void SetToTools(int amount);
    void SetToGarageSlots(int amount);
    void SetToToolbox(int toolboxID);
    void SetToAccessory(const std::string& key, int amount);
    void SetWorkshopLevel(int level);
    // None for a gameplay without a stage.
    const Template* Get3DLayout(const std::string& layoutName) const;
    void SetGameplay(const std::string& gameplay, const Template* layout);
    void SetToUnknown(const TrackReward& reward);
    void ShowStage(const Template& layout);
    void SetState(RewardState newState, const ButtonColor& color);
    void SetGrayedOut(bool set);

    std::optional<RewardState> state; // none in the pool
    bool _isPopped = false;
    std::string tooltip;
    std::function<void()> onPress;
    Latest icon;
    Ref<Object> _obj3DLayout;

    Ref<MVButton> _thisButton;
    Ref<Image> _buttonImage;
    Ref<Text> _buttonText;
    Ref<Object> checkMark, halo;
    // Of gameplay buttons alone. A stage's file is named as the gameplay that it shows.
    Ref<Image> _buttonTopBackgroundImage;
    Ref<TextureImage> _rawImage;
    std::vector<AssetPtr<Template>> specialBttnLayouts;
    // Of car buttons alone.
    Ref<Image> _carLogoImage;
    Ref<CarImage> _carImage;

    SCENE_FIELDS(buttonType, _thisButton, _buttonImage, _buttonText, checkMark, halo,
                 _buttonTopBackgroundImage, _rawImage, specialBttnLayouts, _carLogoImage, _carImage)
    SCENE_OPERATIONS(Bttn_Claim)
};
ENUM_NAMES(DriverProgressionButton::ButtonType, NOTSET, GAMEPLAY, CAR, SLOTS, GREENS, ACCESSORY, TOOLBOX,
           TOOLS, WORKSHOP)
