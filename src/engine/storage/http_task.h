#pragma once
#include "engine/base/task.h"
#include "engine/storage/http.h"

// Sends a request and waits for its answer: HttpResponse answer = co_await fetch(*_http, {.url = address});
// If the coroutine ends earlier, the request is cancelled.
struct Fetch final : WaitCondition {
    Fetch(HttpClient& http, HttpRequest request) : call(http, std::move(request)) {}
    HttpCall call;
    bool over() override { return call.done(); }
    HttpResponse result() { return std::move(call.response); }
};

inline Fetch fetch(HttpClient& http, HttpRequest request) { return Fetch(http, std::move(request)); }
