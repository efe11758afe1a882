#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"
#include <map>

class MVButton;
class Template;
class Text;
enum class MVLogType;

// The debug panel's page of the log, newest first, with a switch for each kind of entry.
class DebugLogView : public Component {
public:
    // Once.
    void CreateFilter();
    void ToggleLogTypes(MVLogType type);
    // All off; all on when they are.
    void ToggleLogNone();
    void Redraw();
    // Keeps only the newest entries.
    void Shrink();

private:
    void SetMask(int mask);

    std::vector<Ref<Text>> debugTexts; // the last one stays empty
    AssetPtr<Template> _logBttnTemplate;
    Ref<Object> _logButtonsParent;
    std::map<MVLogType, Ref<MVButton>> logButtons;

    SCENE_FIELDS(debugTexts, _logBttnTemplate, _logButtonsParent)
};
