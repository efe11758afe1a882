#include "game/outside/FacebookHandler.h"
#include "engine/core/Log.h"
#include "engine/files/Json.h"
#include "engine/net/Http.h"
#include "engine/scene/Object.h"
#include "game/backend/MVGetImage.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/player/GSPlayer.h"
#include "services/Services.h"
#include "services/platform/SocialLogin.h"

REGISTER_COMPONENT(FacebookHandler);

void FacebookHandler::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
    Services::SocialLogin().Initialise([] {
        Services::SocialLogin().ActivateApp();
        Services::SocialLogin().GetDeferredLink([](const std::string& link) {
            if (!link.empty()) MVDebug::Log("FB DEEPLINK " + link, MVLogType::LOG);
        });
        if (GameVersionHelper::GetVersionHelper().isDevelopment) SetAutoLogAppEvents(false);
    });
}

void FacebookHandler::SetAutoLogAppEvents(bool set) {
    if (Services::SocialLogin().IsInitialised()) Services::SocialLogin().SetAutomaticEvents(set);
}

void FacebookHandler::SignInFacebookUserFromToken(const std::string& facebookId) {
    SocialLogin& login = Services::SocialLogin();
    auto token = login.CachedToken();
    if (login.IsLoggedIn() || !token || token->text.empty() || token->userId != facebookId) return;
    Log::Plain("Facebook try signin");
    login.LogIn(GetFacebookPermissions(), [](auto&, auto&) {
        Log::Plain(std::string("Facebook signin: ") +
                   (Services::SocialLogin().IsLoggedIn() ? "True" : "False"));
        GetMyFacebookProfileUrl(ImageType::large);
    });
}

static void OnPictureFound(const std::string& answer) {
    if (!Services::SocialLogin().IsLoggedIn()) return; // the next player must not get this one's picture
    auto json = Json::Parse(answer);
    auto url = json ? (*json)["data"]["url"].Text() : std::nullopt;
    if (!url) return;
    auto player = MVManagers::MyPlayer();
    if (auto& images = MVManagers::instance->mvGetImage; images && player)
        images->GetFBImage(player->facebook, *url, {});
    FacebookHandler::PlayerFacebookUrl = *url;
}

void FacebookHandler::GetMyFacebookProfileUrl(ImageType imageType) {
    SocialLogin& login = Services::SocialLogin();
    if (!login.IsInitialised()) {
        login.Initialise([=] {
            if (Services::SocialLogin().IsInitialised()) GetMyFacebookProfileUrl(imageType);
        });
    } else if (!login.IsLoggedIn()) {
        login.LogIn(GetFacebookPermissions(), [=](auto&, auto&) {
            if (Services::SocialLogin().IsLoggedIn()) GetMyFacebookProfileUrl(imageType);
        });
    } else {
        std::string type = imageType == ImageType::large ? "large" : "square";
        Http::GetText(login.PictureAddress() + "/me/picture?type=" + type + "&redirect=0")
            .Then([](auto& task) {
                if (task.HasValue()) OnPictureFound(task.Value());
            });
    }
}
