#include "game/visuals/decoration/OffsetTexture.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(OffsetTexture);

void OffsetTexture::OnUpdate() {
    Vec2 offset = Vec2(scrollSpeedX, scrollSpeedY) * float(Clock::Time());
    Get<Renderer>()->OwnMaterial()->SetTextureOffset("_MainTex", offset);
}
