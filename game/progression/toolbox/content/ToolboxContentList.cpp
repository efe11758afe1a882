#include "game/progression/toolbox/content/ToolboxContentList.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/ui/MVscreenresolutionHelper.h"

REGISTER_COMPONENT(ToolboxContentList);

void ToolboxContentList::Hide() {
    Tweens::Cancel(*this);
    object->SetActive(false);
}

Tween& ToolboxContentList::Reveal(int tileCount, float delay) {
    constexpr int amountToCenter = 4;
    Tweens::Cancel(*this);
    object->SetActive(true);
    _contentParent->SetActive(false);
    _scrollRect->SetEnabled(true);
    SetMoreThanFourObjs(tileCount >= amountToCenter);
    return Tweens::Call(this, delay, [this] {
        _scrollRect->StopMovement(); // it pulls the tiles back into view
        _contentParent->GetRect().SetAnchoredPosition({MVscreenresolutionHelper::CanvasWidth, 0});
        _contentParent->SetActive(true);
    });
}

void ToolboxContentList::SetMoreThanFourObjs(bool set) {
    _contentParent->Get<LayoutGroup>()->SetAlign(set ? Align::Left : Align::Center);
    _contentParent->GetRect().SetPivot({set ? 0 : 0.5f, 1});
    _contentParent->Ancestor(2)->GetRect().SetRightInset(set ? 0 : 90);
}
