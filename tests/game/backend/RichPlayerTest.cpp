#include "tests/game/backend/RichPlayerTest.h"

#include "engine/files/Guid.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/InboxRequests.h"
#include "game/backend/actions/NewCarRequests.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/backend/actions/VideoRequests.h"
#include "game/data/VehicleImageStoreRequest.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/VehicleScannerV2Response.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/data/races/MVRace.h"
#include "game/social/friends/MVSocial.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/racing/Races.h"

bool RichPlayerTest::Wait(const std::function<bool()>& condition, double seconds) {
    for (int steps = int(seconds * 10); steps > 0 && !condition(); --steps) Loop::Frame(0.1);
    return condition();
}

void RichPlayerTest::Wait(double seconds) {
    Wait([] { return false; }, seconds);
}

static Ptr<MVRace> quickRace; // that the backend has offered

void RichPlayerTest::Prepare() {
    if (newAccount.IsNull()) newAccount = Account();
    services.backend.Change([this](Call& call) {
        Json& player = call.player = newAccount;
        for (const char* currency : {"greens", "tools", "slots"}) player[currency] = Riches;
        player["parts_wallet"] = {{"pebble", 5000}, {"sprocket", 5000}};
        player["inventory"] = {{"plate_custom", 5}, {"color_red", 5}, {"sticker_stripe_white", 5}};
        player["player_debug"]["can_scan_unlimited"] = true;
        Json plain = Cars::Make(call, "pebble", "D9483B"), striped = Cars::Make(call, "pebble", "D9483B"),
             resting = Cars::Make(call, "pebble", "D9483B");
        striped["accessories"].Add("sticker_stripe_white");
        resting["cooldown"] = call.now + 600000;
        player["cars"] = Json::List{plain, striped, resting};
        player["scannerslots"]["current"] = 1;
        player["scannerTime"] = call.now;
        player["toolboxesToDouble"].EditItems() = {Json{{"toolbox_id", 1}, {"greens", 3}, {"tools", 50}}};
        for (Json& criterion : player["missions"].EditItems()[0]["mission"]["Criteria"].EditItems())
            while (int64_t(criterion["Car_ids"].Size()) < Whole(criterion, "Count"))
                criterion["Car_ids"].Add("car");
        Progression::AddXp(call, 100);
        Achievements::Count(call, "RaceCompleted", 5);
        Json asked = player["friends"].Items().back();
        player["friends"].EditItems().pop_back();
        asked["time"] = call.now + 86400000; // or it would soon be accepted
        player["sent"].Add(asked);
        Races::AddWonRace(call);
    });
    Backend().onboarding->ForgetLatestStep();
    Reload();
    Backend().races->QuickRace_Get(MVCarHandler::playerCarlist.at(0)->carData->gsID(), Guid(),
                                   [](const Ptr<MVRace>& race, auto&&...) { quickRace = race; }, {});
    Wait(1); // until nothing else is asked
}

void RichPlayerTest::Reload() {
    for (const Action& load : loads) {
        bool isDone = false;
        load.start([&] { isDone = true; }, [] {});
        ASSERT_TRUE(Wait([&] { return isDone; }, 60)) << load.name;
    }
}

// --- What the player has to act on

static Ptr<Car> CarAt(size_t i) { return MVCarHandler::playerCarlist.at(i); }
static std::string CarIdAt(size_t i) { return CarAt(i)->carData->gsID(); }

static std::string MissionAt(size_t i) {
    return MVManagers::instance->mvMissionsManager->GetMissions().at(i)->gsID();
}

static std::string RaceThatIs(bool closed) {
    for (auto& race : MVManagers::Backend().races->currentPlayerRaceList)
        if (race->is_closed == closed && race->special.empty()) return race->gsID();
    throw Error("no such race");
}

template <class Part> static std::string MessageWith(Part Message::* part) {
    for (auto& message : MVManagers::instance->mvAnnouncementsAndMessages->currentMessages)
        if ((*message).*part != Part()) return message->gsID();
    throw Error("no such message");
}

