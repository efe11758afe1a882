#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class BaseInventoryItem;
class Image;
class RaceGroup;
class Template;
class Text;
class Texture;
class TextureImage;
enum class ToolTipAnchor;

// A division on the ladder: its cars, the points that it takes, and what it brings.
class RaceGroupVisuals : public Component {
public:
    using Accessories = std::vector<const BaseInventoryItem*>;

    // A short tooltip that scrolls with the ladder.
    static void Explain(const Text& label, const std::string& text, ToolTipAnchor anchor, float offset);

    void SetToRacegroup(int rank, const RaceGroup& raceGroup, const Accessories& accessories,
                        const AssetPtr<Texture>& lineUp);
    // It lies above the player's.
    void DisableRaceGroup();

    void Bttn_Group();
    void Bttn_RequiredPoints();
    void Bttn_Boost();

private:
    // Each keeps its transparency.
    static void SetColorToList(const Color& color, const std::vector<Ref<Image>>& images);
    void SetAccessories(const Accessories& accessories);

    int _currentRaceGroupIndex = -1;

    Ref<Image> background_Image, backgroundOverlay_Image;
    Ref<TextureImage> groupCar_Image;
    Ref<Text> rewards_text, groupNumber_text, groupName_text, groupAmount_text, groupAmountSmall_text;
    std::vector<Ref<Image>> lighterBackground_list, darkerBackground_list;
    Ref<Object> _skillIcon, _lootObj, _multiplierObj, _lootParent;
    AssetPtr<Template> _lootTemplate;

    SCENE_FIELDS(background_Image, backgroundOverlay_Image, groupCar_Image, rewards_text, groupNumber_text,
                 groupName_text, groupAmount_text, groupAmountSmall_text, lighterBackground_list,
                 darkerBackground_list, _skillIcon, _lootObj, _multiplierObj, _lootParent, _lootTemplate)
    SCENE_OPERATIONS(Bttn_Group, Bttn_RequiredPoints, Bttn_Boost)
};
