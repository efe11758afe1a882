#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class BaseInventoryItem;
class CarNameAndTag;
class CarStats;
class Image;
class LevelCircle;
class MVButton;
class Text;
class TextureImage;
enum class RessourcesIcons;
struct Car;

// The tile of one thing that a toolbox or a reward holds. A tap tells what it is. Each kind has a template of
// its own, with only the parts that it needs.
class ToolboxContentElement : public Component {
public:
    Ref<MVButton> contentBttn;
    std::string toolTipString;
    bool hasTilesAbove = false; // its tooltip comes below it then

    // Drawn at random from all of that rarity.
    void SetToUnknownParts(int rarity, const std::string& amount, int maxAmount);
    void SetToUnknownAccessory(int rarity, const std::string& amount, int maxAmount);
    void SetToolbox(int id);
    virtual void SetToolcabinet(int id);
    void SetToRessource(RessourcesIcons kind, int amount);
    void SetAccessory(const BaseInventoryItem& item);
    void SetToSpeceficCar(const Ptr<Car>& car);
    // A car type that the game does not know shows only the amount.
    void SetToUnicarPart(const std::string& uniKey, int amount, bool setColor);

    void SetAmount(const std::string& text) { SetTexts("x" + text); }
    void SetTexts(const std::string& text);
    void SetRarity(int index);
    // Leaves the picture and the amount.
    void DisableText();
    void HideOutsizeMask(bool set);
    void SetAmountOverTime(int from, int to, float seconds);
    void PopAmounts();

    void Bttn_ShowTooltip();

    void OnUpdate() override;

private:
    void SetToUnknown(const std::string& key, int rarity, const std::string& amount, int maxAmount);
    void SetName(const std::string& name);
    void SetCarName(const std::string& uniKey);
    void SetCarTooltip(const std::string& uniKey);

    std::vector<Ref<Text>> _buttonTexts;    // the amount
    std::vector<Ref<Image>> _contentImages; // in the colour of the rarity
    // Optional.
    Ref<Text> _rarityText;
    Ref<Object> _textArea;
    Ref<Image> _accessoryImage;
    Ref<CarNameAndTag> _carNameAndTag;
    Ref<LevelCircle> _carLevelCircle;
    Ref<CarStats> _carStats;
    Ref<TextureImage> _carImageRaw;
    Ref<Object> _outSizeMaskObj; // shrinks away as it leaves this band of the screen
    float popValueXl = 195, popValueXr = 655;
    bool _showingOutsizeObj = true;

    SCENE_FIELDS(contentBttn, toolTipString, _buttonTexts, _contentImages, _rarityText, _textArea,
                 _accessoryImage, _carNameAndTag, _carLevelCircle, _carStats, _carImageRaw, _outSizeMaskObj,
                 popValueXl, popValueXr)
    SCENE_OPERATIONS(Bttn_ShowTooltip)
};