static std::string Stranger() {
    return *StandIns::Running().content.madeUpPlayers.Items().back()["id"].Text();
}

static Guid GuidOf(const Json& text) { return Guid::Parse(text.Text().value()).value(); }

static RaceRun RunWith(const std::string& carId) {
    return {.carID = carId, .time = 30, .obstacleHits = "[]", .topSpeedReached = 100};
}

// For callbacks that are told something.
static auto Any(std::function<void()> done) {
    return [=](auto&&...) { done(); };
}

const std::vector<RichPlayerTest::Action> RichPlayerTest::loads{
    {"load the cars", [](Done done, Done failed) { Backend().cars->GetCarList(done, failed); }, Both, true},
    {"load the catalogue", [](Done done, Done) { Backend().cars->GetCarCatalogue(done); }, Success},
    {"load the races", [](Done done, Done failed) { Backend().races->Racelist_Get(done, failed, false); }},
    {"load the shop", [](Done done, Done) { Backend().shop->GetShopInventory(done); }, Success},
    {"load the messages", [](Done done, Done) { Backend().inbox->GetMessages(0, done); }, Success},
    {"load the friends", [](Done done, Done) { Backend().social->GetPlayerFriendsList(done); }, Success, true,
     true},
    {"load the achievements", [](Done done, Done) { Backend().progression->GetPlayerAchievements(done); },
     Success},
    {"load the scanner's charges", [](Done done, Done) { Backend().progression->GetScannerSlots(done); },
     Success},
    {"load the player",
     [](Done done, Done failed) { Backend().playerLoad->UpdatePlayerDetails(done, failed); }},
};

