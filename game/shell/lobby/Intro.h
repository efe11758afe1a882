#pragma once
#include "engine/scene/Component.h"

class Director;
class LobbyOnBoarding;
class SoundSource;

// The short film that a newcomer sees first. Its clip cuts from car to car and calls these operations.
class Intro : public Component {
public:
    Ref<LobbyOnBoarding> onboardingLobby;

    void PlayCountDown();
    void PlayPing();
    void DriveBy();
    void PreLogo();
    void ShowLogo();
    void CallIntroDone();
    // The logo flies past the player, and the film is over.
    void ZoomIn();

    void OnStarted() override;

private:
    void ListenToNextCar();

    Ref<Director> director;
    int currentCar = 0;

    Ref<Object> logo;
    Ref<SoundSource> ss_Countdown, ss_Ping, ss_ShowLogo, ss_Camera, ss_Prelogo;

    SCENE_FIELDS(logo, ss_Countdown, ss_Ping, ss_ShowLogo, ss_Camera, ss_Prelogo)
    SCENE_OPERATIONS(PlayCountDown, PlayPing, DriveBy, PreLogo, ShowLogo, CallIntroDone)
};
