#pragma once
#include <memory>
#include <string>
#include <vector>

enum class HttpMethod { Get, Head, Post, Put };

struct HttpRequest {
    std::string url;
    HttpMethod method = HttpMethod::Get;
    std::vector<std::string> headers;  // such as "Content-Type: application/json"
    std::string body;
    double timeLimit = 0;         // seconds from start to end; 0 is no limit
    size_t sizeLimit = 64 << 20;  // the largest answer, in bytes
};

struct HttpResponse {
    // The beginning of the error when no secure connection could be made.
    static constexpr const char* noSecureConnection = "Unable to complete SSL connection";

    int status = 0;  // 0 when no answer came
    std::string body;
    std::string error;  // a sentence that says what went wrong; empty after a success
    bool timedOut = false;
    bool ok() const { return error.empty(); }  // true for an answer with a status from 200 to 299
};

// Sends requests to their servers. Its functions are called on the main thread, and return at once.
class HttpTransport {
public:
    virtual ~HttpTransport() = default;
    virtual void start(int id, HttpRequest request) = 0;
    virtual void cancel(int id) = 0;  // an answer may still come afterwards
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

    // Returns the address to which a request is really sent, for example on a second server.
    std::string (*rewriteAddress)(const std::string& url) = nullptr;

private:
    friend class HttpCall;
    std::unique_ptr<HttpTransport> _network;
    HttpTransport& _transport;
    std::vector<HttpCall*> _calls;  // the calls without an answer
    int _lastId = 0;
};

// A request on its way. Destroying it cancels the request.
class HttpCall {
public:
    HttpCall(HttpClient& client, HttpRequest request);
    ~HttpCall();
    HttpCall(const HttpCall&) = delete;

    bool done() const { return !_client; }
    HttpResponse response;  // valid once the call is done

private:
    friend class HttpClient;
    HttpClient* _client;  // null once the call is done
    int _id;
};
