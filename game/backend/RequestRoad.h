#pragma once
#include "game/backend/BackendTopic.h"
#include <memory>
#include <string>

class BackendAnswer;
struct BackendCall;

// Leads every request to its answer. What the backend is too busy for is sent again every second, as long as
// the same player is signed in; the asker only waits longer. Nothing is done twice, as each try carries the
// same mark.
class RequestRoad : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    void Send(BackendCall call);

private:
    struct SentCall;
    bool CanSend(const SentCall& sent);
    void Send(const std::shared_ptr<SentCall>& sent);
    void OnAnswer(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer);
    void OnErrors(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer);
    void Repeat(const std::shared_ptr<SentCall>& sent, float seconds = 1);
    void WasThrottled(const std::string& where);
};
