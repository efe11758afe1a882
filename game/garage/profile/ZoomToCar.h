#pragma once
#include "engine/scene/Component.h"

class Car3DModel;
class TargetGroup;

// Places five points around a car, which a camera keeps in its picture: so cars of all sizes fill it.
class ZoomToCar : public Component {
public:
    void ZoomToACar(const Car3DModel* model, bool smooth);
    void AddPointsToTargetGroup();

    void OnCreated() override { AddPointsToTargetGroup(); }

private:
    std::vector<Ref<Object>> _pointTransforms; // front right, front left, back right, back left, top
    Ref<TargetGroup> _targetGroup;
    float _zoomTime = 1;
    bool _useLocalScale = false;

    SCENE_FIELDS(_pointTransforms, _targetGroup, _zoomTime, _useLocalScale)
};
