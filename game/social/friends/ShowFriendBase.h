#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class CarNameAndTag;
class Image;
class PlayerNameAndImage;
class Text;
struct FriendPlayer;

// Base of all views of another player. But for name and picture, a view has only the parts that it wants.
class ShowFriendBase : public Component {
public:
    enum class SocialStat { NONE, MISSIONS, CARS, WINS };

    virtual void SetFriend(const Ptr<FriendPlayer>& player);
    virtual void Bttn_AcceptFriend() {}
    virtual void Bttn_DeclineFriend() {}
    virtual void Bttn_CancelRequest() {}
    virtual void Bttn_Unfriend() {}
    virtual void Bttn_Requestfriend() {}

protected:
    std::string thisPlayerID, thisRequestID;
    bool _interactable = true; // the buttons for requests

    Ref<PlayerNameAndImage> _playerNameAndImage;
    Ref<CarNameAndTag> _carNameAndTag;
    Ref<Text> _lastOnlineTMP;
    Ref<Image> _onlineImage, _playerImageRim;

private:
    void ShowLastOnline(const FriendPlayer& player);
    void ShowDivision(int rank);

    Ref<Text> _levelTMP, _divisionLevelTMP, _divisionLevelName;
    Ref<Image> _divisionBackground, _divisionForeground;
    Color _onlineColor;

    SCENE_FIELDS(_playerNameAndImage, _carNameAndTag, _levelTMP, _lastOnlineTMP, _divisionLevelTMP,
                 _divisionLevelName, _onlineImage, _divisionBackground, _divisionForeground, _playerImageRim,
                 _onlineColor)
    SCENE_OPERATIONS(Bttn_AcceptFriend, Bttn_DeclineFriend, Bttn_CancelRequest, Bttn_Unfriend,
                     Bttn_Requestfriend)
};
ENUM_NAMES(ShowFriendBase::SocialStat, NONE, MISSIONS, CARS, WINS)
