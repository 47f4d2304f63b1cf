#include "engine/platform/link_mailbox.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <climits>
#include <csignal>
#include <cstring>
#include <utility>

#include "engine/base/descriptor_watch.h"
#include "engine/base/log.h"
#include "engine/platform/events.h"
#include "engine/platform/window_events.h"

static std::string pipeIn(const std::string& folder) { return folder + "/links"; }

// Opens the pipe for writing, too. Otherwise, it would report end of file once a sender has closed it.
void LinkMailbox::open(const std::string& folder) {
    close();
    _path = pipeIn(folder);
    unlink(_path.c_str());  // a program that was killed leaves its pipe behind
    if (mkfifo(_path.c_str(), 0600) == 0) _pipe = ::open(_path.c_str(), O_RDWR | O_NONBLOCK | O_CLOEXEC);
    if (_pipe < 0) logInfo("Links that are opened from now on get lost: {}: {}", _path, std::strerror(errno));
}

void LinkMailbox::close() {
    if (_pipe < 0) return;
    unlink(_path.c_str());
    ::close(std::exchange(_pipe, -1));
}

std::unique_ptr<DescriptorWatch> LinkMailbox::watch() const {
    return std::make_unique<DescriptorWatch>(_pipe, POLLIN, [this](const DescriptorWatch& watch) {
        constexpr int betweenLooks = 200;  // milliseconds
        for (int unread = 0; ioctl(_pipe, FIONREAD, &unread) == 0 && unread <= _unread;)
            if (watch.endsWithin(betweenLooks)) return;
        WindowEvents::raiseWindow();
    });
}

// Reads all pending links at once, unless there is no listener yet. Each link was written atomically, so the last one
// is complete, too.
void LinkMailbox::read() {
    if (_pipe < 0) return;
    if (channel<LinkOpened>->empty()) {
        int unread = 0;
        if (ioctl(_pipe, FIONREAD, &unread) == 0 && unread > std::exchange(_unread, unread))
            WindowEvents::raiseWindow();
        return;
    }
    const int known = std::exchange(_unread, 0);  // size of the links for which the window was already raised
    std::string links;
    char bytes[PIPE_BUF];
    for (ssize_t size; (size = ::read(_pipe, bytes, sizeof bytes)) > 0;) links.append(bytes, size_t(size));
    if (int(links.size()) > known) WindowEvents::raiseWindow();
    for (size_t start = 0, end; (end = links.find('\n', start)) != links.npos; start = end + 1)
        if (end > start) publish(LinkOpened{links.substr(start, end - start)});
}

// Waits up to 5 seconds for the other instance to read the link. Returns false if that instance closes its mailbox
// instead, which poll() reports.
static bool isTaken(int pipe) {
    constexpr int looks = 500, betweenLooks = 10;  // the number of checks, and the milliseconds between them
    for (int i = 0; i < looks; ++i) {
        pollfd mailbox{.fd = pipe, .events = 0, .revents = 0};
        const bool isClosed = poll(&mailbox, 1, betweenLooks) > 0;
        int unread = 0;
        if (ioctl(pipe, FIONREAD, &unread) == 0 && unread == 0) return true;
        if (isClosed) return false;
    }
    return true;  // the other instance may still be starting or be frozen, and will read the link later
}

bool LinkMailbox::put(const std::string& folder, std::string_view link) {
    const std::string line = std::string(link) + "\n";
    if (line.size() > PIPE_BUF || link.find('\n') != link.npos) return false;
    const int pipe = ::open(pipeIn(folder).c_str(), O_WRONLY | O_NONBLOCK | O_CLOEXEC);  // fails if there is no reader
    if (pipe < 0) return false;
    // Writing to a pipe that was just closed would kill the program.
    const auto previousHandler = std::signal(SIGPIPE, SIG_IGN);
    const bool isWritten = write(pipe, line.data(), line.size()) == ssize_t(line.size());
    std::signal(SIGPIPE, previousHandler);
    const bool isPut = isWritten && isTaken(pipe);
    ::close(pipe);
    return isPut;
}
