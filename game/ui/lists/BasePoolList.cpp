#include "game/ui/lists/BasePoolList.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/lists/ScrollViewElement.h"

REGISTER_COMPONENT(BasePoolList);

void BasePoolList::CreatePoolObj(Object& parent) {
    if (poolObj) return;
    poolObj = &Object::Create(Class().name + "_PoolObj", &parent);
    poolObj->SetActive(false);
}

void BasePoolList::FillPool(const AssetPtr<Template>& made, size_t count) {
    while (buttonPool.size() < count) buttonPool.emplace_back(&made->Instantiate(poolObj.Get()));
}

ScrollViewElement& BasePoolList::CreateEmptyPoolObj(Object& parent, int id) {
    Object& placeholder = emptyButtonTemplate->Instantiate(&parent);
    placeholder.name = "EmptyButtom_" + std::to_string(id);
    emptyButtons.emplace_back(placeholder.Get<ScrollViewElement>());
    areLaidOut = false;
    return *emptyButtons.back();
}

Object& BasePoolList::GetObjFromPool(Object& parent, const AssetPtr<Template>& made) {
    if (!buttonPool.empty() && buttonPool.front()) {
        Object& row = *buttonPool.front();
        buttonPool.pop_front();
        row.SetParent(&parent, false);
        row.SetActive(true);
        return row;
    }
    std::erase_if(buttonPool, [](auto& row) { return !row; }); // some were destroyed
    return made->Instantiate(&parent);
}

void BasePoolList::ClearEmptyButtonsList() {
    ReturnAllPooledObj();
    for (auto& placeholder : emptyButtons)
        if (placeholder) placeholder->object->Destroy();
    emptyButtons.clear();
}

void BasePoolList::ReturnAllPooledObj() {
    for (auto& row : buttonPool)
        if (row) row->SetParent(poolObj.Get(), false);
    for (auto& placeholder : emptyButtons) {
        if (!placeholder || !placeholder->HasChildObj()) continue;
        buttonPool.emplace_back(placeholder->ReturnChildObj());
        buttonPool.back()->SetParent(poolObj.Get(), false);
    }
}

// From half a screen above the view to a screen below its upper edge.
BasePoolList::Changes BasePoolList::FindChanges() const {
    float height = MVscreenresolutionHelper::LocalScreenHeight();
    float offset = _useContentOffset ? contentObj->GetRect().AnchoredPosition().y / 2 : 0;
    float top = -scrollRect->Content()->GetRect().AnchoredPosition().y - offset;
    Changes changes;
    for (size_t i = 0; i < emptyButtons.size(); ++i) {
        const ScrollViewElement& placeholder = *emptyButtons[i];
        float place = placeholder.object->rect->AnchoredPosition().y;
        bool isNear = top - height < place && place < top + height / 2;
        if (isNear != placeholder.HasChildObj()) (isNear ? changes.coming : changes.going).push_back(int(i));
    }
    return changes;
}

void BasePoolList::OnPoolListScroll() {
    if (!listInstantiated || !shouldUpdatePooledObjects) return;
    // Until then new placeholders all lie at the top, and each would get a row.
    if (!std::exchange(areLaidOut, true)) Layout::Rebuild(*scrollRect->Content());
    auto [coming, going] = FindChanges();
    // Rows leave first, so that those that come find them in the pool.
    for (int index : going)
        if (MayAct()) RemoveAtIndex(index);
    for (int index : coming)
        if (MayAct()) CreateAtIndex(index);
}

bool BasePoolList::MayAct() {
    if (!_onlyOneActionPrFrame) return true;
    _updateNextFrame = true;
    return std::exchange(lastActionFrame, Clock::FrameCount()) != Clock::FrameCount();
}

void BasePoolList::RemoveAtIndex(int index) {
    Object* row = emptyButtons.at(size_t(index))->ReturnChildObj();
    if (!row) return;
    buttonPool.emplace_back(row);
    if (_returnPooledObjToParent) row->SetParent(poolObj.Get(), false);
}

void BasePoolList::OnUpdate() {
    if (std::exchange(_updateNextFrame, false)) OnPoolListScroll();
}
