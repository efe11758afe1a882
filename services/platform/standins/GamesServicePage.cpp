#include "services/platform/standins/GamesServicePage.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/Input.h"
#include "services/StandIns.h"

REGISTER_COMPONENT(GamesServicePage);

void GamesServicePage::OnCreated() { object->MakePersistent(); }

void GamesServicePage::Bttn_Close() { StandIns::Running().games.isListShown = false; }

void GamesServicePage::OnUpdate() {
    bool isShown = StandIns::Running().games.isListShown;
    screen->SetActive(isShown);
    if (!isShown || !Input::IsBackWanted()) return;
    Input::UseBack();
    Bttn_Close();
}
