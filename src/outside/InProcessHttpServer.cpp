#include "outside/InProcessHttpServer.h"

#include "engine/base/error.h"

InProcessHttpServer::InProcessHttpServer() {
    on(Game::current().phase(Phase::Input), [this] { _client.poll(); });
}

HttpResponse InProcessHttpServer::Refusal(int status) {
    return {.status = status, .error = format("The server answered with status {}", status)};
}

Task<> InProcessHttpServer::Carry(int id, HttpRequest request) {
    HttpResponse response;
    const double timeLimit = request.timeLimit;
    try {
        Task<HttpResponse> serving = Serve(std::move(request));
        if (timeLimit > 0) {
            WaitForSeconds limit(timeLimit);
            co_await until([&] { return !serving.running() || limit.over(); });
            response.timedOut = serving.running();
            if (response.timedOut) throw Error("There was no answer in {} s", timeLimit);
        }
        response = co_await serving;
    } catch (const Error& error) {
        response.error = error.what();
    }
    _answers.emplace_back(id, std::move(response));
}

bool InProcessHttpServer::next(int& id, HttpResponse& response) {
    if (_answers.empty()) return false;
    std::tie(id, response) = std::move(_answers.front());
    _answers.pop_front();
    return true;
}
