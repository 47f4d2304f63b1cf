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
    double timeLimit = 0;         // seconds for the whole request; 0 means no limit
    size_t sizeLimit = 64 << 20;  // maximum size of the response, in bytes
};

struct HttpResponse {
    // `error` starts with this text if no secure connection could be established.
    static constexpr const char* noSecureConnection = "Unable to complete SSL connection";

    int status = 0;  // 0 if no complete response arrived
    std::string body;
    std::string error;  // a sentence that says what went wrong; empty after a success
    bool timedOut = false;
    bool ok() const { return error.empty(); }  // true for a response with a status from 200 to 299
};

// Sends requests to their servers. Its functions are called on the main thread, and must not block.
class HttpTransport {
public:
    virtual ~HttpTransport() = default;
    virtual void start(int id, HttpRequest request) = 0;
    virtual void cancel(int id) = 0;  // a response may still arrive afterwards
    virtual bool next(int& id, HttpResponse& response) = 0;
};

class HttpCall;

// Sends HTTP requests: by default over the network, on a background thread that starts with the first request.
// Responses arrive in poll(), which the main thread calls at the start of a frame.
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

    // An optional hook that returns the URL to which a request is actually sent, for example on another server.
    std::string (*rewriteAddress)(const std::string& url) = nullptr;

private:
    friend class HttpCall;
    std::unique_ptr<HttpTransport> _network;
    HttpTransport& _transport;
    std::vector<HttpCall*> _calls;  // the calls in flight
    int _lastId = 0;
};

// A request and its response. Destroying the call cancels the request if it is still in flight.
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
