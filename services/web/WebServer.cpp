#include "services/web/WebServer.h"
#include "engine/core/Log.h"
#include "engine/core/math/Random.h"
#include "engine/core/threads/Background.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/files/Files.h"
#include "engine/files/Guid.h"
#include "engine/files/Json.h"
#include "engine/files/secrets/Crypto.h"
#include "engine/net/FormFiles.h"
#include "services/backend/GhostFile.h"
#include <algorithm>
#include <cctype>
#include <charconv>
#include <future>
#include <httplib.h>
#include <list>

using httplib::ContentReader;
using httplib::Request;
using httplib::Response;

namespace {

constexpr size_t LargestGhost = 1 << 20, LargestPhoto = 6 << 20, LargestHeaders = 1 << 12;
// Seconds in which a connection asks for nothing. A busy computer makes the game itself silent for a while.
constexpr time_t MostSilence = 5;

std::string TypeOf(const std::string& name) {
    if (name.ends_with(".json")) return "application/json";
    if (name.ends_with(".png")) return "image/png";
    if (name.ends_with(".jpg")) return "image/jpeg";
    return "text/plain; charset=utf-8";
}

// Languages and announcements are the very files that the game has built in.
std::optional<std::string> ReadPublished(const std::string& name) {
    if (name.starts_with("localization/")) return Files::ReadBytes(name, Folders::BuiltIn());
    if (name == "announcements/publish/announcements.json")
        return Files::ReadBytes("serverfiles/announcements.json", Folders::BuiltIn());
    return Files::ReadBytes(name, Folders::BuiltIn() / "delivery");
}

std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        unsigned byte = 0;
        if (text[i] == '%' &&
            std::from_chars(text.data() + i + 1, text.data() + std::min(i + 3, text.size()), byte, 16).ptr ==
                text.data() + i + 3)
            i += 2;
        else
            byte = static_cast<unsigned char>(text[i]);
        plain += char(byte);
    }
    return plain;
}

// One for each connection, so that silent ones hold up nobody.
class ConnectionThreads : public httplib::TaskQueue {
public:
    // Nothing, or whether the work was taken: versions of the library differ.
    using Taken = decltype(std::declval<httplib::TaskQueue&>().enqueue({}));
    Taken enqueue(std::function<void()> work) override {
        std::erase_if(threads, [](auto& thread) {
            return thread.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        });
        threads.push_back(std::async(std::launch::async, std::move(work)));
        return Taken(true);
    }
    void shutdown() override { threads.clear(); }

private:
    std::list<std::future<void>> threads;
};

}

// Requests are answered on its own threads.
class WebServer::Listener : public httplib::Server {
public:
    explicit Listener(WebServer& owner) : owner(owner) {
        new_task_queue = [] { return new ConnectionThreads; };
        set_tcp_nodelay(true);
        set_payload_max_length(LargestPhoto);
        set_keep_alive_timeout(MostSilence);
        set_read_timeout(MostSilence);
        set_keep_alive_max_count(1); // the unread rest of a refused request ends with its connection
        set_pre_routing_handler([this](const Request& request, Response& response) {
            int refusal = RefusalOf(request);
            if (!refusal) return HandlerResponse::Unhandled;
            response.status = refusal;
            return HandlerResponse::Handled;
        });
        RouteFiles();
        RouteGhosts();
        RoutePhotos();
    }
    ~Listener() override {
        stop();
        while (end.wait_for(std::chrono::milliseconds(1)) == std::future_status::timeout)
            Background::EndDelays();
    }
    void Start() {
        end = std::async(std::launch::async, [this] { listen_after_bind(); });
        while (!is_running() && end.wait_for(std::chrono::seconds(0)) == std::future_status::timeout)
            std::this_thread::yield();
    }

private:
    using Work = std::function<Answer(const Request&)>;

    int RefusalOf(const Request& request) const;
    void RouteFiles();
    void RouteGhosts();
    void RoutePhotos();
    // False when the asker learns nothing.
    bool Reply(WebService service, const Request& request, Response& response, const Work& work) const;
    Handler Replying(WebService service, const Work& work) const {
        return [=, this](const Request& request, Response& response) {
            Reply(service, request, response, work);
        };
    }

    WebServer& owner;
    std::future<void> end;
};

