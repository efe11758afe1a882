#include "game/shell/news/AccountNews.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/text/TextParser.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/AccountRequests.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/account/PolicyRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/outside/SocialManager.h"
#include "game/shell/news/PlayerMemory.h"
#include "game/social/MVSignin.h"
#include "game/social/signin/ExsistingSocialPlayer.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/message/LinkQuestions.h"
#include "game/ui/message/MessageAnswers.h"
#include "game/ui/popups/PoliciesViewer.h"

REGISTER_COMPONENT(AccountNews);

static constexpr const char* NewTermsKey = "new_terms";

void AccountNews::OnStarted() {
    MVGameSparksHandler& backend = MVManagers::Backend();
    backend.playerLoad->onLoaded.Add(this, [this] {
        Stop(waitCheckPoliciesCoroutine);
        waitCheckPoliciesCoroutine = Start(WaitCheckPolicies());
    });
    backend.signIn->onLinking.Add(this, [](bool set) { MVSceneloader::instance->SetGenericLoading(set); });
    backend.signIn->onOtherAccount.Add(this, AskWhichToKeep);
    backend.account->onForgotten.Add(this, [] {
        PlayerMemory::ForgetStatics();
        PlayerMemory::ForgetInManagers();
    });
    backend.account->onSignedOut.Add(this, [] {
        MVSignin::shouldAutoSignInIfUserExists = false;
        MVMessage::canShowPlayerMessages = false;
    });
    backend.account->onDeleted.Add(this, [this] { LeadToSignUp(); });
}

Routine AccountNews::WaitCheckPolicies() {
    co_await Until{[] {
        auto player = MVManagers::MyPlayer();
        return player && player->setFromGamesparks && MVManagers::Settings()->setFromGamesparks &&
               Scenes::Current() != "MVSignUp" && !MVSceneloader::instance->IsLoading();
    }};
    co_await Seconds(0.5);
    MVManagers::Backend().policies->CheckPolicies(AskToAccept);
}

void AccountNews::AskToAccept(bool isPrivacyNew, bool areTermsNew) {
    // Each load of the player leads here.
    if (PoliciesViewer::IsShowingTerms || MVMessage::instance->HasMessagesWithKey(NewTermsKey)) return;
    const char* which = isPrivacyNew && areTermsNew ? "terms_and_conditions"
                        : isPrivacyNew              ? "privacy_policy"
                                                    : "terms_of_service";
    auto show = [=] {
        Ref<PoliciesViewer> viewer = MVMessage::instance->ShowTermsAndConditions();
        if (!viewer) return;
        viewer->ShowTerms(false, isPrivacyNew, areTermsNew, true);
        viewer->SetAccept(true);
        viewer->SetBack(false);
    };
    MVMessage::ShowMessage(Localized("terms_and_conditions"),
                           FillText(Localized("terms_updated"), Localized(which)))
        .AddButton("OK", show, ButtonStyle::NORMAL)
        .AddFunctionToBackBttn(show)
        .SetMessageKey(NewTermsKey)
        .SetMessageIcon(MessageIcons::ALPHA)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void AccountNews::AskWhichToKeep(const SignInRequests::OtherAccount& other) {
    auto fillOwnCard = [](Object& object) {
        auto player = MVManagers::MyPlayer();
        player->cars = MVCarHandler::GetCarListCount();
        player->carsTotal = MVManagers::Settings()->car_settings.GetMaxCars();
        auto& card = *object.Get<ExsistingSocialPlayer>();
        card.SetToPlayer(player);
        card.AddActionToButton(MessageAnswers::Answer({}));
    };
    auto fillOtherCard = [other](Object& object) {
        auto& card = *object.Get<ExsistingSocialPlayer>();
        card.SetToPlayer(other.player);
        card.AddActionToButton(MessageAnswers::Answer(other.onSwitch, true));
    };
    auto& cardTemplate = MVMessage::instance->exsistingSocialPlayerTemplate;
    auto message = MVMessage::ShowMessage(
        Localized("exsisting_player", "already_connected"),
        FillText(Localized("exsisting_player", "already_connected_facebook"),
                 SocialManager::GetExternalAuthenticationName(other.system, false), Verbatim(other.name)));
    message.AddButtomBotton(cardTemplate, fillOwnCard)
        .AddButtomBotton(cardTemplate, fillOtherCard)
        .SetYOffset(100)
        .SetRessourcesToShow(RessourcesToShow::ALL)
        .SetCanPressBackground(false)
        .SetMessageIcon(LinkQuestions::GetIcon(other.system));
    if (other.system == ExternalAuthentication::FB) message.SetFacebookImageHeader(other.player->facebook);
    message.EnqeueMVMessageInstance();
}

void AccountNews::LeadToSignUp() {
    MVSceneloader::instance->ForceLoadSceneDisableBack(SCENES::MVSignUp); // another load may be under way
    MVSceneloader::ClearSceneLoaderCount();
    Start(TellOfDeletion());
}

Routine AccountNews::TellOfDeletion() {
    co_await RealSeconds(1);
    co_await Until{[] { return !MVSceneloader::instance->IsLoading(); }};
    auto start = [] {
        if (MVSignin::instance) MVSignin::instance->ShowNewPlayerScreen();
    };
    MVMessage::ShowMessage(Localized("user_deleted"), Localized("user_deleted_text"))
        .AddOk(start)
        .AddFunctionToBackBttn(start)
        .SetCanPressBackground(false)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}
