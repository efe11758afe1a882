#pragma once
#include "engine/scene/Component.h"

class Image;

// Dims the screen under a turning sign while something short is awaited.
class GenericLoading : public Component {
public:
    void SetLoading(bool set);

private:
    bool _isLoading = false;
    Ref<Object> _loadingObj;
    Ref<Image> _loadingBackground;

    SCENE_FIELDS(_loadingObj, _loadingBackground)
};
