#include "game/social/inbox/MessageReward.h"
#include "engine/core/threads/MainQueue.h"
#include "game/data/GenericReward.h"
#include "game/data/cars/Car.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/social/inbox/MVShowAnnouncements.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/resources/RewardPayout.h"

static void MakeRoomForCar() {
    if (MVShowAnnouncements::instance) MVShowAnnouncements::instance->SetAnnouncementsScreen(false);
}

static void RevealRewardCar(const GenericReward& reward) {
    ShowACar::ShowANewCar(Car::GetCarFromCardata(reward.unicar), true);
}

static void OpenRewardToolbox(const Ptr<GenericReward>& reward) {
    if (reward->unicar) MakeRoomForCar();
    auto onClosed = [reward] {
        if (reward->unicar)
            MainQueue::After(250, [reward] { RevealRewardCar(*reward); }, MVMessage::instance.Get());
    };
    MVMessage::instance->ShowToolbox(reward->toolbox, onClosed,
                                     MVSceneloader::instance->CurrentScene() == SCENES::DizivUzer);
}

void MessageReward::OnClaimReturn(const Ptr<GenericReward>& reward, const Ref<Object>& entry) {
    MVSceneloader::instance->SetGenericLoading(false);
    if (!reward) return;
    bool isFlying = RewardPayout{reward->greens, reward->tools, reward->accessoryKey}.PayFrom(entry);
    if (reward->toolbox) {
        MainQueue::After(
            isFlying ? 2000 : 0, [reward] { OpenRewardToolbox(reward); }, MVMessage::instance.Get());
    } else if (reward->unicar) {
        MakeRoomForCar();
        RevealRewardCar(*reward);
    }
}
