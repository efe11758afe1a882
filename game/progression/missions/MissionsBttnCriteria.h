#pragma once
#include "engine/scene/Component.h"

class Button;
class Image;
class MVShowMissions;
class Text;
enum class MissionState;
struct PlayerMissionCriterion;

// One of the cars that a mission asks for.
class MissionsBttnCriteria : public Component {
public:
    // For a new one. The count tells which of the criterion's cars it stands for, from 0.
    void SetToCriteria(const PlayerMissionCriterion& criteria, int count, const MVShowMissions& showMissions,
                       MissionState missionState);
    static std::string GenerateCriteriaName(const PlayerMissionCriterion& criteria);
    static std::string GenerateCriteriaTooltip(const PlayerMissionCriterion& criteria);
    void Bttn_Tooltip();

private:
    void ShowPicture(const PlayerMissionCriterion& criteria, bool isDone);

    std::string _tooltipString;

    Ref<Object> _checkmarkObj;
    Ref<Image> _backgroundImage, _paintBucketImage, _carTagImage, _criteriaImage;
    Ref<Button> _criteriaButton;
    Ref<Text> _criteriaText;

    SCENE_FIELDS(_checkmarkObj, _backgroundImage, _paintBucketImage, _carTagImage, _criteriaImage,
                 _criteriaButton, _criteriaText)
    SCENE_OPERATIONS(Bttn_Tooltip)
};
