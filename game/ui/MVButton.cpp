#include "game/ui/MVButton.h"
#include "engine/ui/widgets/Image.h"

REGISTER_COMPONENT(MVButton);

void MVButton::SetButtonIcon(const AssetPtr<Sprite>& icon) {
    buttonIcon->SetSprite(icon);
    buttonIcon->SetNativeSize();
}
