#pragma once
#include "outside/LocalTransport.h"

class LocalBackend;

// Answers the requests to the addresses of the local backend's files. Its operations are called "PutFile" and "GetFile"
// when one of them is to fail.
class LocalFileServer final : public LocalTransport {
public:
    explicit LocalFileServer(LocalBackend& backend) : _backend(backend) {}

private:
    Task<HttpResponse> Serve(HttpRequest request) override;

    LocalBackend& _backend;
};
