#pragma once
#include <algorithm>

#include "engine/storage/http.h"

// Answers HTTP requests without a network:
//
//     FakeHttp fake;
//     HttpClient http(fake);
//     fake.answer(url, {.status = 200});
class FakeHttp final : public HttpTransport {
public:
    std::vector<HttpRequest> requests;  // all requests so far

    // Sets the response to the first pending request for this URL or, if there is none, to the next one. Requests
    // without a response stay pending.
    void answer(std::string url, HttpResponse response) { _answers.push_back({std::move(url), std::move(response)}); }

    void start(int id, HttpRequest request) override {
        _open.push_back({id, request.url});
        requests.push_back(std::move(request));
    }
    void cancel(int id) override {
        std::erase_if(_open, [&](const Open& open) { return open.id == id; });
    }
    bool next(int& id, HttpResponse& response) override {
        for (auto open = _open.begin(); open != _open.end(); ++open) {
            const auto answer =
                std::find_if(_answers.begin(), _answers.end(), [&](auto& a) { return a.url == open->url; });
            if (answer == _answers.end()) continue;
            id = open->id;
            response = std::move(answer->response);
            _open.erase(open);
            _answers.erase(answer);
            return true;
        }
        return false;
    }

private:
    struct Open {
        int id;
        std::string url;
    };
    struct Answer {
        std::string url;
        HttpResponse response;
    };
    std::vector<Open> _open;
    std::vector<Answer> _answers;
};
