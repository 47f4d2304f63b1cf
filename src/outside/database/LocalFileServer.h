#pragma once
#include "outside/LocalTransport.h"

class LocalBackend;

// Answers the requests to the addresses of the local backend's files. FailNext and DropNext of LocalBackend know its
// operations as "PutFile" and "GetFile".
class LocalFileServer final : public LocalTransport {
public:
    explicit LocalFileServer(LocalBackend& backend) : _backend(backend) {}

private:
    Task<HttpResponse> Serve(HttpRequest request) override;

    LocalBackend& _backend;
};
