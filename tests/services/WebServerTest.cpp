#include "services/web/WebServer.h"
#include "engine/files/BinaryWriter.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Json.h"
#include "engine/files/secrets/Crypto.h"
#include "engine/net/Http.h"
#include "services/backend/Content.h"
#include "tests/EngineTest.h"
#include <httplib.h>
#include <netinet/in.h>
#include <sys/socket.h>

namespace {

class WebServerTest : public EngineTest {
protected:
    // The answer's status; -1 when none comes.
    int Status(const std::string& method, const std::string& address, const httplib::Headers& headers = {},
               const std::string& body = "") {
        size_t path = address.find('/', 8);
        httplib::Client client(address.substr(0, path));
        client.set_url_encode(false);
        httplib::Request request;
        request.method = method;
        request.path = address.substr(path);
        request.headers = headers;
        request.body = body;
        auto answer = client.send(request);
        return answer ? answer->status : -1;
    }
    std::string Outcome(const Task<std::string>& task) {
        while (!task.IsDone()) Frames(1);
        return task.HasValue() ? task.Value() : task.Problem();
    }
    Json Recognise(const std::string& jpeg) {
        std::string address = web.Address(WebService::Recognition) + "?apikey=" + web.ApiKey() +
                              "&lookupbrandmodel=1&playerid=x&country=";
        std::string body = "upload=" + Http::Encode(Crypto::ToBase64(jpeg));
        return Json::Parse(Outcome(Http::Post(address, body, "application/x-www-form-urlencoded", 10)))
            .value_or(Json());
    }
    static std::string Ghost(int samples, float end) {
        BinaryWriter writer;
        auto list = [&](int numbers, int count) {
            writer.Put(int32_t(count));
            for (int i = 0; i < numbers * count; ++i) writer.Put(0.5f);
        };
        for (int numbers : {3, 2, 1, 1}) list(numbers, samples);
        writer.Put(0.3f);
        writer.Put(end);
        writer.PutText("player");
        writer.PutText("car");
        for (int numbers : {1, 1, 3, 2}) list(numbers, 0);
        return writer.Bytes();
    }

