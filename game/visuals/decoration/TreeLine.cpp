#include "game/visuals/decoration/TreeLine.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(TreeLine);

void TreeLine::OnStarted() {
    if (treeline1) Start(SpawnTrees());
}

Routine TreeLine::SpawnTrees() {
    constexpr double Pause = 2.3;
    treeline1->SetActive(true);
    co_await Seconds{Pause};
    treeline2->SetActive(true);
    co_await Seconds{Pause};
    treeline3->SetActive(true);
}
