#pragma once
#include "engine/scene/Component.h"
#include "game/core/Broadcasts.h"

// Gives the label on its object a text in the player's language.
class LocalizedTextItem : public Component, public ILocalizationChanged {
public:
    virtual void UpdateText();

    void OnStarted() override { UpdateText(); }
    void OnLocalizationChanged() override;

protected:
    std::string key, group;    // or "group/key" as the key; without a group all are searched
    std::string _addString;    // holds the text as {0}
    bool updateParent = false; // whose layout follows the text
    bool _capitalize = false;
    bool _removeStringValues = false; // {0} and {1}

private:
    SCENE_FIELDS(key, group, _addString, updateParent, _capitalize, _removeStringValues)
};
