#pragma once
#include "outside/InProcessHttpServer.h"

class LocalBackend;

// Lets the game upload and download the local backend's files by HTTP. For LocalBackend::FailNext and DropNext, the
// operations are called "PutFile" and "GetFile".
class LocalFileServer final : public InProcessHttpServer {
public:
    explicit LocalFileServer(LocalBackend& backend) : _backend(backend) {}

private:
    Task<HttpResponse> Serve(HttpRequest request) override;

    LocalBackend& _backend;
};
