#pragma once
#include <atomic>
#include <string>
#include <thread>

// A local web server for tests. It handles one request at a time:
//     /echo        returns the whole request
//     /status/404  returns an empty response with that status
//     /moved       redirects to /echo
//     /slow        never responds
//     /endless     sends a response that never ends
//     /cut         closes the connection in the middle of the response
class LocalServer {
public:
    LocalServer();
    ~LocalServer();
    LocalServer(const LocalServer&) = delete;
    std::string address(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(_port) + path; }

private:
    void serve(int connection);

    int _listening, _port;
    std::atomic<bool> _stopping = false;
    std::thread _thread;
};
