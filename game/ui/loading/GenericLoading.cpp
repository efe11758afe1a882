#include "game/ui/loading/GenericLoading.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"

REGISTER_COMPONENT(GenericLoading);

static constexpr float FadeTime = 0.2f, FadeDelay = 0.1f;

void GenericLoading::SetLoading(bool set) {
    if (set == _isLoading) return;
    _isLoading = set;
    object->SetActive(true);
    Tweens::Cancel(*_loadingObj);
    Tweens::Cancel(*_loadingBackground);
    if (set) {
        _loadingObj->transform.SetLocalScale(0);
        _loadingBackground->SetAlpha(0);
    }
    float delay = set ? FadeDelay : 0;
    Tweens::Scale(*_loadingObj, float(set), FadeTime).Delay(delay).With(Ease::Spring).Unscaled();
    _loadingBackground->FadeTo(set ? 0.4f : 0, FadeTime)
        .Delay(delay)
        .With(Ease::QuadInOut)
        .Unscaled()
        .OnComplete([this] { object->SetActive(_isLoading); });
}
