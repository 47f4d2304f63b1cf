#pragma once
#include <memory>
#include <string>
#include <string_view>

class FileWatch;

// Opening a link starts the program once more. If it runs already, the second one puts the link into this box and ends,
// and the first one comes to the front and publishes it as LinkOpened, as soon as somebody hears that. One that is
// about to end closes the box, so that the second one opens the link itself.
class LinkBox {
public:
    explicit LinkBox(const std::string& folder) { open(folder); }  // of the program's data, which only one has open
    ~LinkBox() { close(); }
    LinkBox(const LinkBox&) = delete;

    void open(const std::string& folder);
    void read();  // costs next to nothing when no link has come
    void close();
    // While it is kept, a link brings the window back, unless nobody would hear of it.
    std::unique_ptr<FileWatch> watch() const;

    // Waits for some seconds until the program that runs there has taken the link; false when none runs there. An empty
    // link only brings the window to the front.
    static bool put(const std::string& folder, std::string_view link);

private:
    std::string _path;
    int _pipe = -1;
    int _unread = 0;  // bytes that lie there until somebody hears
};
