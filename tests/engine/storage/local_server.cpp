#include "engine/storage/local_server.h"

#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <string_view>

LocalServer::LocalServer() {
    setenv("no_proxy", "127.0.0.1", 1);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    _listening = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (bind(_listening, reinterpret_cast<sockaddr*>(&place), size) < 0 || listen(_listening, 16) < 0) std::abort();
    getsockname(_listening, reinterpret_cast<sockaddr*>(&place), &size);
    _port = ntohs(place.sin_port);
    _thread = std::thread([this] {
        while (!_stopping) {
            pollfd waiting{_listening, POLLIN, 0};
            if (poll(&waiting, 1, 10) <= 0) continue;
            const int connection = accept(_listening, nullptr, nullptr);
            serve(connection);
            close(connection);
        }
    });
}

LocalServer::~LocalServer() {
    _stopping = true;
    _thread.join();
    close(_listening);
}

static bool send(int connection, std::string_view text) {
    return ::send(connection, text.data(), text.size(), MSG_NOSIGNAL) == ssize_t(text.size());
}

static bool isWhole(const std::string& request) {
    const size_t end = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
    if (end == request.npos) return false;
    const size_t body = length < end ? std::strtoul(request.c_str() + length + 16, nullptr, 10) : 0;
    return request.size() >= end + 4 + body;
}

void LocalServer::serve(int connection) {
    std::string request;
    char part[4096];
    while (!isWhole(request)) {
        const ssize_t size = recv(connection, part, sizeof part, 0);
        if (size <= 0) return;
        request.append(part, size_t(size));
        if (request.starts_with('\x16')) return;  // a TLS handshake, which this server does not support
    }
    const size_t start = request.find(' ') + 1;
    const std::string path = request.substr(start, request.find(' ', start) - start);
    const std::string close = "Connection: close\r\n";
    if (path == "/echo") {
        send(connection,
             "HTTP/1.1 200 OK\r\n" + close + "Content-Length: " + std::to_string(request.size()) + "\r\n\r\n");
        if (!request.starts_with("HEAD")) send(connection, request);
    } else if (path == "/moved") {
        send(connection, "HTTP/1.1 302 Found\r\n" + close + "Location: /echo\r\nContent-Length: 0\r\n\r\n");
    } else if (path == "/slow") {
        while (!_stopping && recv(connection, part, sizeof part, MSG_DONTWAIT) != 0) usleep(1000);
    } else if (path == "/endless") {
        send(connection, "HTTP/1.1 200 OK\r\n" + close + "\r\n");
        while (!_stopping && send(connection, std::string_view(part, sizeof part))) {
        }
    } else if (path == "/cut") {
        send(connection, "HTTP/1.1 200 OK\r\n" + close + "Content-Length: 100\r\n\r\nhalf");
    } else {
        send(connection,
             "HTTP/1.1 " + path.substr(path.rfind('/') + 1) + " x\r\n" + close + "Content-Length: 0\r\n\r\n");
    }
}
