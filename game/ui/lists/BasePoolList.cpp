#include "game/ui/lists/BasePoolList.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/lists/ScrollViewElement.h"

REGISTER_COMPONENT(BasePoolList);

void BasePoolList::CreatePoolObj(Object& parent) {
    if (!poolObj) poolObj = &Object::Create(Class().name + "_PoolObj", &parent);
}

ScrollViewElement& BasePoolList::CreateEmptyPoolObj(Object& parent, int id) {
    Object& placeholder = emptyButtonTemplate->Instantiate(&parent);
    placeholder.name = "EmptyButtom_" + std::to_string(id);
    emptyButtons.emplace_back(placeholder.Get<ScrollViewElement>());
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
    for (auto& placeholder : emptyButtons)
        if (placeholder) placeholder->object->Destroy();
    emptyButtons.clear();
}

void BasePoolList::ReturnAllPooledObj() {
    for (auto& row : buttonPool)
        if (row) row->SetParent(poolObj.Get(), false);
    for (auto& placeholder : emptyButtons) {
        if (!placeholder->HasChildObj()) continue;
        buttonPool.emplace_back(placeholder->ReturnChildObj());
        buttonPool.back()->SetParent(poolObj.Get(), false);
    }
}

// From half a screen above the view to a screen below its upper edge.
bool BasePoolList::IsNear(const Object& placeholder) const {
    float height = MVscreenresolutionHelper::LocalScreenHeight();
    float offset = _useContentOffset ? contentObj->GetRect().AnchoredPosition().y / 2 : 0;
    float content = scrollRect->Content()->GetRect().AnchoredPosition().y;
    float place = placeholder.GetRect().AnchoredPosition().y;
    return -place - height - offset < content && content < height / 2 - place - offset;
}

void BasePoolList::OnPoolListScroll() {
    if (!listInstantiated || !shouldUpdatePooledObjects) return;
    for (int i = 0; i < int(emptyButtons.size()); ++i) {
        const ScrollViewElement& placeholder = *emptyButtons[size_t(i)];
        bool isNear = IsNear(*placeholder.object);
        if (isNear == placeholder.HasChildObj()) continue;
        if (isNear)
            CreateAtIndex(i);
        else
            RemoveAtIndex(i);
        if (!_onlyOneActionPrFrame) continue;
        _updateNextFrame = true;
        return;
    }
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
