#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class DivisionObj;
class MVButton;
class PlayerLevel;
class PlayerNameAndImage;
class PlayerRessources;
class Text;
struct GSPlayer;

// The card of an account, for players who must choose between two.
class ExsistingSocialPlayer : public Component {
public:
    void SetToPlayer(const Ptr<GSPlayer>& player);
    // In place of what it did before.
    void AddActionToButton(std::function<void()> action);

private:
    Ref<MVButton> _button;
    Ref<Text> _createdTMP, _activeTMP;
    Ref<PlayerNameAndImage> _playerNameAndImage;
    Ref<PlayerLevel> _playerLevel;
    Ref<PlayerRessources> _playerRessources;
    Ref<DivisionObj> _playerdivision;

    SCENE_FIELDS(_button, _createdTMP, _activeTMP, _playerNameAndImage, _playerLevel, _playerRessources,
                 _playerdivision)
};
