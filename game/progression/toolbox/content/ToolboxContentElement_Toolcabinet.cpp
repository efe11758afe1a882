#include "game/progression/toolbox/content/ToolboxContentElement_Toolcabinet.h"
#include "engine/ui/text/Text.h"
#include "game/core/MVManagers.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/collections/MVToolboxManager.h"

REGISTER_COMPONENT(ToolboxContentElement_Toolcabinet, ToolboxContentElement);

void ToolboxContentElement_Toolcabinet::SetToolcabinet(int id) {
    ToolboxContentElement::SetToolcabinet(id);
    Ptr<ToolboxContentAmount> content = MVManagers::instance->mvToolboxManager->GetToolCabinetById(id);
    if (!content) return;
    tools_TMP->SetText(content->tools.value().AmountXString());
    accessories_TMP->SetText(content->AccessoriesAmount().AmountXString());
    parts_TMP->SetText(content->PartsAmounts().AmountXString());
}
