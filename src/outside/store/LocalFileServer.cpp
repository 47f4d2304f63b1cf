#include "outside/store/LocalFileServer.h"

#include "outside/LocalBackend.h"

LocalFileServer::LocalFileServer(LocalBackend& backend) : _backend(backend) {
    on(Game::current().phase(Phase::Input), [this] { _client.poll(); });
}

Task<> LocalFileServer::Serve(int id, HttpRequest request) {
    HttpResponse response;
    const bool isUpload = request.method == HttpMethod::Put;
    try {
        Task<Answer<std::string>> transfer =
            isUpload ? _backend.PutFile(request.url, std::move(request.body)) : _backend.GetFile(request.url);
        if (request.timeLimit > 0) {
            Seconds limit(request.timeLimit);
            co_await until([&] { return !transfer.running() || limit.over(); });
            response.timedOut = transfer.running();
            if (response.timedOut) throw ConnectionError("There was no answer in {} s", request.timeLimit);
        }
        Answer<std::string> answer = co_await transfer;
        response.status = answer.Error ? answer.Error->HttpCode() : isUpload ? 201 : 200;
        response.body = std::move(answer.Result);
    } catch (const ConnectionError& error) {
        response.error = error.what();
    }
    _answers.emplace_back(id, std::move(response));
}

bool LocalFileServer::next(int& id, HttpResponse& response) {
    if (_answers.empty()) return false;
    std::tie(id, response) = std::move(_answers.front());
    _answers.pop_front();
    return true;
}
