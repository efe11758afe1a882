#include "engine/net/Http.h"
#include "engine/core/threads/Background.h"
#include "engine/core/time/Clock.h"
#include "engine/net/FormFiles.h"
#include <future>
#include <gtest/gtest.h>
#include <httplib.h>
#include <openssl/x509.h>

namespace {

class HttpTest : public testing::Test {
protected:
    HttpTest() {
        Clock::UseVirtualTime(0);
        server.set_tcp_nodelay(true);
        server.Get("/latin",
                   [](auto&, auto& answer) { answer.set_content("\xE5", "text/plain; charset=iso-8859-1"); });
        server.Get("/marked", [](auto&, auto& answer) { answer.set_content("\xEF\xBB\xBFå", "text/plain"); });
        server.Get("/moved", [](auto&, auto& answer) { answer.set_redirect("/latin"); });
        server.Get("/status/(.*)",
                   [](auto& ask, auto& answer) { answer.status = std::stoi(ask.matches[1]); });
        server.Get("/query", [](auto& ask, auto& answer) {
            answer.set_content(ask.get_param_value("q"), "text/plain");
        });
        server.Get("/late", [](auto& ask, auto& answer) {
            Background::Delay(2000, ask.remote_port);
            answer.set_content("late", "text/plain");
        });
        server.Get("/slow", [](auto&, auto& answer) {
            std::this_thread::sleep_for(std::chrono::milliseconds(30));
            answer.set_content("slow", "text/plain");
        });
        server.Get("/endless", [](auto&, auto& answer) {
            answer.set_chunked_content_provider("image/png", [](size_t, httplib::DataSink& sink) {
                static const std::string part(1 << 20, 'x');
                return sink.write(part.data(), part.size());
            });
        });
        server.Post("/text", [](auto& ask, auto& answer) {
            answer.set_content(ask.get_header_value("Content-Type") + "|" + ask.body, "text/plain");
        });
        server.Post("/form", [](auto& ask, auto& answer) {
            const auto& file = FormFiles(ask).find("file")->second;
            answer.set_content(file.filename + "|" + file.content_type + "|" + file.content, "text/plain");
        });
        port = server.bind_to_any_port("127.0.0.1");
        end = std::async(std::launch::async, [this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    ~HttpTest() override {
        MainQueue::Clear();
        server.stop();
        while (end.wait_for(std::chrono::milliseconds(1)) == std::future_status::timeout)
            Background::EndDelays(); // also of a request that only arrives now
        Background::WaitUntilIdle();
    }

    std::string Address(const std::string& path) { return "http://127.0.0.1:" + std::to_string(port) + path; }
    // What became of the request, and after how many seconds.
    static std::string Outcome(const Task<std::string>& task) {
        double start = Clock::RealSeconds();
        while (!task.IsDone()) {
            Background::WaitUntilIdle();
            Clock::BeginFrame(0.125);
            MainQueue::Run();
        }
        std::string outcome = task.HasValue() ? task.Value() : task.Problem();
        if (task.Code()) outcome += " " + std::to_string(task.Code());
        if (task.State() == TaskState::Failed) outcome = "failed: " + outcome;
        double seconds = Clock::RealSeconds() - start;
        return seconds < 0.2 ? outcome : outcome + " after " + std::to_string(int(seconds)) + " s";
    }

    httplib::Server server;
    std::future<void> end;
    int port = 0;
};

TEST_F(HttpTest, RequestsEndAsTheirAnswersSay) {
    EXPECT_EQ(Outcome(Http::GetText(Address("/latin"))), "å");
    EXPECT_EQ(Outcome(Http::GetBytes(Address("/latin"))), "\xE5");
    EXPECT_EQ(Outcome(Http::GetText(Address("/marked"))), "å");
    EXPECT_EQ(Outcome(Http::GetText(Address("/moved"))), "å");
    EXPECT_EQ(Outcome(Http::GetText(Address("/query?q=" + Http::Encode("a b&c=+å%") + "#part"))),
              "a b&c=+å%");
    EXPECT_EQ(Outcome(Http::GetText(Address("/query?q=a\r\nX: y"))), "a\r\nX: y");
    EXPECT_EQ(Outcome(Http::GetText(Address("/status/204"))), "");
    EXPECT_EQ(Outcome(Http::GetText(Address("/status/404"))), "NotFound 404");
    EXPECT_EQ(Outcome(Http::GetText(Address("/status/599"))), "599 599");
    EXPECT_EQ(Outcome(Http::GetText("http://127.0.0.1:1/")), "NoConnection");
    EXPECT_EQ(Outcome(Http::GetText("file:///etc/passwd")), "failed: the address is not one of the web");
    EXPECT_EQ(Outcome(Http::GetText("relative")), "failed: the address is not one of the web");
}

TEST_F(HttpTest, AnAnswerWithoutEndIsBrokenOff) {
    EXPECT_EQ(Outcome(Http::GetBytes(Address("/endless"))), "TooLarge");
}

TEST_F(HttpTest, PostsTextsAndFiles) {
    EXPECT_EQ(Outcome(Http::Post(Address("/text"), "{\"å\":1}", "application/json")),
              "application/json|{\"å\":1}");
    const std::string bytes("\0\r\n--\xFF", 6);
    EXPECT_EQ(Outcome(Http::PostForm(Address("/form"), {"file", "a\"\r\nb.dat", "data", bytes})),
              "a%22%0D%0Ab.dat|data|" + bytes);
}

TEST_F(HttpTest, TheLimitIsTimeOfTheGamesClock) {
    EXPECT_EQ(Outcome(Http::GetText(Address("/late"), 3)), "late after 2 s");
    EXPECT_EQ(Outcome(Http::GetText(Address("/late"), 1)), "cancelled after 1 s");
    EXPECT_EQ(Outcome(Http::GetText(Address("/slow"))), "slow"); // frames wait for it again
    auto cancelled = Http::GetText(Address("/late"));
    cancelled.Cancel();
    EXPECT_EQ(Outcome(cancelled), "cancelled");
}

TEST_F(HttpTest, UnknownCertificatesAreRefused) {
    EVP_PKEY* key = EVP_RSA_gen(2048);
    X509* certificate = X509_new();
    X509_gmtime_adj(X509_getm_notBefore(certificate), -1000);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 1000);
    X509_set_pubkey(certificate, key);
    auto* name = reinterpret_cast<const unsigned char*>("127.0.0.1");
    X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate), "CN", MBSTRING_ASC, name, -1, -1, 0);
    X509_set_issuer_name(certificate, X509_get_subject_name(certificate));
    X509_sign(certificate, key, EVP_sha256());
    {
        httplib::SSLServer secure(certificate, key);
        secure.Get("/", [](auto&, auto& answer) { answer.set_content("reached", "text/plain"); });
        int port = secure.bind_to_any_port("127.0.0.1");
        std::thread thread([&] { secure.listen_after_bind(); });
        EXPECT_EQ(Outcome(Http::GetText("https://127.0.0.1:" + std::to_string(port))), "NotTrusted");
        secure.stop();
        thread.join();
    }
    X509_free(certificate);
    EVP_PKEY_free(key);
}

TEST(Http, JoinsAddresses) {
    for (const char* base : {"http://a/b", "http://a/b/", "http://a/b//"})
        for (const char* path : {"c/d", "/c/d", "//c/d"}) EXPECT_EQ(Http::Join(base, path), "http://a/b/c/d");
    EXPECT_EQ(Http::Join("http://a", ""), "http://a/");
}

}
