#include "game/visuals/decoration/SwitchUVMap.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(SwitchUVMap);

void SwitchUVMap::OnUpdate() {
    runningTime += Clock::FrameTime();
    if (int(runningTime) % 2 != 0 || runningTime - lastTime <= 1) return;
    lastTime = runningTime;
    Switch();
}

void SwitchUVMap::Switch() {
    hasSwapped = !hasSwapped;
    Log::Plain(hasSwapped ? "swapping mesh uvs to uv2" : "swapping mesh uvs");
    // A copy: others show the same mesh, and the renderer keeps what it has bent of it.
    auto& renderer = *Get<SkinnedRenderer>();
    AssetPtr<Mesh> mesh = renderer.SharedMesh()->Copy();
    for (Vertex& vertex : mesh->vertices) vertex.uv = hasSwapped ? vertex.uv1 : vertex.uv2;
    renderer.SetMesh(mesh);
}
