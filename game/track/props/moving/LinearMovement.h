#pragma once
#include "engine/scene/Component.h"

// Slides an object as the car crosses a stretch of road: it arrives when the car is at the measuring point,
// and stays until it is reset.
class LinearMovement : public Component {
public:
    enum class MovementMode { RelativeToProgress, Constant };
    // Shares of the racing line; the stretch may lie across where its ends meet.
    struct Stretch {
        float minimumPercentage, maximumPercentage, measuringPoint;

        // Of the object's way, 1 and more at its end. None outside the stretch.
        std::optional<float> ShareAt(float carPercentage, bool isReversed) const;
    };

    void ResetObjectPosition();

    void OnStarted() override { ResetObjectPosition(); }
    void OnUpdate() override;

private:
    MovementMode mode = MovementMode::RelativeToProgress;
    Ref<Object> objectToMove, moveFrom, moveTo;
    Ref<Object> minimumPointOnRoad, maximumPointOnRoad, measuringPointOnRoad;

    std::optional<Stretch> stretch; // once there is a racing line
    bool shouldMove = true;

    SCENE_FIELDS(mode, objectToMove, moveFrom, moveTo, minimumPointOnRoad, maximumPointOnRoad,
                 measuringPointOnRoad)
    SCENE_OPERATIONS(ResetObjectPosition)
};
ENUM_NAMES(LinearMovement::MovementMode, RelativeToProgress, Constant)
