#pragma once
#include <memory>
#include <string>
#include <string_view>

class DescriptorWatch;

// Receives links from other instances of the program. Opening a link starts a new instance. If one is already running,
// the new instance puts the link into the mailbox and quits. The running one comes to the front, and publishes the link
// as LinkOpened once there is a listener. An instance that is shutting down closes its mailbox, so that the new one
// opens the link itself.
class LinkMailbox {
public:
    // `folder` is the data folder, which only one instance can have open.
    explicit LinkMailbox(const std::string& folder) { open(folder); }
    ~LinkMailbox() { close(); }
    LinkMailbox(const LinkMailbox&) = delete;

    void open(const std::string& folder);
    void read();  // publishes the links that have arrived; cheap if there are none
    void close();
    // While the returned watch exists, a new link restores the minimised window.
    std::unique_ptr<DescriptorWatch> watch() const;

    // Passes a link to the instance that uses this folder, and waits up to 5 seconds for it to be read. Returns false
    // if no instance accepts the link, or if it is too long or contains a line break. An empty link only brings the
    // window to the front.
    static bool put(const std::string& folder, std::string_view link);

private:
    std::string _path;
    int _pipe = -1;
    int _unread = 0;  // bytes that stay in the pipe until there is a listener for LinkOpened
};
