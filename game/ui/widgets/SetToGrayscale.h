#pragma once
#include "engine/scene/Component.h"

class Image;

// Shows images in grey, and lays something over them.
class SetToGrayscale : public Component {
public:
    void SetToGrayScale(bool on);

private:
    std::vector<Ref<Image>> grayScaleImages;
    std::vector<Ref<Object>> overlayImages;

    SCENE_FIELDS(grayScaleImages, overlayImages)
    SCENE_OPERATIONS(SetToGrayScale)
};
