#pragma once
#include "engine/scene/Component.h"

class ScrollView;
class Text;
class Tween;

// A strip of tiles in the content panel, with their count beside them.
class ToolboxContentList : public Component {
public:
    Object& ContentParent() const { return *_contentParent; }
    Text& AmountTMP() const { return *_amountTMP; }
    ScrollView& ScrollRect() const { return *_scrollRect; }

    void Hide();
    // The strip shows at once, and its tiles slide in after the delay. Few of them stand in the middle.
    Tween& Reveal(int tileCount, float delay);

private:
    void SetMoreThanFourObjs(bool set); // four or more

    Ref<Object> _contentParent; // a row, whose grandparent is the viewport
    Ref<Text> _amountTMP;
    Ref<ScrollView> _scrollRect;

    SCENE_FIELDS(_contentParent, _amountTMP, _scrollRect)
};
