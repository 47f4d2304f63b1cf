#pragma once
#include <deque>

#include "engine/base/task.h"
#include "engine/storage/http.h"

// Answers the requests of its own client, in a later frame or when their time is up.
class InProcessHttpServer : public LivingObject, private HttpTransport {
public:
    InProcessHttpServer();
    ~InProcessHttpServer() override { end(); }

    HttpClient& Client() { return _client; }

protected:
    virtual Task<HttpResponse> Serve(HttpRequest request) = 0;  // an Error thrown here looks like a broken connection
    static HttpResponse Refusal(int status);

private:
    void start(int id, HttpRequest request) override { run(Carry(id, std::move(request))); }
    void cancel(int) override {}
    bool next(int& id, HttpResponse& response) override;
    Task<> Carry(int id, HttpRequest request);

    std::deque<std::pair<int, HttpResponse>> _answers;
    HttpClient _client{*this};
};
