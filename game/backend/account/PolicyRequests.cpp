#include "game/backend/account/PolicyRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/PreLoginAction.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/player/GSPlayer.h"
#include "services/Services.h"

static void HandOn(const PolicyRequests::OnPolicies& onComplete, bool signedIn, const Json& policies) {
    onComplete(signedIn, Records::FromJson<PolicyClass>(policies["tos"]),
               Records::FromJson<PolicyClass>(policies["pp"]));
}

void PolicyRequests::PoliciesGet_NotSignedIn(bool signedIn, OnPolicies onComplete) {
    if (!Services::Backend().IsAvailable()) return;
    backend.Send({.request = PreLoginAction("get_policies"),
                  .operation = "PoliciesGet_NotSignedIn",
                  .onError =
                      [=](auto& answer) {
                          if (answer.Errors().Has("Policies"))
                              HandOn(onComplete, signedIn, answer.Errors()["Policies"]);
                      },
                  .errorLog = MVLogType::NONE});
}

void PolicyRequests::PoliciesGet(bool accepted, bool signedIn, OnPolicies onComplete) {
    auto onAnswer = [=](const BackendAnswer& answer) {
        if (!answer.ScriptData().IsNull()) HandOn(onComplete, signedIn, answer.ScriptData()["policies"]);
    };
    backend.Send({.request = BackendEvents::policies_get(accepted ? 1 : -1),
                  .operation = "PoliciesGet",
                  .onSuccess = onAnswer,
                  .onError = onAnswer});
}

void PolicyRequests::PoliciesAccept(int pp_version, int tos_version, Callback<> onComplete,
                                    Callback<> onError) {
    backend.Send(
        {.request = BackendEvents::policies_accept(pp_version, tos_version),
         .operation = "AcceptPolicies",
         .onSuccess = [=, this](auto&) { backend.playerLoad->UpdatePlayerDetails(onComplete, onError); },
         .onError = [=](auto&) { onError(); }});
}

void PolicyRequests::CheckPolicies(const OnOutdated& onOutdated) const {
    if (!backend.myPlayer) return;
    const PlayerPolicies& accepted = backend.myPlayer->policies;
    const GameSparksMetaSettingsPolicies& lowest = backend.settings->policies;
    bool checkPP = accepted.pp.version < lowest.pp_lowest,
         checkTOS = accepted.tos.version < lowest.tos_lowest;
    if (checkPP || checkTOS) onOutdated(checkPP, checkTOS);
}
