#pragma once
#include "engine/scene/Object.h"

class Image;

// The toolbox that some places of a race earn, beside their rows and as high as all of them.
class ParticipantReward : public Component {
public:
    // Below 1 there is none, and only the room is kept.
    void SetToToolbox(int id);
    void ClearFollowTransforms();
    void AddToFollowTransforms(Object& row);
    void UpdateSize();

    // Tells the toolbox's name.
    void Bttn_PressReward();

private:
    // The rows make room for that, and this goes with them.
    void Explain(bool starts);

    Ref<Image> _plate, _rewardImage;
    Ref<Object> hintRoom; // among the rows
    std::vector<Ref<Object>> _followTransforms;
    bool isExplained = false;
    int toolboxId = -1;

    SCENE_FIELDS(_plate, _rewardImage, hintRoom)
    SCENE_OPERATIONS(Bttn_PressReward)
};
