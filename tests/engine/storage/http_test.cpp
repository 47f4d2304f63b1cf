#include "engine/storage/http.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/base/game.h"
#include "engine/storage/fake_http.h"
#include "engine/storage/http_task.h"
#include "engine/storage/local_server.h"

// Polls until the call is done, as the next frames would.
static HttpResponse wait(HttpClient& http, HttpCall& call) {
    for (int i = 0; i < 10'000 && !call.done(); ++i) {
        http.poll();
        usleep(1000);
    }
    EXPECT_TRUE(call.done());
    return call.response;
}

static HttpResponse receive(HttpClient& http, HttpRequest request) {
    HttpCall call = http.send(std::move(request));
    return wait(http, call);
}

TEST(Http, SendsWhatItIsTold) {
    const LocalServer server;
    HttpClient http;
    const struct {
        const char* what;
        HttpRequest request;
        std::vector<const char*> sent;
    } cases[] = {
        {"get", {.url = server.address("/echo")}, {"GET /echo HTTP/1.1\r\n"}},
        {"post",
         {.url = server.address("/echo"),
          .method = HttpMethod::Post,
          .headers = {"Content-Type: application/json", "X-Key: 7"},
          .body = "{\"a\": 1}"},
         {"POST /echo", "\r\nContent-Type: application/json\r\n", "\r\nX-Key: 7\r\n", "\r\n\r\n{\"a\": 1}"}},
        {"put",
         {.url = server.address("/echo"), .method = HttpMethod::Put, .body = std::string(2'000'000, 'x')},
         {"PUT /echo", "\r\nContent-Length: 2000000\r\n"}},
        {"empty post", {.url = server.address("/echo"), .method = HttpMethod::Post}, {"\r\nContent-Length: 0\r\n"}},
        {"moved", {.url = server.address("/moved")}, {"GET /echo"}},
    };
    for (const auto& c : cases) {
        const HttpResponse response = receive(http, c.request);
        EXPECT_TRUE(response.ok()) << c.what << ": " << response.error;
        EXPECT_EQ(response.status, 200) << c.what;
        for (const char* part : c.sent) EXPECT_NE(response.body.find(part), std::string::npos) << c.what << part;
    }
    const HttpResponse head = receive(http, {.url = server.address("/echo"), .method = HttpMethod::Head});
    EXPECT_EQ(head.status, 200);
    EXPECT_EQ(head.body, "");
}

TEST(Http, SaysWhatWentWrong) {
    const LocalServer server;
    HttpClient http;
    const struct {
        HttpRequest request;
        int status;
        const char* error;  // a part of the message that is the same in all versions of curl
    } cases[] = {
        {{.url = server.address("/status/204")}, 204, ""},
        {{.url = server.address("/status/404")}, 404, "The server answered with status 404"},
        {{.url = server.address("/endless"), .sizeLimit = 100'000}, 0, "The answer has more than 100000 bytes"},
        {{.url = server.address("/cut")}, 0, "with 96 bytes"},
        {{.url = "http://127.0.0.1:1/"}, 0, "Failed to connect to 127.0.0.1"},
        {{.url = "https" + server.address("/echo").substr(4)}, 0, HttpResponse::noSecureConnection},
        {{.url = "file:///etc/hostname"}, 0, "Protocol \"file\""},
        {{.url = server.address("/echo"), .headers = {"X-Name: a\r\nX-Admin: 1"}},
         0,
         "A header has a line break in it"},
    };
    for (const auto& c : cases) {
        const HttpResponse response = receive(http, c.request);
        EXPECT_EQ(response.status, c.status) << c.request.url;
        EXPECT_NE(response.error.find(c.error), std::string::npos) << c.request.url << ": " << response.error;
        EXPECT_EQ(response.ok(), !*c.error) << c.request.url;
        EXPECT_EQ(response.body, "") << c.request.url;
        EXPECT_FALSE(response.timedOut);
    }
    const HttpResponse late = receive(http, {.url = server.address("/slow"), .timeLimit = 0.05});
    EXPECT_TRUE(late.timedOut);
    EXPECT_FALSE(late.ok());
}

TEST(Http, ACallEndsWithWhoeverMadeIt) {
    const LocalServer server;
    auto http = std::make_unique<HttpClient>();
    {
        const HttpCall dropped = http->send({.url = server.address("/slow")});
    }
    EXPECT_TRUE(receive(*http, {.url = server.address("/echo")}).ok()) << "the server is free again";
    const HttpCall open = http->send({.url = server.address("/slow")});
    http.reset();
    EXPECT_TRUE(open.done());
    EXPECT_EQ(open.response.error, "The connection was closed");
}

TEST(Http, HandsOverAnswersOnlyWhenPolled) {
    FakeHttp fake;
    HttpClient http(fake);
    http.rewriteAddress = [](const std::string& url) { return "https://second" + url; };
    const HttpCall first = http.send({.url = "/a"}), second = http.send({.url = "/b"});
    fake.answer("https://second/b", {.status = 200, .body = "B"});
    EXPECT_FALSE(second.done());
    http.poll();
    EXPECT_FALSE(first.done());
    ASSERT_TRUE(second.done());
    EXPECT_EQ(second.response.body, "B");
}

class PictureLoader : public LivingObject {
public:
    explicit PictureLoader(HttpClient& http) : _http(http) {}
    ~PictureLoader() override { end(); }
    Task<> load(std::string url) {
        const HttpResponse response = co_await fetch(_http, {.url = url});
        picture = response.body;
    }
    std::string picture;

private:
    HttpClient& _http;
};

TEST(Http, ACoroutineWaitsForItsAnswer) {
    FakeHttp fake;
    HttpClient http(fake);
    Game game;
    PictureLoader loader(http);
    Task<> task = loader.load("/gem.png");
    game.frame(0.1);
    EXPECT_TRUE(task.running());
    fake.answer("/gem.png", {.status = 200, .body = "gem"});
    http.poll();
    game.frame(0.1);
    EXPECT_EQ(loader.picture, "gem");

    task = loader.load("/box.png");
    task.cancel();
    fake.answer("/box.png", {.status = 200, .body = "box"});
    http.poll();
    game.frame(0.1);
    EXPECT_EQ(loader.picture, "gem");
}
