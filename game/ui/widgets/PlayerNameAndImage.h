#pragma once
#include "engine/core/WhileAlive.h"
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class Image;
class Text;
struct BasePlayer;

// A player's name and picture: the one of the social network, or an icon that is always the same.
class PlayerNameAndImage : public Component {
public:
    void SetPlayerName(const std::string& displayName);
    void SetPlayerProfilePicture(const BasePlayer& player);
    void SetTextColor(const Color& color);
    void ForceUpdateNameMesh();
    void SetGrayOut(bool on);

private:
    Ref<Text> _playerDisplayName; // may be missing
    Ref<Image> _playerImage;
    Latest pictureCall; // a picture that arrives after another call belongs to somebody else

    SCENE_FIELDS(_playerDisplayName, _playerImage)
};
