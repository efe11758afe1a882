#pragma once
#include "engine/core/Fields.h"
#include "services/street/Recognition.h"
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

class Content;

enum class WebService { Files, Pictures, Recognition, ImageStore, Ghosts };
ENUM_NAMES(WebService, Files, Pictures, Recognition, ImageStore, Ghosts)

// What goes wrong with a service until it is told otherwise.
struct WebFault {
    int status = 0;        // answered instead of the real one
    bool isBroken = false; // half of the answer is missing
    bool isSilent = false; // no answer comes at all
    int64_t delay = 0;     // milliseconds before the answer
    int vehicles = 1;      // that the recognition finds
};

// Plays the web services that the game asks: file delivery, profile pictures, recognition of photographed
// cars, the store for their pictures, and recordings of races. Only this machine reaches it, on a port chosen
// anew, and only who knows this run's keys is answered.
class WebServer {
public:
    // A recording has arrived; told on the main thread.
    using OnGhost = std::function<void(const std::string& playerId, const std::string& raceId,
                                       const std::string& uploadId)>;

    // Recordings are kept in the folder.
    WebServer(const Content& content, std::filesystem::path ghosts, std::function<int64_t()> now,
              OnGhost onGhost);
    ~WebServer();

    // Files and pictures lie below their address; recognition and image store want "?apikey=" behind it.
    std::string Address(WebService service) const;
    const std::string& ApiKey() const { return apiKey; }

    // Good for one upload of this player's run in this race; an earlier address for it ends.
    std::string MakeGhostAddress(const std::string& playerId, const std::string& raceId);
    // Empty when there is no such recording.
    std::string FindGhost(const std::string& uploadId) const;
    void DropGhost(const std::string& uploadId);

    void SetFault(WebService service, const WebFault& fault);
    // Nothing listens any more, until it comes back on the same port.
    void SetOffline(bool offline);

    Recognition recognition;

private:
    class Listener;
    struct Run {
        std::string playerId, raceId;
    };
    struct Answer {
        int status = 200;
        std::string body, type = "application/json";
    };

    void Listen();
    WebFault FaultOf(WebService service) const;
    static Answer FileAnswer(std::optional<std::string> bytes, const std::string& type);
    // On the server's threads.
    std::optional<std::string> ReadGhost(const std::string& uploadId) const;
    Answer GetPicture(const std::string& userId, bool asJson) const;
    Answer TakePhoto(const std::string& body) const;
    Answer TakeGhost(const std::string& token, const std::string& fileName, const std::string& bytes);

    const std::filesystem::path ghosts;
    const std::function<int64_t()> now;
    const std::shared_ptr<OnGhost> onGhost;
    // The first is part of every address that is fetched without a query.
    const std::string pathKey, apiKey;
    int port = 0;
    mutable std::mutex lock; // for the next two
    std::map<WebService, WebFault> faults;
    std::map<std::string, Run> uploads; // by the token in their address
    std::unique_ptr<Listener> listener;
};
