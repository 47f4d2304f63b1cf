#pragma once
#include <atomic>
#include <string>
#include <thread>

// A web server on this machine that lives as long as the test. It handles one request after the other:
//     /echo        the whole request as it came in
//     /status/404  an empty answer with that status
//     /moved       sends on to /echo
//     /slow        never answers
//     /endless     never stops answering
//     /cut         breaks off in the middle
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
