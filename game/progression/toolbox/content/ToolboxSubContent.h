#pragma once
#include "engine/scene/Component.h"

class Image;
class ToolboxContent;

// Opens a second panel over a content panel, with what the tapped tool cabinet holds.
class ToolboxSubContent : public Component {
public:
    // The tile that is open closes again.
    void ShowSubToolcabinet(int id, Object& tile);
    void Close();
    // At once, and with the second panel itself.
    void Discard();

    void OnUpdate() override;

private:
    void MakePanel();
    void RaiseTile(Object& tile);
    void LowerTile();
    void SetOpen(bool set);
    void FadeColor(float alpha);

    Ref<ToolboxContent> panel;
    Ref<Object> strip; // of the cabinets
    Ref<Image> dim;
    Ref<Object> film; // optional: shows the cabinet, which is not to be dimmed

    Ref<ToolboxContent> _subToolboxContent;
    Ref<Object> raisedTile;
    bool _showingSubContent = false;

    SCENE_FIELDS(panel, strip, dim, film)
};
