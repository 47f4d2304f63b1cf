#pragma once
#include "engine/base/task.h"
#include "engine/storage/http.h"

// Sends an HTTP request in a coroutine, and waits for the response. If the coroutine is destroyed first, the request is
// cancelled.
//
//     HttpResponse response = co_await fetch(*_http, {.url = address});
struct Fetch final : WaitCondition {
    Fetch(HttpClient& http, HttpRequest request) : call(http, std::move(request)) {}
    HttpCall call;
    bool over() override { return call.done(); }
    HttpResponse result() { return std::move(call.response); }
};

inline Fetch fetch(HttpClient& http, HttpRequest request) { return Fetch(http, std::move(request)); }
