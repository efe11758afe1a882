#include "game/ui/loading/ShopLoader.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"

REGISTER_COMPONENT(ShopLoader);

void ShopLoader::SetLoading(bool set) {
    if (set == _isLoading) return;
    _isLoading = set;
    _loadingObj->SetActive(true);
    Tweens::Cancel(*_loadingIcon);
    Tweens::Cancel(*_loadingBG);
    _loadingBG->FadeTo(set ? 0.4f : 0, 0.2f).Unscaled().OnComplete([this, set] {
        _loadingObj->SetActive(set);
    });
    Tweens::Scale(*_loadingIcon, float(set), 0.2f).With(Ease::Spring).Unscaled();
    if (set) PulseBag();
}

void ShopLoader::PulseBag() {
    if (!loadingIconBag || !_loadingObj->IsActive()) return;
    Object& bag = *loadingIconBag;
    Tweens::Cancel(bag); // of an earlier time
    Tweens::Scale(bag, Vec3(0.675f, 0.75f, 0.65f), 0.1f).With(Ease::QuadOut).Unscaled();
    Tweens::Scale(bag, 0.7f, 0.1f).Delay(0.15f).With(Ease::QuadOut).Unscaled().OnComplete([this, &bag] {
        Tweens::Call(&bag, 0.75f, [this] { PulseBag(); }).Unscaled();
    });
}
