#include "outside/database/LocalFileServer.h"

#include "outside/LocalBackend.h"

Task<HttpResponse> LocalFileServer::Serve(HttpRequest request) {
    const bool isUpload = request.method == HttpMethod::Put;
    Answer<std::string> answer =
        co_await (isUpload ? _backend.PutFile(request.url, std::move(request.body)) : _backend.GetFile(request.url));
    const int status = answer.Error ? answer.Error->HttpCode() : isUpload ? 201 : 200;
    co_return HttpResponse{.status = status, .body = std::move(answer.Result)};
}
