#pragma once
#include "game/backend/BackendTopic.h"
#include <memory>
#include <string>
#include <vector>

class BackendAnswer;
struct BackendCall;

// Leads every request to its answer. What the backend is too busy for is sent again every second, as long as
// the same player is signed in; the asker only waits longer. Nothing is done twice, as each try carries the
// same mark, and so does a wish that is made again before its answer has come.
class RequestRoad : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    void Send(BackendCall call);

private:
    struct SentCall;
    bool CanSend(const SentCall& sent);
    bool HasLeft(const SentCall& sent);
    void Await(std::shared_ptr<SentCall> sent);
    std::shared_ptr<SentCall> FindLate(const SentCall& wish) const;
    void GiveUp(const std::shared_ptr<SentCall>& sent);
    void Send(const std::shared_ptr<SentCall>& sent);
    void OnAnswer(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer);
    void OnErrors(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer);
    void Fail(const SentCall& sent, const BackendAnswer& answer);
    void Repeat(const std::shared_ptr<SentCall>& sent, float seconds = 1);
    void WasThrottled(const std::string& where);

    std::vector<std::weak_ptr<SentCall>> late; // given up by whoever waited, and still on their way
};
