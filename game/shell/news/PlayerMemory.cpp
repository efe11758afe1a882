#include "game/shell/news/PlayerMemory.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/player/FriendLists.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/player/MVXPHandler.h"
#include "game/garage/list/MVCarlist.h"
#include "game/outside/PushNotificationManager.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/shell/lobby/LobbyBackground.h"
#include "game/shop/MVShop.h"
#include "game/social/profile/ShowFriendAll.h"
#include "game/ui/IronSourceInit.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"

static void ForgetGarage() {
    MVCarHandler::playerCarlist.clear();
    MVCarHandler::playerCarDictionary.clear();
    MVCarHandler::favoriteCars.clear();
    MVCarlist::ForgetPlayer();
    ShowACar::ForgetCars();
    MVCarHandler::playerCarCatalogue = {};
    MVPlayerInventory::newInventory.clear();
    LobbyBackground::lastShownCarID.clear();
}

static void ForgetRaces() {
    MVRaceList::showRaceIDOnEnable.clear();
    MVRaceList::showRaceScreenOnEnable = 0;
    MVRaceList::currentRaceTag = GameVehicleTag::Unknown;
    MVRaceList::localTimes = nullptr; // the next player's are in a file of their own
}

void PlayerMemory::ForgetStatics() {
    ForgetGarage();
    ForgetRaces();
    FriendLists::Forget();
    MVXPHandler::ClearAll();
    MVGameSparksAnalysis::ShowShopFrom.clear();
    MVAnnouncementsAndMessages::gotMessagesFromGameSparks = false;
}

void PlayerMemory::ForgetInManagers() {
    MVManagers& hub = *MVManagers::instance;
    hub.mvCarhandler->currentCar = nullptr;
    hub.mvAchievementManager->ForgetPlayerAchievements();
    if (ShowAchievements::instance) ShowAchievements::instance->ForgetPlayer();
    if (MVShop::instance) MVShop::instance->ForgetPlayer();
    if (IronSourceInit::instance) IronSourceInit::instance->ForgetPlayer();
    hub.mvMissionsManager->ForgetMissions();
    hub.PushNotificationManager->PushNotificationChannelMask.reset();
    if (hub.mvAnnouncementsAndMessages) hub.mvAnnouncementsAndMessages->ResetAnnouncementsAndMessages();
    if (hub.mvPlayerinventory) {
        hub.mvPlayerinventory->playerInventory = {};
        hub.mvPlayerinventory->playerCategories.clear();
    }
    if (MVResources::instance) MVResources::instance->ResetInitialRessources();
    if (MVMessage::instance) MVMessage::instance->ForgetWaitingMessages();
    if (MVMessage::instance) MVMessage::instance->_showFriendAll->HideAtOnce();
}
