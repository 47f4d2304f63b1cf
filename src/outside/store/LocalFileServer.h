#pragma once
#include <deque>

#include "engine/base/task.h"
#include "engine/storage/http.h"

class LocalBackend;

// Answers the requests to the addresses of the local backend's files, within this process. Its operations are called
// "PutFile" and "GetFile" when one of them is to fail.
class LocalFileServer final : public Living, private HttpTransport {
public:
    explicit LocalFileServer(LocalBackend& backend);
    ~LocalFileServer() override { end(); }

    HttpClient& Client() { return _client; }

private:
    void start(int id, HttpRequest request) override { run(Serve(id, std::move(request))); }
    void cancel(int) override {}
    bool next(int& id, HttpResponse& response) override;
    Task<> Serve(int id, HttpRequest request);

    LocalBackend& _backend;
    std::deque<std::pair<int, HttpResponse>> _answers;
    HttpClient _client{*this};
};
