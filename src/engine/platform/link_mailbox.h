#pragma once
#include <memory>
#include <string>
#include <string_view>

class DescriptorWatch;

// Receives links from other instances of the program. Opening a link starts the program once more. If it runs already,
// the second program puts the link into this mailbox and ends. The first one comes to the front, and publishes the link
// as LinkOpened as soon as somebody listens. A program that is about to end closes its mailbox, so that the second one
// opens the link itself.
class LinkMailbox {
public:
    // `folder` is the data folder, which only one program has open.
    explicit LinkMailbox(const std::string& folder) { open(folder); }
    ~LinkMailbox() { close(); }
    LinkMailbox(const LinkMailbox&) = delete;

    void open(const std::string& folder);
    void read();  // publishes the links that have come; takes next to no time if there are none
    void close();
    // While the watch is kept, a new link brings the minimised window back. Those that waited before do not.
    std::unique_ptr<DescriptorWatch> watch() const;

    // Hands a link to the program that runs with this folder, and waits at most some seconds until that program has
    // taken it. Returns false when no program there takes it. An empty link only brings the window to the front.
    static bool put(const std::string& folder, std::string_view link);

private:
    std::string _path;
    int _pipe = -1;
    int _unread = 0;  // bytes that stay in the pipe until somebody listens to LinkOpened
};
