#pragma once
#include "game/core/MVDebug.h"
#include "services/backend/BackendSdk.h"
#include <limits>

// A request to the backend, and what its answer sets off. Only the request must be given.
struct BackendCall {
    using Handler = std::function<void(const BackendAnswer&)>;

    BackendRequest request;
    std::string operation;                       // names it when the backend had too much to do
    std::function<void(BackendRequest&)> onSend; // before each sending
    std::function<void()> onThrottled;           // each time that it has to wait for its repeat
    Handler onSuccess;
    // For what is neither repeated nor a success. The answer tells whether it is lost, was never sent, or is
    // refused, and by which keys. Whoever asked tells the player.
    Handler onError;
    // Where errors are noted. GS marks them as errors, NONE is for those that are answers.
    MVLogType errorLog = MVLogType::GS;
    bool logsRepeats = false; // also the errors after which it is sent again
    bool isRepeated = true;   // until the backend has time for it
    int timeOutTries = 0;     // how often it is sent again when no answer comes
    bool isMissed = true;     // when no answer comes, the player is loaded anew
    // The player waits to see what comes of it. A lost answer is asked for once more, as soon as there is a
    // connection. After 17 s the asker is told that none came, and yet is handed what comes later. When there
    // is no connection to begin with, it is not tried, and the bar for that shows.
    bool isAwaited = false;
    // When there is none to begin with, it waits, too: the player has done his part, and can't do it again.
    bool isEarned = false;
    // Of no use once nobody waits: a question, or what its asker tries again by itself.
    bool isPassing = false;
    // Somebody needs it, whatever it takes: it is sent again after refusals, too.
    bool isForSure = false;

    static constexpr int UntilAnswered = std::numeric_limits<int>::max();

    // As the log and the debug panel name it.
    std::string Name() const {
        return request.type == "LogEventRequest" ? request.type + "_" + *request.data["eventKey"].Text()
                                                 : request.type;
    }
};