    const Content content{Folders::BuiltIn()};
    int64_t day = 20000;
    std::string arrived;
    WebServer web{
        content, Folders::Home() / "web-test", [this] { return day * 86400000; },
        [this](auto& player, auto& race, auto& upload) { arrived = player + " " + race + " " + upload; }};
};

TEST_F(WebServerTest, RefusesWhatDoesNotBelongHere) {
    const std::string files = web.Address(WebService::Files), ghosts = web.Address(WebService::Ghosts);
    const std::string server = files.substr(0, files.find('/', 8));
    const std::string scan = web.Address(WebService::Recognition),
                      store = web.Address(WebService::ImageStore);
    const std::string key = "?apikey=" + web.ApiKey();
    const httplib::Headers form{{"Content-Type", "application/x-www-form-urlencoded"}},
        text{{"Content-Type", "text/plain"}};
    struct {
        const char* what;
        int status, expected;
    } const cases[] = {
        {"a published file", Status("GET", files + "/localization/en_localization.json"), 200},
        {"a missing file", Status("GET", files + "/localization/xx.json"), 404},
        {"a way out", Status("GET", files + "/../configuration.json"), 404},
        {"a hidden way out", Status("GET", files + "/localization/%2e%2e/configuration.json"), 404},
        {"an absolute name", Status("GET", files + "//etc/passwd"), 404},
        {"no key", Status("GET", server + "/files/localization/en_localization.json"), 403},
        {"no key for a scan", Status("POST", scan, form, "upload=AAAA"), 403},
        {"a wrong key", Status("POST", scan + "?apikey=guess", form, "upload=AAAA"), 403},
        {"a scan of another type", Status("POST", scan + key, text, "upload=AAAA"), 415},
        {"no picture", Status("POST", scan + key, form, "upload=AAAA"), 400},
        {"no form", Status("POST", scan + key, form, "%%%"), 400},
        {"a picture record that is broken",
         Status("POST", store + key + "&requestid=1", {{"Content-Type", "application/json"}}, "{"), 400},
        {"an unknown upload", Status("POST", ghosts + "/upload/0", text, "x"), 415},
        {"a body of any length", Status("POST", scan + key, {{"Transfer-Encoding", "chunked"}}), 411},
        {"another method", Status("DELETE", files + "/localization/en_localization.json"), 404},
    };
    for (auto& [what, status, expected] : cases) EXPECT_EQ(status, expected) << what;
    // The server may hang up before all of it was sent.
    int tooLarge = Status("POST", scan + key, form, "upload=" + std::string(7 << 20, 'A'));
    EXPECT_TRUE(tooLarge == 413 || tooLarge == -1) << tooLarge;
}

TEST_F(WebServerTest, APictureShowsTheSameCarForOneDay) {
    const std::string car =
        Files::ReadBytes("services/platform/painted_cars.jpg", Folders::BuiltIn().parent_path() / "tests")
            .value();
    Json first = Recognise(car)["matches"];
    ASSERT_EQ(first.Size(), 1u);
    EXPECT_EQ(Recognise(car)["matches"], first);
    EXPECT_NE(Recognise(Picture::Decode(car)->EncodeJpeg())["matches"], first);
    ++day;
    EXPECT_NE(Recognise(car)["matches"].Items().at(0)["plate"], first.Items().at(0)["plate"]);
    WebFault fault;
    fault.vehicles = 3;
    web.SetFault(WebService::Recognition, fault);
    EXPECT_EQ(Recognise(car)["matches"].Size(), 3u);
}

TEST_F(WebServerTest, TakesOneSoundRecordingForEachRun) {
    std::string address = web.MakeGhostAddress("robin", "race_1");
    auto upload = [&](const std::string& name, const std::string& bytes) {
        return Outcome(Http::PostForm(address, {"file", name, "data", bytes}));
    };
    const std::string ghost = Ghost(20, 25.5f);
    EXPECT_EQ(upload("NORMAL_race_2.dat", ghost), "BadRequest");
    EXPECT_EQ(upload("../NORMAL_race_1.dat", ghost), "BadRequest");
    EXPECT_EQ(upload("NORMAL_race_1.dat", ghost.substr(1)), "BadRequest");
    EXPECT_NE(upload("NORMAL_race_1.dat", Ghost(60000, 25.5f)), "") << "too large";
    EXPECT_EQ(arrived, "");
    EXPECT_EQ(upload("NORMAL_race_1.dat", ghost), "");
    Frames(2);
    EXPECT_TRUE(arrived.starts_with("robin race_1 ")) << arrived;
    EXPECT_EQ(upload("NORMAL_race_1.dat", ghost), "Forbidden");
    std::string id = arrived.substr(13);
    EXPECT_EQ(Outcome(Http::GetBytes(web.FindGhost(id))), ghost);
    web.DropGhost(id);
    EXPECT_EQ(web.FindGhost(id), "");
}

TEST_F(WebServerTest, UnfinishedRequestsHoldNobodyUpForLong) {
    const std::string file = web.Address(WebService::Files) + "/policies/tos.txt";
    const std::string server = file.substr(7, file.find('/', 7) - 7);
    sockaddr_in address{.sin_family = AF_INET,
                        .sin_port = htons(uint16_t(std::stoi(server.substr(server.find(':') + 1)))),
                        .sin_addr = {htonl(INADDR_LOOPBACK)}};
    std::vector<int> silent;
    for (int i = 0; i < 40; ++i) {
        silent.push_back(socket(AF_INET, SOCK_STREAM, 0));
        ASSERT_EQ(connect(silent.back(), reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        if (i % 2) EXPECT_EQ(write(silent.back(), "GET /", 5), 5);
    }
    auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(Status("GET", file), 200);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(4));

    // A busy computer makes the game itself silent for a while.
    const int slow = silent.emplace_back(socket(AF_INET, SOCK_STREAM, 0));
    ASSERT_EQ(connect(slow, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    EXPECT_EQ(write(slow, "GET /", 5), 5);
    std::this_thread::sleep_for(std::chrono::milliseconds(1500));
    EXPECT_EQ(write(slow, " HTTP/1.1\r\n\r\n", 13), 13);
    char answer[12] = "";
    EXPECT_EQ(recv(slow, answer, sizeof answer, MSG_WAITALL), ssize_t(sizeof answer));
    EXPECT_EQ(std::string(answer, sizeof answer), "HTTP/1.1 403");
    for (int connection : silent) close(connection);
}

TEST_F(WebServerTest, FailsAsItIsTold) {
    const std::string file = Http::Join(web.Address(WebService::Files), "policies/tos.txt");
    auto outcome = [&](const WebFault& fault) {
        web.SetFault(WebService::Files, fault);
        double start = Clock::RealSeconds();
        std::string outcome = Outcome(Http::GetText(file, 10)).substr(0, 9);
        return outcome + " " + std::to_string(int(Clock::RealSeconds() - start + 0.1));
    };
    std::string whole = outcome({});
    EXPECT_EQ(outcome({.status = 503}), "ServiceUn 0");
    EXPECT_EQ(outcome({.delay = 3000}), whole.substr(0, whole.size() - 1) + "3");
    EXPECT_EQ(outcome({.isSilent = true}), "cancelled 10");
    web.SetOffline(true);
    EXPECT_EQ(outcome({}), "NoConnect 0");
    web.SetOffline(false);
    EXPECT_EQ(outcome({}), whole);
}

}
