#include "services/backend/rules/people/Inbox.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Rewards.h"
#include <algorithm>

static void PutInInbox(Call& call, const Json& key) {
    call.player["inbox"].Add(
        {{"id", call.NewId()}, {"key", key}, {"time", call.now}, {"isSeen", false}, {"choice", -1}});
}

void Inbox::Start(Call& call) {
    for (const Json& plan : call.Game().messages["inbox"].Items())
        if (!plan.Has("fromDriverLevel")) PutInInbox(call, plan["key"]);
}

static const Json* FindPlan(const Content& content, const Json& key) {
    const Json* message = FindBy(content.messages["inbox"], "key", key);
    return message ? message : FindBy(content.messages["replies"], "key", key);
}

void Inbox::Deliver(Call& call, const std::string& key) {
    if (!FindPlan(call.Game(), key)) throw Refusal("UnknownMessage");
    PutInInbox(call, key);
    call.world.Tell(call.playerId, "update_private_messages");
}

static bool IsMessageDue(const Content& content, const Json& player, const Json& plan) {
    return plan.Has("fromDriverLevel") && !FindBy(player["inbox"], "key", plan["key"]) &&
           Progression::LevelOf(content, Whole(player, "xp")) >= Whole(plan, "fromDriverLevel");
}

bool Inbox::HasDueMessages(const Content& content, const Json& player) {
    return std::ranges::any_of(content.messages["inbox"].Items(),
                               [&](const Json& plan) { return IsMessageDue(content, player, plan); });
}

void Inbox::DeliverDueMessages(Call& call) {
    for (const Json& plan : call.Game().messages["inbox"].Items())
        if (IsMessageDue(call.Game(), call.player, plan)) Deliver(call, TextOf(plan, "key"));
}

static const Json& PlanOf(const Call& call, const Json& kept) {
    const Json* message = FindPlan(call.Game(), kept["key"]);
    static const Json none;
    return message ? *message : none;
}

static Json AsSentMessage(const Call& call, const Json& kept) {
    const Json& plan = PlanOf(call, kept);
    const Json& texts = plan["texts"];
    std::string language = TextOf(call.player, "language");
    const Json& text = texts[texts.Has(language) ? language : "en"];
    Json message{{"_id", AsId(TextOf(kept, "id"))},
                 {"name", TextOf(text, "name")},
                 {"announcement_date", kept["time"]},
                 {"is_unseen", !Flag(kept, "isSeen")},
                 {"type", ""},
                 {"type_color", ""},
                 {"message_text", TextOf(text, "message_text")},
                 {"player_id", ""},
                 {"choice", Flag(plan, "choice") ? TextOf(kept, "key") : ""},
                 {"choice_id", TextOf(kept, "id")},
                 {"choice_accept_button", TextOf(text, "choice_accept_button")},
                 {"choice_decline_button", TextOf(text, "choice_decline_button")},
                 {"choice_taken", kept["choice"]}};
    if (plan.Has("reward")) message["generic_reward"] = plan["reward"];
    if (kept.Has("collectedAt")) message["collected_at"] = kept["collectedAt"];
    return message;
}

Json Inbox::GetMessages(Call& call) {
    constexpr size_t PageAndOne = 11; // the last one only tells that there are more
    Json messages = Json::MakeList();
    const Json::List& kept = std::as_const(call.player)["inbox"].Items();
    for (size_t i = size_t(std::max<int64_t>(0, call.Whole("skip"))); i < kept.size(); ++i)
        if (messages.Size() < PageAndOne) messages.Add(AsSentMessage(call, kept[kept.size() - 1 - i]));
    return {{"data", std::move(messages)}};
}

static Json& Find(Call& call, const std::string& id) {
    if (Json* message = FindBy(call.player["inbox"], "id", id)) return *message;
    throw Refusal("UnknownMessage");
}

Json Inbox::SetLatestSeen(Call& call) {
    const Json* latest = &Find(call, call.Text("id"));
    for (Json& message : call.player["inbox"].EditItems()) {
        message["isSeen"] = true;
        if (&message == latest) break; // the rest is newer
    }
    return {};
}

Json Inbox::CollectReward(Call& call) {
    Json& message = Find(call, call.Text("private_message_id"));
    const Json& reward = PlanOf(call, message)["reward"];
    if (reward.IsNull()) throw Refusal("NoReward");
    if (message.Has("collectedAt")) throw Refusal("AlreadyCollected");
    message["collectedAt"] = call.now;
    // The game adds an item to its inventory only by a load, which would spoil the show of a toolbox.
    if (reward.Has("accessoryKey") && !reward.Has("toolboxId"))
        call.world.Tell(call.playerId, "update_player");
    return {{"reward", Rewards::Grant(call, reward)}};
}

Json Inbox::SetChoice(Call& call) {
    Json& message = Find(call, call.Text("private_message_id"));
    const Json& plan = PlanOf(call, message);
    if (!Flag(plan, "choice")) throw Refusal("NoChoice");
    bool wasAccepted = Whole(message, "choice") > 0; // it may come again when its answer was lost
    message["choice"] = call.Whole("private_message_choice");
    if (std::string reply = TextOf(plan, "replyToYes");
        !reply.empty() && !wasAccepted && call.Whole("private_message_choice") > 0)
        PutInInbox(call, reply);
    call.world.Tell(call.playerId, "update_private_messages");
    return {};
}

Json Inbox::SetAnnouncementsSeen(Call& call) {
    call.player["latest_seen_announcement_time"] = call.now;
    return {{"Success", true}, {"latestTime", call.now}, {"playerId", call.playerId}};
}