WebServer::WebServer(const Content& content, std::filesystem::path ghosts, std::function<int64_t()> now,
                     OnGhost onGhost)
    : recognition(content), ghosts(std::move(ghosts)), now(std::move(now)),
      onGhost(std::make_shared<OnGhost>(std::move(onGhost))), pathKey(Guid::Random().ToText()),
      apiKey(Guid::Random().ToText()) {
    Listen();
}

WebServer::~WebServer() = default;

std::string WebServer::Address(WebService service) const {
    std::string server = "http://127.0.0.1:" + std::to_string(port) + "/";
    switch (service) {
    case WebService::Files:
        return server + pathKey + "/files";
    case WebService::Pictures:
        return server + pathKey + "/pictures";
    case WebService::Ghosts:
        return server + pathKey + "/ghosts";
    case WebService::Recognition:
        return server + "recognition";
    case WebService::ImageStore:
        return server + "imagestore";
    }
    return "";
}

// Before a body is read. None: 0.
int WebServer::Listener::RefusalOf(const Request& request) const {
    bool isGhost = request.path.starts_with("/" + owner.pathKey);
    bool hasKey = request.path.starts_with("/" + owner.pathKey + "/") ||
                  request.get_param_value("apikey") == owner.apiKey;
    if (!hasKey) return 403;
    if (request.has_header("Transfer-Encoding") || // it would overrule the length
        (request.method == "POST" && !request.has_header("Content-Length")))
        return 411;
    uint64_t most = isGhost ? LargestGhost + LargestHeaders : LargestPhoto;
    const std::string length = request.get_header_value("Content-Length");
    return std::strtoull(length.c_str(), nullptr, 10) > most ? 413 : 0;
}

// With all that is wrong with the service.
bool WebServer::Listener::Reply(WebService service, const Request& request, Response& response,
                                const Work& work) const {
    WebFault fault = owner.FaultOf(service);
    if (fault.isSilent) Background::Delay(300000, request.remote_port); // longer than anybody waits
    if (fault.delay) Background::Delay(fault.delay, request.remote_port);
    Answer answer{500};
    Log::Guarded("a web service", [&] { answer = work(request); });
    if (fault.status) answer.status = fault.status;
    if (fault.isBroken) answer.body.resize(answer.body.size() / 2);
    response.status = answer.status;
    response.set_content(answer.body, answer.type);
    return answer.status == 200 && !fault.isBroken;
}

void WebServer::Listener::RouteFiles() {
    std::string root = "/" + owner.pathKey;
    Get(root + "/files/(.+)", Replying(WebService::Files, [](const Request& request) {
            return FileAnswer(ReadPublished(request.matches[1]), TypeOf(request.path));
        }));
    Get(root + "/pictures/([^/]+)/picture", Replying(WebService::Pictures, [this](const Request& request) {
            return owner.GetPicture(request.matches[1], request.get_param_value("redirect") == "0");
        }));
}

void WebServer::Listener::RouteGhosts() {
    std::string root = "/" + owner.pathKey + "/ghosts";
    Get(root + "/([0-9A-Za-z_-]+)", Replying(WebService::Ghosts, [this](const Request& request) {
            return FileAnswer(owner.ReadGhost(request.matches[1]), "application/octet-stream");
        }));
    Post(root + "/upload/([0-9a-f-]+)", Replying(WebService::Ghosts, [this](const Request& request) {
             auto& files = FormFiles(request);
             auto part = files.find("file");
             if (files.size() != 1 || part == files.end() || part->second.content_type != "data")
                 return Answer{415};
             return owner.TakeGhost(request.matches[1], part->second.filename, part->second.content);
         }));
}

void WebServer::Listener::RoutePhotos() {
    // Its form is too large for the library's own reading of forms.
    Post("/recognition", [this](const Request& request, Response& response, const ContentReader& read) {
        std::string body;
        read([&](const char* data, size_t size) { return body.append(data, size).size() <= LargestPhoto; });
        bool isTold = Reply(WebService::Recognition, request, response, [&](const Request&) {
            if (request.get_header_value("Content-Type") != "application/x-www-form-urlencoded")
                return Answer{415};
            Answer answer = owner.TakePhoto(body);
            if (answer.status == 200)
                Background::Delay(1000 + StableHash(body) % 500, request.remote_port); // the search
            return answer;
        });
        if (isTold) owner.recognition.NoteAnswer();
    });
    Post("/imagestore", Replying(WebService::ImageStore, [](const Request& request) {
             if (!request.get_header_value("Content-Type").starts_with("application/json"))
                 return Answer{415};
             std::string id = request.get_param_value("requestid");
             std::optional<Json> photo = Json::Parse(request.body);
             if (!Guid::Parse(id) || !photo || !photo->Has("PhotoBase64")) return Answer{400};
             return Answer{200, Json{{"IsSuccess", true}, {"ApiVersion", "1"}, {"RequestId", id}}.ToText()};
         }));
}

