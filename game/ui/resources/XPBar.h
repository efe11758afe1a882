#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"

class BonusPopup;
class PlayerLevel;

// The driver's level and XP, which come down from the upper edge while gains are counted in, one pop-up each.
class XPBar : public Component {
public:
    void ShowXPBar(bool show);
    // Shows the gain that waits under the id; {0} in the text stands for it.
    void CreateXpObj(const std::string& text, int xp, float delay, const std::string& xpID,
                     float xpParentPos);

private:
    void CountUpXP(const std::string& text, int xp, BonusPopup& popup, const std::string& fromID);
    void RemovePopup(BonusPopup& popup);

    std::vector<Ref<Object>> _xpObjects;
    Ref<PlayerLevel> _playerLevel;
    Ref<Object> _playerLevelRT, xpParent;
    AssetPtr<Template> popupTemplate;

    SCENE_FIELDS(_playerLevel, _playerLevelRT, xpParent, popupTemplate)
};
