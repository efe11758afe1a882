#pragma once
#include "game/ui/TooltipsHandler.h"

// Below the thing, for three seconds; nothing for an empty text.
inline void ShowMissionTooltip(const std::string& text, Object& thing, float offset) {
    if (text.empty()) return;
    TooltipsHandler::ShowTooltip(text, thing)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetOffset(offset)
        .StartBriefly();
}
