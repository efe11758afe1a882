#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class RaceGroupFriend;
class Template;
struct FriendPlayer;

// The player's friends on the ladder, each at the height of their points. Close ones stand side by side.
class FriendMarkers : public Component {
public:
    void Show(std::vector<Ptr<FriendPlayer>> friends);

private:
    void AddMarker(const Ptr<FriendPlayer>& player, Object& group);
    // One name is shown at a time.
    void OnFoldOutFriend(const RaceGroupFriend& pressed);

    std::vector<Ref<RaceGroupFriend>> raceGroupFriends;

    AssetPtr<Template> markerTemplate, groupTemplate;

    SCENE_FIELDS(markerTemplate, groupTemplate)
};
