#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/assets/Template.h"

class CanvasGroup;
class MVButton;
class ScrollView;
class Slider;
class ToolboxContentElement;
enum class RessourcesIcons;
struct Toolbox;

// The end of a toolbox's opening: all of its content in tiles, and the offer to double it for a video.
class ToolboxSummary : public Component {
public:
    // Unseen until it is shown. The car types come in that order.
    void CreateSummery(const Ptr<Toolbox>& shown, const std::vector<std::string>& carTypes);
    void Show();
    void Clear();

    // Its video is asked for.
    void DoubleToolbox();
    // It has brought nothing, for that reason.
    void OfferAgain(const std::string& reason);
    // What the video has brought flies to the counters, unless the player has gone on meanwhile.
    void ShowDoubleToolboxVisuals(const Toolbox& more);
    void HideDoubling();

private:
    ToolboxContentElement& AddTile(const Template& tile, Object& grid);
    void PlaceTiles();
    bool MayDouble() const;
    void ShowButtons(float delay, bool offersDoubling);
    void AwaitDoubling();
    void CountMoreContent(const Toolbox& more);
    void FlyMore(RessourcesIcons type, ToolboxContentElement* tile, int before, int more);

    Ref<Object> summeryGrid_resources, summeryGrid_other, _toolboxBackBttn;
    Ref<ScrollView> _summeryScrollRect;
    Ref<CanvasGroup> _canvasGroupMaskTop, _canvasGroupMaskButtom;
    Ref<MVButton> _doubleToolboxBttn;
    Ref<Slider> _doubleToolboxSlider;
    AssetPtr<Template> _toolboxContentParts, _toolboxContentAccessories, _toolboxContentGreens,
        _toolboxContentTools;

    Ptr<Toolbox> toolbox;
    bool isDoubling = false; // its video was started
    std::vector<Ref<ToolboxContentElement>> _uiInstances;
    Ref<ToolboxContentElement> _uiInstanceGreens, _uiInstanceTools;
    std::vector<std::pair<std::string, Ref<ToolboxContentElement>>> partsTiles, itemTiles; // by key

    SCENE_FIELDS(summeryGrid_resources, summeryGrid_other, _toolboxBackBttn, _summeryScrollRect,
                 _canvasGroupMaskTop, _canvasGroupMaskButtom, _doubleToolboxBttn, _doubleToolboxSlider,
                 _toolboxContentParts, _toolboxContentAccessories, _toolboxContentGreens,
                 _toolboxContentTools)
};
