/*
 * Hides the message's back button when a toolbox is to be shown.
 */
#include "game/progression/ToolboxVisualizer.h"
#include "game/ui/MVMessage.h"

REGISTER_COMPONENT(ToolboxVisualizer);

void ToolboxVisualizer::ShowAToolbox(const Ptr<Toolbox>&) { MVMessage::instance->HideMessageBackBttn(); }
