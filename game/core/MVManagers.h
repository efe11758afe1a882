#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "game/core/CallbackOrders.h"

class ColorHandler;
class DecalHandler;
class MVAccessoryManager;
class MVAchievementManager;
class MVAnnouncementManager;
class MVAnnouncementsAndMessages;
class MVCarHandler;
class MVDriverProgressionManager;
class MVGameSparksHandler;
class MVGetImage;
class MVGraphicsHandler;
class MVMissionsManager;
class MVPlayerInventory;
class MVSendPicture;
class MVSoundManager;
class MVToolboxManager;
class MVTrackManager;
class MVUnicarManager;
class MVVehiclePerformanceSettingsManager;
class NativeSettingsManager;
class PushNotificationManager;
struct GSPlayer;
struct GameSparksMetaSettings;

// The hub: owns the managers of the game's data, knows the services that live for the whole run, and watches
// over the connection.
class MVManagers : public Component {
public:
    enum class NetworkState { NOT_CONNECTED, AUTHENTICATED, DISCONNECTED };

    static constexpr int CallbackOrder = CallbackOrders::MVManagers;

    static inline Ref<MVManagers> instance;
    static inline bool IsQuitting = false;
    // False while the game is locked: nobody asks for the connection then.
    static inline bool shouldReconnect = true;

    static MVGameSparksHandler& Backend() { return *instance->mvGameSparksHandler; }
    // None while nobody is signed in.
    static Ptr<GSPlayer> MyPlayer();
    // With all that the backend keeps of the player.
    static bool IsPlayerLoaded();
    // Fetched anew for each use: the backend may replace it at any time.
    static Ptr<GameSparksMetaSettings> Settings();

    Ref<MVSendPicture> mvSendPicture;
    Ref<MVGetImage> mvGetImage;
    Ref<MVCarHandler> mvCarhandler;
    Ref<MVGameSparksHandler> mvGameSparksHandler;
    Ref<ColorHandler> colorHandler;
    Ref<DecalHandler> decalHandler;
    Ref<MVAnnouncementsAndMessages> mvAnnouncementsAndMessages;
    Ref<MVPlayerInventory> mvPlayerinventory;
    Ref<MVSoundManager> mvSoundManager;
    Ref<MVGraphicsHandler> mvGraphicsHandler;

    Ptr<MVUnicarManager> mvUnicarManager;
    Ptr<MVAchievementManager> mvAchievementManager;
    Ptr<MVAccessoryManager> mvAccessoryManager;
    Ptr<MVToolboxManager> mvToolboxManager;
    Ptr<MVDriverProgressionManager> mvDriverProgressionManager;
    Ptr<MVVehiclePerformanceSettingsManager> mvVehiclePerformanceSettingsManager;
    Ptr<MVAnnouncementManager> mvAnnouncementManager;
    Ptr<MVTrackManager> mvTrackManager;
    Ptr<::NativeSettingsManager> NativeSettingsManager;
    Ptr<::PushNotificationManager> PushNotificationManager;
    Ptr<MVMissionsManager> mvMissionsManager;

    // The player is back from another program.
    Event<double> onReturnFromPause; // after so many seconds
    // The connection is back after a loss.
    Event<> onReconnect;

    // One look at the connection; not more than one a second does anything.
    void CheckNetwork();
    // After a sign-out: the next connection is a first one again.
    void ResetHaveBeenConnected() { currentNetworkState = NetworkState::NOT_CONNECTED; }

    void ShowLoadingIcon() { SetLoadingIcon(true); }
    void HideLoadingIcon() { SetLoadingIcon(false); }
    void SetLoadingIcon(bool set);
    // Without a link the game's own page is opened.
    static void OpenFacebooklink(const std::string& link);
    void SavePrefs();
    void LoadPrefs();

    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate() override;
    void OnPaused(bool isPaused) override;
    void OnFocus(bool hasFocus) override;
    void OnQuit() override;

private:
    void CreateManagers();
    void FollowConnection();
    void ShowIssue();

    NetworkState currentNetworkState = NetworkState::NOT_CONNECTED;
    double lastNetworkCheck = -10, lastConnectionCheck = -10;
    double leftAt = 0; // for another window

    SCENE_FIELDS(mvSendPicture, mvGetImage, mvCarhandler, mvGameSparksHandler, colorHandler, decalHandler,
                 mvAnnouncementsAndMessages, mvPlayerinventory, mvSoundManager, mvGraphicsHandler)
};
