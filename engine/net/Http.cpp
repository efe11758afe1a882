#include "engine/net/Http.h"
#include "engine/core/threads/Background.h"
#include <algorithm>
#include <csignal>
#include <httplib.h>
#include <map>
#include <unicode/unistr.h>

namespace {

// Lets another thread break off a request, whatever it is waiting for.
class Connection {
public:
    ~Connection() {
        if (socket >= 0) close(socket);
    }
    void Opened(int newSocket) {
        std::lock_guard guard(lock);
        if (socket >= 0) close(socket);
        socket = dup(newSocket); // a number of our own: the client may close its socket at any time
        if (isStopped) shutdown(socket, SHUT_RDWR);
    }
    void Stop() {
        std::lock_guard guard(lock);
        isStopped = true;
        if (socket < 0) return;
        sockaddr_in own{}; // the port lies at the same place for all kinds of address
        socklen_t size = sizeof own;
        if (getsockname(socket, reinterpret_cast<sockaddr*>(&own), &size) == 0 && own.sin_port)
            Background::EndDelays(ntohs(own.sin_port));
        shutdown(socket, SHUT_RDWR);
    }

private:
    std::mutex lock;
    int socket = -1;
    bool isStopped = false;
};

std::string StatusName(int status) {
    static const std::map<int, const char*> names = {
        {300, "MultipleChoices"},
        {301, "MovedPermanently"},
        {302, "Found"},
        {303, "SeeOther"},
        {304, "NotModified"},
        {307, "TemporaryRedirect"},
        {308, "PermanentRedirect"},
        {400, "BadRequest"},
        {401, "Unauthorized"},
        {402, "PaymentRequired"},
        {403, "Forbidden"},
        {404, "NotFound"},
        {405, "MethodNotAllowed"},
        {406, "NotAcceptable"},
        {407, "ProxyAuthenticationRequired"},
        {408, "RequestTimeout"},
        {409, "Conflict"},
        {410, "Gone"},
        {411, "LengthRequired"},
        {412, "PreconditionFailed"},
        {413, "RequestEntityTooLarge"},
        {414, "RequestUriTooLong"},
        {415, "UnsupportedMediaType"},
        {416, "RequestedRangeNotSatisfiable"},
        {417, "ExpectationFailed"},
        {422, "UnprocessableEntity"},
        {426, "UpgradeRequired"},
        {429, "TooManyRequests"},
        {500, "InternalServerError"},
        {501, "NotImplemented"},
        {502, "BadGateway"},
        {503, "ServiceUnavailable"},
        {504, "GatewayTimeout"},
        {505, "HttpVersionNotSupported"},
    };
    auto place = names.find(status);
    return place == names.end() ? std::to_string(status) : place->second;
}

// In words of our own, which stay what they are with every version of the library.
std::string ReasonOf(httplib::Error error) {
    switch (error) {
    case httplib::Error::Connection:
    case httplib::Error::ConnectionTimeout:
    case httplib::Error::BindIPAddress:
        return "NoConnection";
    case httplib::Error::SSLConnection:
    case httplib::Error::SSLLoadingCerts:
    case httplib::Error::SSLServerVerification:
        return "NotTrusted";
    case httplib::Error::Canceled:
        return "TooLarge";
    default:
        return "BrokenOff";
    }
}

std::string Escape(std::string_view text, const char* alsoKept) {
    static const char digits[] = "0123456789ABCDEF";
    std::string escaped;
    for (char c : text) {
        auto byte = static_cast<unsigned char>(c);
        if (byte < 0x80 && (std::isalnum(byte) || (byte && std::strchr(alsoKept, c))))
            escaped += c;
        else
            (escaped += '%') += {digits[byte >> 4], digits[byte & 15]};
    }
    return escaped;
}

struct Address {
    std::string server, path;

