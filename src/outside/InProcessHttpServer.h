#pragma once
#include <deque>

#include "engine/base/task.h"
#include "engine/storage/http.h"

// Base class of mock HTTP servers that run inside the game. Each serves only its own Client(), and enforces the time
// limits of its requests.
class InProcessHttpServer : public LivingObject, private HttpTransport {
public:
    InProcessHttpServer();
    ~InProcessHttpServer() override { end(); }

    HttpClient& Client() { return _client; }

protected:
    virtual Task<HttpResponse> Serve(HttpRequest request) = 0;  // throw an Error to simulate a lost connection
    static HttpResponse Refusal(int status);

private:
    void start(int id, HttpRequest request) override { run(Carry(id, std::move(request))); }
    void cancel(int) override {}
    bool next(int& id, HttpResponse& response) override;
    Task<> Carry(int id, HttpRequest request);

    std::deque<std::pair<int, HttpResponse>> _answers;
    HttpClient _client{*this};
};
