#include "game/shell/news/PushedNews.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/races/MVOnboarding.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"

REGISTER_COMPONENT(PushedNews);

void PushedNews::OnStarted() {
    MVManagers::Backend().pushedMessages->onNews.Add(this, Show);
    MVOnboarding::onToolbox.Add(
        this, [](auto& toolbox, auto& onOpened) { MVMessage::instance->ShowToolbox(toolbox, onOpened); });
}

static MessageIcons IconOf(const std::string& key) {
    if (key == "missing_car_data_update") return MessageIcons::ALPHA;
    if (key == "car_cheat") return MessageIcons::CHEATER;
    if (key == "race_opened") return MessageIcons::RACE_CLOSED;
    if (key == "race_time_beaten") return MessageIcons::RACE_TIMEBEATEN;
    return MessageIcons::DEFAULT;
}

void PushedNews::Show(const PushedMessages::News& news) {
    // Hours may pass before the player looks.
    if (news.key == "race_opened") MVMessage::instance->RemoveMessagesWithKey(news.key);
    auto message = MVMessage::ShowMessage(news.title, news.text);
    message.SetMessageKey(news.key).SetCanWait(true);
    auto go = [race = news.race] {
        MVRaceList::showRaceIDOnEnable = race;
        MVSceneloader::instance->ForceLoadScene(SCENES::MVRaces);
    };
    if (news.leadsToRaces)
        message
            .AddButton(Localized(news.race.empty() ? "go_to_races" : "go_to_race"), go, ButtonStyle::NORMAL)
            .AddButton(Localized("ok"), {}, ButtonStyle::SMALL)
            .SetMessageIcon(IconOf(news.key));
    else
        message.AddOk();
    message.EnqeueMVMessageInstance();
}
