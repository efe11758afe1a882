#pragma once
#include "engine/core/Event.h"
#include <string>

// Videos that players watch for a reward, which the backend grants.
class RewardedVideos {
public:
    struct Reward {
        std::string placement; // as given to Show
        std::string name;
        int amount = 0;
    };

    virtual ~RewardedVideos() = default;

    // Raised on the main thread, never inside Show. The reward may come before or after the video is closed,
    // or not at all.
    Event<bool> onAvailability;
    Event<> onOpened, onStarted, onEnded, onClosed;
    Event<const Reward&> onRewarded, onClicked;
    Event<int, const std::string&> onShowFailed; // code and description

    virtual void SetConsent(bool given) = 0;
    virtual void SetMetadata(const std::string& key, const std::string& value) = 0;
    virtual void Start(const std::string& appKey, const std::string& adUnit) = 0;
    virtual bool IsAvailable() const = 0;
    virtual void Show(const std::string& placement) = 0;
    virtual void Pause(bool paused) = 0;
    // Writes what it finds about its own set-up to the log.
    virtual void Validate() = 0;
};
