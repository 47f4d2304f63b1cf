#include "engine/storage/http.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/storage/http_network.h"

HttpClient::HttpClient() : _network(makeHttpNetwork()), _transport(*_network) {}

HttpClient::~HttpClient() {
    for (HttpCall* call : _calls) {
        call->response.error = "The connection was closed";
        call->_client = nullptr;
    }
}

HttpCall HttpClient::send(HttpRequest request) { return HttpCall(*this, std::move(request)); }

void HttpClient::poll() {
    int id = 0;
    HttpResponse response;
    while (_transport.next(id, response)) {
        const auto call = std::find_if(_calls.begin(), _calls.end(), [&](HttpCall* each) { return each->_id == id; });
        if (call == _calls.end()) continue;  // the call has been cancelled
        if (response.error.empty() && (response.status < 200 || response.status > 299)) {
            response.error = format("The server answered with status {}", response.status);
        }
        (*call)->response = std::move(response);
        (*call)->_client = nullptr;
        _calls.erase(call);
    }
}

HttpCall::HttpCall(HttpClient& client, HttpRequest request) : _client(&client), _id(++client._lastId) {
    if (client.rewriteAddress) request.url = client.rewriteAddress(request.url);
    client._calls.push_back(this);
    client._transport.start(_id, std::move(request));
}

HttpCall::~HttpCall() {
    if (!_client) return;
    std::erase(_client->_calls, this);
    _client->_transport.cancel(_id);
}