void WebServer::Listen() {
    listener = std::make_unique<Listener>(*this);
    if (port == 0)
        port = listener->bind_to_any_port("127.0.0.1");
    else if (!listener->bind_to_port("127.0.0.1", port))
        Log::Failure("The web services' port was taken meanwhile");
    listener->Start();
}

void WebServer::SetFault(WebService service, const WebFault& fault) {
    std::lock_guard guard(lock);
    faults[service] = fault;
}

WebFault WebServer::FaultOf(WebService service) const {
    std::lock_guard guard(lock);
    auto fault = faults.find(service);
    return fault == faults.end() ? WebFault() : fault->second;
}

void WebServer::SetOffline(bool offline) {
    listener = nullptr;
    if (!offline) Listen();
}

WebServer::Answer WebServer::FileAnswer(std::optional<std::string> bytes, const std::string& type) {
    return bytes ? Answer{200, std::move(*bytes), type} : Answer{404};
}

WebServer::Answer WebServer::GetPicture(const std::string& userId, bool asJson) const {
    if (asJson) {
        Json data{{"url", Address(WebService::Pictures) + "/" + userId + "/picture"}, {"width", 200}};
        return {200, Json{{"data", std::move(data)}}.ToText()};
    }
    // Whoever it is, the picture shows a helmet.
    return FileAnswer(ReadPublished("pictures/driver.png"), "image/png");
}

WebServer::Answer WebServer::TakePhoto(const std::string& body) const {
    static constexpr std::string_view Field = "upload=";
    std::optional<std::string> picture;
    if (body.starts_with(Field)) picture = Crypto::FromBase64(Unescape(body.substr(Field.size())));
    if (!picture || !picture->starts_with("\xFF\xD8\xFF")) return {400}; // not a JPEG
    std::optional<Json> answer =
        recognition.Recognise(*picture, now() / 86400000, FaultOf(WebService::Recognition).vehicles);
    return answer ? Answer{200, answer->ToText()} : Answer{400};
}

std::string WebServer::MakeGhostAddress(const std::string& playerId, const std::string& raceId) {
    std::string token = Guid::Random().ToText();
    std::lock_guard guard(lock);
    std::erase_if(uploads, [&](auto& upload) {
        return upload.second.playerId == playerId && upload.second.raceId == raceId;
    });
    uploads[token] = {playerId, raceId};
    return Address(WebService::Ghosts) + "/upload/" + token;
}

WebServer::Answer WebServer::TakeGhost(const std::string& token, const std::string& fileName,
                                       const std::string& bytes) {
    Run run;
    {
        std::lock_guard guard(lock);
        auto upload = uploads.find(token);
        if (upload == uploads.end()) return {403};
        run = upload->second;
        if (fileName != "NORMAL_" + run.raceId + ".dat" || !GhostFile::Read(bytes)) return {400};
        uploads.erase(upload);
    }
    std::string id = Guid::Random().ToText(); // the sent name never becomes a file's
    if (!Files::Write(id + ".dat", bytes, ghosts)) return {500};
    MainQueue::Post([weak = std::weak_ptr(onGhost), run, id] {
        if (auto listener = weak.lock()) (*listener)(run.playerId, run.raceId, id);
    });
    return {};
}

// The uploads of made-up players are the built-in recordings, by their names.
std::optional<std::string> WebServer::ReadGhost(const std::string& uploadId) const {
    if (Guid::Parse(uploadId)) return Files::ReadBytes(uploadId + ".dat", ghosts);
    if (!std::ranges::all_of(uploadId, [](unsigned char c) { return std::isalnum(c) || c == '_'; }))
        return {};
    return Files::ReadBytes("genericGhosts/" + uploadId + ".json", Folders::BuiltIn());
}

std::string WebServer::FindGhost(const std::string& uploadId) const {
    return ReadGhost(uploadId) ? Address(WebService::Ghosts) + "/" + uploadId : "";
}

void WebServer::DropGhost(const std::string& uploadId) { Files::Delete(uploadId + ".dat", ghosts); }
