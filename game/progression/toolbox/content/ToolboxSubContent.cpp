#include "game/progression/toolbox/content/ToolboxSubContent.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/input/InputReceiver.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/collections/MVToolboxManager.h"
#include "game/progression/toolbox/content/ToolboxContent.h"
#include "game/shop/MVShop.h"
#include "game/ui/CanvasOrderHelper.h"
#include "game/ui/MVMessage.h"

REGISTER_COMPONENT(ToolboxSubContent);

static void LiftAboveMessage(Object& thing, int steps = 1) {
    thing.Add<Canvas>().SetOrder(CanvasOrderHelper::GetSortingOrder(CanvasOrder::MESSAGE, steps));
    thing.Add<InputReceiver>();
}

static void Lower(Object& thing) {
    thing.Get<InputReceiver>()->Destroy();
    thing.Get<Canvas>()->Destroy();
}

void ToolboxSubContent::ShowSubToolcabinet(int id, Object& tile) {
    if (_showingSubContent && raisedTile == &tile) return Close();
    Ptr<ToolboxContentAmount> content = MVManagers::instance->mvToolboxManager->GetToolCabinetById(id);
    if (!content) return;
    MVShop::ShowToolbox(id);
    bool isSwitch = _showingSubContent;
    SetOpen(true);
    RaiseTile(tile);
    if (!_subToolboxContent) MakePanel();

    Object& nested = *_subToolboxContent->object;
    Tweens::Cancel(nested);
    nested.SetActive(true);
    nested.transform.SetLocalScale(isSwitch ? 0.5f : 0);
    Tweens::Scale(nested, 1, 0.1f).With(Ease::QuadOut).Unscaled();
    _subToolboxContent->SetToToolbox(*content, "");
    _subToolboxContent->SetArrow(GetTransform().PointToLocal(tile.transform.Position()).x);
}

// It stands on the strip, wherever that lies in the panel.
void ToolboxSubContent::MakePanel() {
    _subToolboxContent =
        MVMessage::instance->toolboxContentPrefab->Instantiate(strip.Get()).Get<ToolboxContent>();
    _subToolboxContent->SetAsSubContent();
    LiftAboveMessage(*_subToolboxContent->object, 2); // over the cabinet
}

// It lies over the message's own way back.
void ToolboxSubContent::OnUpdate() {
    if (!_showingSubContent || !Input::IsBackWanted()) return;
    Input::UseBack();
    Close();
}

void ToolboxSubContent::Close() {
    if (!_showingSubContent) return;
    SetOpen(false);
    Object& nested = *_subToolboxContent->object;
    Tweens::Cancel(nested);
    Tweens::Scale(nested, 0, 0.1f).With(Ease::QuadIn).Unscaled().OnComplete([this, &nested] {
        nested.SetActive(false);
        LowerTile();
    });
}

void ToolboxSubContent::Discard() {
    if (_showingSubContent) SetOpen(false);
    if (_subToolboxContent) _subToolboxContent->object->Destroy();
    LowerTile();
    Tweens::CancelAll(*dim->object);
    dim->SetAlpha(0);
    dim->object->SetActive(false);
}

void ToolboxSubContent::SetOpen(bool set) {
    _showingSubContent = set;
    panel->SetSubContentOverlay(set);
    panel->SetBackgroundBttns(set);
    FadeColor(set ? 0.5f : 0);
    Tweens::Call(this, 0.05f, [this] { panel->SetAllMasks(!_showingSubContent); }).Unscaled();
    MVMessage::instance->CanInteractWithButtons(!set);
    if (!set) MVShop::HideToolbox();
}

void ToolboxSubContent::RaiseTile(Object& tile) {
    LowerTile();
    raisedTile = &tile;
    LiftAboveMessage(tile);
    if (film) LiftAboveMessage(*film);
}

void ToolboxSubContent::LowerTile() {
    if (!raisedTile) return;
    Lower(*raisedTile);
    if (film) Lower(*film);
    raisedTile = nullptr;
}

void ToolboxSubContent::FadeColor(float alpha) {
    Tweens::CancelAll(*dim->object);
    dim->object->SetActive(true);
    dim->FadeTo(alpha, 0.1f).Unscaled().OnComplete([this, alpha] { dim->object->SetActive(alpha > 0); });
}
