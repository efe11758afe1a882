#pragma once
#include "game/core/MVDebug.h"
#include "services/backend/BackendSdk.h"

// A request to the backend, and what its answer sets off. Only the request must be given.
struct BackendCall {
    using Handler = std::function<void(const BackendAnswer&)>;

    // What becomes of each is told in RequestRoad.h.
    enum Kind {
        Plain,    // the game asks by itself, and nobody waits
        Wish,     // the player waits to see what comes of it
        Question, // so he does, but it is of no use later, or its asker tries again by itself
        Earned,   // a wish that has cost the player something already, as a video
        Patient,  // the result of what the player has done, or what a screen still lacks
        Lasting,  // a step that can't be made again: the backend must hear of it, but may refuse it
        Sure,     // somebody needs it, whatever it takes
        Note,     // nobody misses it
    };

    BackendRequest request;
    std::string operation;                       // names it when the backend had too much to do
    std::function<void(BackendRequest&)> onSend; // before each sending while its asker waits
    std::function<void()> onThrottled;           // each time that the backend is too busy for it
    Handler onSuccess;
    // For what is neither repeated nor a success. The answer tells whether it is lost, was never sent, or is
    // refused, and by which keys. Whoever asked tells the player.
    Handler onError;
    // Where errors are noted. GS marks them as errors, NONE is for those that are answers.
    MVLogType errorLog = MVLogType::GS;
    Kind kind = Plain;
    // What holds as it was set last, as "nickname" and the car. It is told by all requests that set it.
    std::string sets;

    // As the log and the debug panel name it.
    std::string Name() const {
        return request.type == "LogEventRequest" ? request.type + "_" + *request.data["eventKey"].Text()
                                                 : request.type;
    }
};
