#include "services/platform/standins/VideoPlaceholder.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/Slider.h"
#include "services/StandIns.h"

REGISTER_COMPONENT(VideoPlaceholder);

void VideoPlaceholder::OnCreated() { object->MakePersistent(); }

void VideoPlaceholder::Bttn_Close() { StandIns::Running().videos.Close(); }

void VideoPlaceholder::OnUpdate() {
    const RewardedVideosStandIn& videos = StandIns::Running().videos;
    screen->SetActive(videos.IsPlaying());
    if (!videos.IsPlaying()) return;
    progress->SetValue(videos.Progress());
    if (!Input::IsBackWanted()) return;
    Input::UseBack();
    Bttn_Close();
}
