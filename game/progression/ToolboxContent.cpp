/*
 * Writes the panel's title, from the given name for loot and from the content's own toolboxName
 * for a bundle.
 */
#include "game/progression/ToolboxContent.h"
#include "engine/ui/text/Text.h"
#include "game/data/ToolboxContentAmount.h"

REGISTER_COMPONENT(ToolboxContent);

void ToolboxContent::SetToLootContent(const ToolboxContentAmount&, const std::string& name) {
    title->SetText(name);
}

void ToolboxContent::SetToBundle(const ToolboxContentAmount& content, Object*) {
    title->SetText(content.toolboxName);
}
