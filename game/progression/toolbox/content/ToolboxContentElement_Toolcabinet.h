#pragma once
#include "game/progression/toolbox/content/ToolboxContentElement.h"

// The tile of a tool cabinet, with the sums of what it holds.
class ToolboxContentElement_Toolcabinet : public ToolboxContentElement {
public:
    void SetToolcabinet(int id) override;

private:
    Ref<Text> tools_TMP, accessories_TMP, parts_TMP;

    SCENE_FIELDS(tools_TMP, accessories_TMP, parts_TMP)
};