const std::vector<RichPlayerTest::Action> RichPlayerTest::actions{
    {"buy places", [](Done done, Done failed) { Backend().cars->BuyGarageSlots(1, done, {}, failed); }, Both,
     true},
    {"end a cooldown",
     [](Done done, Done failed) { Backend().cars->RemoveCooldownOnCar(CarAt(2), done, failed); }, Both, true},
    {"upgrade a car",
     [](Done done, Done failed) { Backend().cars->UpgradeCar(CarAt(0), {1, 1, 1}, done, failed); }, Both,
     true},
    {"scrap a car", [](Done, Done failed) { Backend().cars->ScrapCar(CarAt(1), failed); }, Failure, true},
    {"make a favourite",
     [](Done done, Done failed) { Backend().cars->SetFavCar(CarAt(0), true, done, failed); }, Both, true},
    {"name a car", [](Done, Done failed) { Backend().cars->SetCarNickname(CarAt(0), "Pip", {}, failed); },
     Failure, true},
    {"change a plate",
     [](Done done, Done failed) { Backend().cars->SetCarPlate(CarAt(0), "PIP", Any(done), failed); }, Both,
     true},
    {"put an item on",
     [](Done done, Done failed) {
         Backend().cars->AddAccessoryToCar(CarAt(0), "sticker_stripe_white", Any(done), failed);
     },
     Both, true},
    {"take an item off",
     [](Done done, Done failed) {
         Backend().cars->RemoveAccessoryFromCar(CarAt(1), "sticker_stripe_white", "", Any(done), failed);
     },
     Both, true},
    {"see a car type", [](Done, Done) { Backend().cars->SetSawCarCatalogue("haulo"); }, Nothing},
    {"scan a car",
     [](Done done, Done failed) {
         Backend().newCars->AddCarToGameSparks({.Plate = "AB 123", .Brand = "Lumora", .Model = "Pip"},
                                               Make<VehicleImageStoreRequest>(), "D9483B", Any(done),
                                               Any(failed));
     },
     Both, true},
    {"build a car",
     [](Done done, Done failed) { Backend().newCars->BuyUnicar("pebble", "D9483B", Any(done), Any(failed)); },
     Both, true},
    {"buy a car for a race",
     [](Done done, Done failed) {
         Backend().newCars->BuyRequiredCar("pebble", "D9483B", RaceThatIs(false), 1, Any(done), Any(failed));
     },
     Both, true},
    {"ask whether it is for sale",
     [](Done, Done) {
         Backend().newCars->CanBuyRequiredCar(Backend().races->currentPlayerRaceList.back(), {});
     },
     Nothing},
    {"end a race",
     [](Done done, Done failed) {
         Backend().races->RaceList_ParticipateInRace(RaceThatIs(false), RunWith(CarIdAt(0)), done, failed);
     },
     Both, true},
    {"collect a race's reward",
     [](Done done, Done failed) {
         Backend().races->Racelist_CollectReward(RaceThatIs(true), Any(done), failed);
     },
     Both, true},
    {"end a test drive", [](Done, Done) { Backend().races->TestDrive_End("city0", "pebble", 2, 0.5); },
     Nothing},
    {"find an opponent",
     [](Done done, Done failed) {
         Backend().races->QuickRace_Get(CarIdAt(0), Guid(), Any(done), Any(failed));
     },
     Both, true},
    {"start a quick race",
     [](Done, Done) { Backend().races->QuickRace_StartParticipate(CarIdAt(0), *quickRace); }, Nothing},
    {"end a quick race",
     [](Done done, Done failed) {
         Backend().races->QuickRace_Participate(*quickRace, RunWith(CarIdAt(0)), Any(done), failed);
     },
     Both, true},
    {"end a scripted race",
     [](Done, Done) { Backend().onboarding->ParticipateInOnboardingRace(CarIdAt(0), true); }, Nothing},
    {"end the first steps",
     [](Done done, Done) {
         Backend().onboarding->SetOnboardingIdentifier(MVOnboarding::OnboardingState::DONE, done);
     },
     Success, true},
    {"collect the first toolbox",
     [](Done done, Done failed) { Backend().onboarding->CollectOnboardingReward(1, Any(done), failed); },
     Both, true},
    {"buy a deal of the day",
     [](Done done, Done failed) {
         Backend().shop->BuyDailyDeal(Backend().shop->VirtualGoodsDailyList.at(0).key, Any(done), failed);
     },
     Both, true},
    {"buy parts of the day",
     [](Done done, Done failed) {
         Backend().shop->BuyDailyParts(Backend().shop->VirtualGoodsPartsList.at(0).uni_key, Any(done),
                                       failed);
     },
     Both, true},
    {"buy greens", [](Done, Done failed) { Backend().shop->BuyVirtualGood("greens_x50", 1, failed); },
     Failure, true},
    {"buy tools", [](Done, Done failed) { Backend().shop->BuyVirtualGood("tools_x500", 1, failed); }, Failure,
     true},
    {"buy a toolbox", [](Done, Done failed) { Backend().shop->BuyVirtualGood("toolcabinet_1", 1, failed); },
     Failure, true},
    {"buy an item", [](Done, Done failed) { Backend().shop->BuyVirtualGood("plate_custom", 1, failed); },
     Failure, true},
    {"ask for a bundle",
     [](Done done, Done failed) {
         Backend().shop->CanBuyBundle(Backend().shop->VirtualGoodBundles.at(0)->key, done, failed);
     },
     Both, true},
    {"buy a bundle",
     [](Done, Done failed) {
         Backend().shop->BuyVirtualGood(Backend().shop->VirtualGoodBundles.at(0)->key, 1, failed);
     },
     Failure, true, false, true},
    {"look at a profile",
     [](Done done, Done failed) {
         Backend().social->GetPlayerInformation(Stranger(),
                                                [=](auto& profile) { profile ? done() : failed(); });
     },
     Both, true},
    {"ask for a friend",
     [](Done done, Done failed) { Backend().social->RequestFriendFromID(Stranger(), done, Any(failed)); },
     Both, true},
    {"take that back",
     [](Done done, Done failed) {
         Backend().social->CancelFriendRequest(MVSocial::sendRequests.at(0)->request_id, done, failed);
     },
     Both, true},
    {"accept a friend",
     [](Done done, Done failed) {
         Backend().social->AcceptFriendRequest(MVSocial::receivedRequests.at(0)->request_id, done, failed);
     },
     Both, true},
    {"decline a friend",
     [](Done done, Done failed) {
         Backend().social->DeclineFriendRequest(MVSocial::receivedRequests.at(0)->request_id, done, failed);
     },
     Both, true},
    {"unfriend",
     [](Done done, Done failed) {
         auto& player = MVSocial::friendList.at(0);
         Backend().social->UnfriendFriend(player->requestId, player->player_id, done, failed);
     },
     Both, true},
    {"collect a message's reward",
     [](Done done, Done failed) {
         Backend().inbox->CollectMessagesReward(MessageWith(&Message::generic_reward), Any(done), failed);
     },
     Both, true},
    {"answer a message",
     [](Done, Done failed) {
         Backend().inbox->SetPrivateMessageChoice(MessageWith(&Message::choice), 1, failed);
     },
     Failure, true},
    {"see the messages", [](Done, Done) { Backend().inbox->SetLastSeenMessage(); }, Nothing},
    {"see the news", [](Done, Done) { Backend().inbox->SetLastSeenAnnouncementTime(); }, Nothing},
    {"fill the scanner",
     [](Done done, Done failed) { Backend().progression->RechargeScannerSlots(done, failed); }, Both, true},
    {"look at the missions", [](Done, Done) { Backend().progression->MissionsGetCurrent(); }, Nothing},
    {"collect a mission's reward",
     [](Done done, Done failed) {
         Backend().progression->MissionsCompletOrSkipeMission(MissionAt(0), false, Any(done), failed);
     },
     Both, true},
    {"skip a mission",
     [](Done done, Done failed) {
         Backend().progression->MissionsCompletOrSkipeMission(MissionAt(1), true, Any(done), failed);
     },
     Both, true},
    {"count for an achievement",
     [](Done, Done) {
         Backend().progression->FrontEndAchievementSetValue(
             AchievementCategory::DriverProgressionLevelScrolled, 7);
     },
     Nothing},
    {"collect a goal's reward",
     [](Done done, Done failed) {
         const Json& races = StandIns::Running().content.achievements["data"][0];
         Backend().progression->CollectAchievementGoal(GuidOf(races["AchievementId"]),
                                                       GuidOf(races["Goals"][0]["AchievementGoalId"]),
                                                       Any(done), failed);
     },
     Both, true},
    {"claim a step",
     [](Done, Done failed) { Backend().progression->ClaimDriverProgressionStep(1, 0, failed); }, Failure,
     true},
    {"claim a level",
     [](Done, Done failed) { Backend().progression->ClaimDriverProgressionLevel(0, 0, failed); }, Failure,
     true},
    {"claim all", [](Done, Done failed) { Backend().progression->ClaimDriverProgressionAll(failed); },
     Failure, true},
    {"watch a video for a toolbox",
     [](Done done, Done failed) {
         Backend().videos->ViewAd(AdType::SHOP_TOOLBOX, "video", "", done, failed);
     },
     Both, true},
    {"watch a video for a charge",
     [](Done done, Done failed) {
         Backend().videos->ViewAd(AdType::SCANNER_RECHARGE, "video", "", done, failed);
     },
     Both, true},
    {"watch a video for another mission",
     [](Done done, Done failed) {
         Backend().videos->ViewAd(AdType::MISSION_RENEW, "video", MissionAt(1), done, failed);
     },
     Both, true},
    {"watch a video to double a toolbox",
     [](Done done, Done failed) {
         Backend().videos->ViewAd(AdType::DOUBLE_TOOLBOX, "video", "", done, failed);
     },
     Both, true},
    {"watch a video to end a cooldown",
     [](Done done, Done failed) {
         Backend().videos->ViewAd(AdType::REMOVE_COOLDOWN, "video", CarIdAt(2), done, failed);
     },
     Both, true},
};

std::vector<RichPlayerTest::Action> RichPlayerTest::LoadsAndActions() {
    std::vector<Action> all = loads;
    all.insert(all.end(), actions.begin(), actions.end());
    return all;
}
