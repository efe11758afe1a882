#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include <deque>

class ScrollView;
class ScrollViewElement;

// Base of long lists. Each entry has a cheap placeholder; only those near the view hold a row, and rows are
// used again. A derived list makes its placeholders, fills them in CreateAtIndex, and sets listInstantiated.
class BasePoolList : public Component {
public:
    // Gives rows to the placeholders that have come near, and takes them from those that have gone.
    virtual void OnPoolListScroll();
    virtual void RemoveAtIndex(int index);
    virtual void CreateAtIndex(int /*index*/) {}

    void SetOnlyOneActionPrFrame(bool set) { _onlyOneActionPrFrame = set; }

    void OnUpdate() override;
    void OnResized() override { _updateNextFrame = true; } // more may be seen now

protected:
    // The holder of idle rows, which hides them; once.
    void CreatePoolObj(Object& parent);
    // Makes rows ahead, until so many are idle.
    void FillPool(const AssetPtr<Template>& made, size_t count);
    ScrollViewElement& CreateEmptyPoolObj(Object& parent, int id);
    Object& GetObjFromPool(Object& parent, const AssetPtr<Template>& made);
    // Their rows go back into the pool.
    void ClearEmptyButtonsList();
    void ReturnAllPooledObj();

    std::vector<Ref<ScrollViewElement>> emptyButtons;
    Ref<ScrollView> scrollRect;
    Ref<Object> contentObj; // holds the list among other things; see _useContentOffset
    bool listInstantiated = false, shouldUpdatePooledObjects = true;
    bool _returnPooledObjToParent = false, _useContentOffset = false;

private:
    struct Changes {
        std::vector<int> coming, going; // entries that are near without a row, and far with one
    };
    Changes FindChanges() const;
    bool MayAct();

    std::deque<Ref<Object>> buttonPool;
    Ref<Object> poolObj;
    AssetPtr<Template> emptyButtonTemplate;
    bool _onlyOneActionPrFrame = false, _updateNextFrame = false, areLaidOut = true;
    int64_t lastActionFrame = -1;

    SCENE_FIELDS(scrollRect, contentObj, _returnPooledObjToParent, _useContentOffset, emptyButtonTemplate,
                 _onlyOneActionPrFrame)
    SCENE_OPERATIONS(OnPoolListScroll)
};
