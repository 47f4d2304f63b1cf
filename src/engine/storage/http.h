#pragma once
#include <memory>
#include <string>
#include <vector>

enum class HttpMethod { Get, Head, Post, Put };

struct HttpRequest {
    std::string url;
    HttpMethod method = HttpMethod::Get;
    std::vector<std::string> headers;  // "Content-Type: application/json"
    std::string body;
    double timeLimit = 0;         // seconds from start to end; 0 is no limit
    size_t sizeLimit = 64 << 20;  // bytes of the answer
};

struct HttpResponse {
    // The error begins with this when no secure connection could be made, which trying again does not change.
    static constexpr const char* noSecureConnection = "Unable to complete SSL connection";

    int status = 0;  // 0 when no answer came
    std::string body;
    std::string error;  // why it is no success, in a sentence
    bool timedOut = false;
    bool ok() const { return error.empty(); }  // an answer with a status from 200 to 299
};

// Carries requests to their servers. All of it is called on the main thread and returns at once.
class HttpTransport {
public:
    virtual ~HttpTransport() = default;
    virtual void start(int id, HttpRequest request) = 0;
    virtual void cancel(int id) = 0;  // an answer may come all the same
    virtual bool next(int& id, HttpResponse& response) = 0;
};

class HttpCall;

// Sends requests; their answers arrive in poll(), which the main thread calls at the start of a frame. The work is
// done on a thread of its own, which begins with the first request.
//
//     HttpCall call = http.send({.url = address, .timeLimit = 3});
//     …
//     if (call.done() && call.response.ok()) use(call.response.body);
class HttpClient {
public:
    HttpClient();
    explicit HttpClient(HttpTransport& transport) : _transport(transport) {}
    ~HttpClient();
    HttpClient(const HttpClient&) = delete;

    HttpCall send(HttpRequest request);
    void poll();

    // Turns the address of each request into the one it is sent to, for example on a second server.
    std::string (*rewriteAddress)(const std::string& url) = nullptr;

private:
    friend class HttpCall;
    std::unique_ptr<HttpTransport> _network;
    HttpTransport& _transport;
    std::vector<HttpCall*> _calls;  // those without an answer
    int _lastId = 0;
};

// A request on its way. Its end cancels it.
class HttpCall {
public:
    HttpCall(HttpClient& client, HttpRequest request);
    ~HttpCall();
    HttpCall(const HttpCall&) = delete;

    bool done() const { return !_client; }
    HttpResponse response;  // once it is done

private:
    friend class HttpClient;
    HttpClient* _client;  // while there is no answer
    int _id;
};
