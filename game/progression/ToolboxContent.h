#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class Text;
struct ToolboxContentAmount;

// The panel for what a toolbox, bundle or reward holds. It shows the name only.
class ToolboxContent : public Component {
public:
    void SetToToolbox(const ToolboxContentAmount& content, const std::string& name) {
        SetToLootContent(content, name);
    }
    void SetToLootContent(const ToolboxContentAmount&, const std::string& name);
    void SetToBundle(const ToolboxContentAmount& content, Object* card);
    void SetRewardBackgroundColors(const Color&) {}
    // The ground behind the buttons of a message.
    void SetButtonBackgroundObj(bool) {}
    void SetButtonBackgroundObjHeight(float) {}
    void SetSubContentOverlay(bool) {}
    void HideToolboxContent() {}

private:
    Ref<Text> title;

    SCENE_FIELDS(title)
};