    explicit Address(const std::string& text) {
        size_t end = std::min(text.find_first_of("/?#", text.find("://") + 3), text.size());
        server = text.substr(0, end);
        std::ranges::transform(server, server.begin(), [](unsigned char c) { return char(std::tolower(c)); });
        if (!server.starts_with("http://") && !server.starts_with("https://"))
            throw Error("the address is not one of the web");
        // What may not stand in a request line is escaped, line breaks above all.
        path = Escape(text.substr(end, text.find('#', end) - end), "-_.~/?&=%+:;,@!$'()*[]");
        if (!path.starts_with('/')) path = "/" + path;
    }
};

std::string InUtf8(const std::string& body, const std::string& contentType) {
    size_t start = contentType.find("charset=");
    std::string charset = start == std::string::npos ? "" : contentType.substr(start + 8);
    std::erase(charset, '"');
    charset = charset.substr(0, charset.find(';'));
    if (charset.empty() || strcasecmp(charset.c_str(), "utf-8") == 0)
        return body.starts_with("\xEF\xBB\xBF") ? body.substr(3) : body;
    std::string text;
    icu::UnicodeString(body.data(), int32_t(body.size()), charset.c_str()).toUTF8String(text);
    return text;
}

using Ask = std::function<httplib::Result(httplib::Client&, const std::string& path)>;

// Some addresses come from other players: an answer without end must not fill the memory.
constexpr size_t LargestAnswer = 64 << 20;

httplib::Result Get(httplib::Client& client, const std::string& path) {
    std::string body; // unpacked
    httplib::Result answer = client.Get(path, [&](const char* part, size_t size) {
        body.append(part, size);
        return body.size() <= LargestAnswer;
    });
    if (answer) answer->body = std::move(body);
    return answer;
}

Task<std::string> Request(const std::string& text, int limit, bool isText, Ask ask) {
    static const auto previous =
        std::signal(SIGPIPE, SIG_IGN); // a server that hangs up must not end the game
    (void)previous;
    auto connection = std::make_shared<Connection>();
    auto work = [=]() -> std::optional<std::string> {
        Address address(text);
        httplib::Client client(address.server);
        if (!client.is_valid()) throw Error("the address is not valid");
        client.set_socket_options([&](socket_t socket) { connection->Opened(socket); });
        client.set_tcp_nodelay(true);
        client.set_follow_location(true);
        client.set_url_encode(false);
        client.set_connection_timeout(limit + 5); // later than the task's own limit
        client.set_read_timeout(limit + 5);
        client.set_write_timeout(limit + 5);
        httplib::Result answer = ask(client, address.path);
        if (!answer) throw NoValue(ReasonOf(answer.error()));
        if (answer->status < 200 || answer->status > 299)
            throw NoValue(StatusName(answer->status), answer->status);
        return isText ? InUtf8(answer->body, answer->get_header_value("Content-Type"))
                      : std::move(answer->body);
    };
    auto task = Background::Run(work, [=] { connection->Stop(); });
    task.CancelAfter(int64_t(limit) * 1000);
    return task;
}

}

Task<std::string> Http::GetText(const std::string& address, int limit) {
    return Request(address, limit, true, Get);
}

Task<std::string> Http::GetBytes(const std::string& address, int limit) {
    return Request(address, limit, false, Get);
}

Task<std::string> Http::Post(const std::string& address, const std::string& body,
                             const std::string& contentType, int limit) {
    return Request(address, limit, true,
                   [=](auto& client, auto& path) { return client.Post(path, body, contentType); });
}

Task<std::string> Http::PostForm(const std::string& address, const FilePart& file, int limit) {
    // A quote or line break in a name would end its header.
    constexpr const char* kept = " !#$&'()*+,-./:;<=>?@[]^_`{|}~";
    std::string name = Escape(file.name, kept), fileName = Escape(file.fileName, kept);
    return Request(address, limit, true, [=](auto& client, auto& path) {
        return client.Post(path, {{name, file.content, fileName, file.contentType}});
    });
}

std::string Http::Encode(std::string_view text) { return Escape(text, "-_.~"); }

std::string Http::Join(std::string_view base, std::string_view path) {
    base = base.substr(0, base.find_last_not_of('/') + 1);
    path.remove_prefix(std::min(path.find_first_not_of('/'), path.size()));
    return std::string(base) + "/" + std::string(path);
}
