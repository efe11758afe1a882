#include "tests/gallery/LongList.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/ui/lists/ScrollViewElement.h"

REGISTER_COMPONENT(LongList, BasePoolList);

LongList& LongList::Make(int count) {
    static const auto& page = *new AssetPtr<Template>(Template::Parse(
        R"(<template><object name="Page" anchor="center"><Canvas/><CanvasScaler/><InputReceiver/>
        <instance id="List" template="ui/list" anchor="stretch" insets="60 60 60 60">
          <LongList id="rows" scrollRect="List" emptyButtonTemplate="ui/row_place"/>
          <set component="ScrollView"><OnScroll call="rows.OnPoolListScroll"/></set></instance></object></template>)"));
    LongList& list = *page->Instantiate().GetInChildren<LongList>(true);
    list.Fill(count);
    return list;
}

void LongList::Fill(int count) {
    CreatePoolObj(*object);
    for (int i = 0; i < count; ++i) CreateEmptyPoolObj(*scrollRect->Content(), i);
    listInstantiated = true;
}

void LongList::CreateAtIndex(int index) {
    static const auto& made = *new AssetPtr<Template>(Template::Parse(
        R"(<template><object name="Row" size="600 104"><Image sprite="icons/ui/card"/>
        <object name="Number" anchor="stretch"><Text style="text#bold" color="ink"/></object></object></template>)"));
    ScrollViewElement& place = *emptyButtons.at(size_t(index));
    Object& row = GetObjFromPool(*place.object, made);
    place.SetChildObj(&row);
    row.transform.SetLocalScale(1);
    row.GetRect().SetAnchoredPosition({0, 0});
    row.Child(0).Get<Text>()->SetText(std::to_string(index));
}

Object* LongList::Row(int index) const { return emptyButtons.at(size_t(index))->ChildObj(); }

size_t LongList::RowsAlive() const { return object->GetAllInChildren<Text>(true).size(); }
