#include "game/visuals/decals/DecalProjector.h"
#include "engine/render/light/Projector.h"
#include "engine/scene/Object.h"
#include "game/core/MVManagers.h"
#include "game/visuals/decals/DecalHandler.h"

REGISTER_COMPONENT(DecalProjector);

static Ref<DecalHandler> Handler() {
    return MVManagers::instance ? MVManagers::instance->decalHandler : nullptr;
}

Projector& DecalProjector::GetProjector() {
    if (!_projector) _projector = Get<Projector>();
    return *_projector;
}

void DecalProjector::SetDecal(const AssetPtr<Decal>& decal) {
    Projector& projector = GetProjector();
    if (!_m) {
        _m = projector.GetMaterial()->Copy();
        projector.SetMaterial(_m);
    }
    object->SetActive(true);
    _m->SetTexture("_ShadowTex", decal->decalTex);
    if (auto handler = Handler())
        _m->shader = decal->fullColor ? handler->colorDecalShader : handler->tintDecalShader;
    isFullColor = decal->fullColor;
    projector.aspectRatio =
        placement == Decal::DecalPlacement::LEFT ? -decal->aspectRatio : decal->aspectRatio;
}

void DecalProjector::SetDecal(const AssetPtr<Decal>& decal, const Color& c) {
    SetDecal(decal);
    _m->SetColor(c);
}

void DecalProjector::SetGhost() {
    if (!_m) return;
    auto handler = Handler();
    _m->shader = isFullColor ? handler->colorDecalGhostShader : handler->tintDecalGhostShader;
    _m->SetTexture("_DitherTexture", handler->ditherTexture);
    _m->SetTextureScale("_DitherTexture", Vec2(100));
}

void DecalProjector::SetToLayer(int newLayer) { GetProjector().ignoredLayers = ~(1u << (newLayer & 31)); }

void DecalProjector::DisableDecal() { object->SetActive(false); }

void DecalProjector::ScaleBy(float scale) {
    GetProjector().farPlane *= scale;
    GetProjector().size *= scale;
}

void DecalProjector::SetDecalEditor(const AssetPtr<Decal>&) { object->SetActive(true); }
