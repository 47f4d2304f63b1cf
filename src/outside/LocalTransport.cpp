#include "outside/LocalTransport.h"

#include "engine/base/error.h"

LocalTransport::LocalTransport() {
    on(Game::current().phase(Phase::Input), [this] { _client.poll(); });
}

HttpResponse LocalTransport::Refusal(int status) {
    return {.status = status, .error = format("The server answered with status {}", status)};
}

Task<> LocalTransport::Carry(int id, HttpRequest request) {
    HttpResponse response;
    const double timeLimit = request.timeLimit;
    try {
        Task<HttpResponse> serving = Serve(std::move(request));
        if (timeLimit > 0) {
            Seconds limit(timeLimit);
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

bool LocalTransport::next(int& id, HttpResponse& response) {
    if (_answers.empty()) return false;
    std::tie(id, response) = std::move(_answers.front());
    _answers.pop_front();
    return true;
}
