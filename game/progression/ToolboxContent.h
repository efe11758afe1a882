#pragma once
#include "engine/core/Color.h"
#include "engine/scene/Component.h"

struct ToolboxContentAmount;

// The panel that lists what a toolbox, bundle or reward holds.
class ToolboxContent : public Component {
public:
    void SetToToolbox(const ToolboxContentAmount&, const std::string& /*name*/) {}
    void SetToLootContent(const ToolboxContentAmount&, const std::string& /*name*/) {}
    void SetToBundle(const ToolboxContentAmount&, Object* /*card*/) {}
    void SetRewardBackgroundColors(const Color&) {}
    // The ground behind the buttons of a message.
    void SetButtonBackgroundObj(bool) {}
    void SetButtonBackgroundObjHeight(float) {}
    void SetSubContentOverlay(bool) {}
    void HideToolboxContent() {}
};
