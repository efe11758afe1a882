#pragma once
#include "game/backend/BackendTopic.h"
#include <map>
#include <memory>
#include <string>
#include <vector>

class BackendAnswer;
struct BackendCall;

// Leads every request to its answer. What becomes of it is told by its kind (BackendCall.h):
//
//              refused       lost                 given up after 17 s       without a connection
//   Plain      fails         fails                -                         fails
//   Wish       fails         fails at 2nd try     fails, may yet succeed    fails unsent
//   Question   fails         fails at 2nd try     fails for good            fails unsent
//   Earned     fails         fails at 2nd try     fails, may yet succeed    waits for one
//   Patient    fails         fails at 6th try     -                         waits for one
//   Lasting    fails         sent again           -                         waits for one
//   Sure       sent again    sent again           -                         waits for one
//   Note       fails         fails                -                         fails
//
// A failure is told to whoever asked. What is lost may have been done all the same, so the player is loaded
// anew, but not for a note.
// What the backend is too busy for is sent again every second, but for a note; the asker only waits longer.
// What a newer request has overtaken, as both set the same, is not sent again, and its asker hears no more of
// it. So it is with what belongs to a player who has signed out.
// Nothing is done twice: each try carries the same mark, and so does a wish that is made again before its
// answer has come.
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
    void Overtake(const std::shared_ptr<SentCall>& sent);
    void Send(const std::shared_ptr<SentCall>& sent);
    void OnAnswer(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer);
    bool TriesAgain(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer);
    void OnFailed(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer);
    void Fail(const SentCall& sent, const BackendAnswer& answer);
    void Repeat(const std::shared_ptr<SentCall>& sent, float seconds = 1);
    void WasThrottled(const std::string& where);

    std::vector<std::weak_ptr<SentCall>> late; // given up by whoever waited, and still on their way
    std::map<std::string, std::weak_ptr<SentCall>> newest; // by what they set
};
