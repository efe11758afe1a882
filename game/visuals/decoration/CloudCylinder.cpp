#include "game/visuals/decoration/CloudCylinder.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Object.h"
#include "game/data/races/Track.h"

REGISTER_COMPONENT(CloudCylinder);

void CloudCylinder::OnStarted() {
    if (makeMoreTransparentDuringNight && Track::currentTrackVariant == TrackVariant::Night) color.a *= 0.3f;
    AssetPtr<Material> material = Get<Renderer>()->OwnMaterial();
    material->SetColor(color);
    material->SetTexture(texture);
    material->SetVector("_ScrollSpeed", Vec4(speed, 0));
}
