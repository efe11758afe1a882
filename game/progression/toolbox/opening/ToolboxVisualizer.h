#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/Template.h"
#include <deque>

class CanvasGroup;
class Image;
class MVMessageInstance;
class RenderTexture;
class Text;
class TextureImage;
class ToolboxCredit;
class ToolboxSummary;
class ToolboxVisualHandler;
class Tween;
enum class RessourcesIcons;
struct Toolbox;

// The view in which a toolbox is opened: the first tap opens the box, each further one brings the next card,
// and the last one the summary. It is shown while its object is active.
class ToolboxVisualizer : public Component {
public:
    enum class ToolboxStatus { NONE, NOTOPEN, OPENING, PARTS, ACCESSORY, TOOLS, GREENS, SUMMERY };

    void ShowAToolbox(const MVMessageInstance& message);
    void AdvanceToolbox();
    ToolboxStatus Status() const { return currentToolboxStatus; }
    // From the end of its way in to the beginning of its way out.
    bool IsCovering() const { return isCovering; }
    // A card hands its greens or tools to the counters, which are seen from then on.
    void CountIn(RessourcesIcons type, int amount, float wait);
    // Whether the player's record holds the content already.
    bool IsInRecord() const;

    void DoubleToolbox();
    void OfferDoublingAgain(const std::string& reason);
    void ShowDoubleToolboxVisuals(const Ptr<Toolbox>& more);

    void Bttn_ToolboxHide() { HideToolbox(false); }
    void HideToolbox(bool instant);
    // However the message has ended: the view goes, and what it has covered comes back.
    void CleanUpToolboxVisuals();

    // Ids beyond the last model begin with the first one again.
    AssetPtr<Template> Get3DToolboxPrefab(int toolboxID) const;
    AssetPtr<Template> Get3DToolcabinetPrefab(int toolcabinetID) const;
    const Template& GetToolboxCardPrefab(RessourcesIcons type) const;
    Object& GetMove3DElementsTo() const { return *_move3DToRectTransform; }

    void OnDestroyed() override;

private:
    void BuildStage(const Toolbox& toolbox);
    void AddCards(const Ptr<Toolbox>& toolbox);
    void ShowName(const Toolbox& toolbox);
    void FadeInToolboxImage();
    void SetCovering(bool set);
    void Open();
    void ShowContentIfOpening();
    void ShowToolboxContent();
    void ShowNextContent();
    void ShowCard();
    Color CardBackgroundColor() const;
    void FadeInCardText(RessourcesIcons type);

    Ref<TextureImage> toolboxImage;
    Ref<Image> _toolboxBackgroundImage;
    Ref<Text> _toolboxNameTMP; // its parent is a coloured label
    Ref<Text> _cardTypeTMP;
    Ref<CanvasGroup> _canvasGroupFade;
    Ref<Object> _move3DToRectTransform;
    Ref<ToolboxSummary> summary;
    AssetPtr<Template> _toolboxCardAccessory, _toolboxCardParts, _toolboxCardTools, _toolboxCardRessource;
    // Large, and not wanted when the game starts.
    AssetLink<Template> garagePrefab;
    std::vector<AssetLink<Template>> toolboxPrefabs, _toolcabinetPrefabs; // by id

    ToolboxStatus currentToolboxStatus = ToolboxStatus::NONE;
    std::deque<ToolboxStatus> currentToolboxStates; // still to come
    Ptr<ToolboxCredit> credit;
    Ref<ToolboxVisualHandler> garageInstance;
    AssetPtr<RenderTexture> toolboxRenderTexture;
    double lastShowContent = -1;
    double lastChange = 0; // the box has opened or a card has come, in unscaled time
    Ref<Tween> nextChange;
    bool isCovering = false;

    SCENE_FIELDS(toolboxImage, _toolboxBackgroundImage, _toolboxNameTMP, _cardTypeTMP, _canvasGroupFade,
                 _move3DToRectTransform, summary, garagePrefab, _toolboxCardAccessory, _toolboxCardParts,
                 _toolboxCardTools, _toolboxCardRessource, toolboxPrefabs, _toolcabinetPrefabs)
    SCENE_OPERATIONS(Bttn_ToolboxHide)
};
