#pragma once
#include "outside/InProcessHttpServer.h"

class LocalBackend;

// Handles HTTP uploads and downloads of the local backend's files. The operation names for LocalBackend::FailNext and
// DropNext are "PutFile" and "GetFile".
class LocalFileServer final : public InProcessHttpServer {
public:
    explicit LocalFileServer(LocalBackend& backend) : _backend(backend) {}

private:
    Task<HttpResponse> Serve(HttpRequest request) override;

    LocalBackend& _backend;
};
