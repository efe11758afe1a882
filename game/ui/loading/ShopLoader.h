#pragma once
#include "engine/scene/Component.h"

class Image;

// Covers the shop while a purchase is under way.
class ShopLoader : public Component {
public:
    void SetLoading(bool set);
    bool IsLoading() const { return _isLoading; }

private:
    void PulseBag();

    bool _isLoading = false;
    Ref<Object> _loadingObj, _loadingIcon, loadingIconBag; // the bag may be missing
    Ref<Image> _loadingBG;

    SCENE_FIELDS(_loadingObj, _loadingIcon, loadingIconBag, _loadingBG)
};
