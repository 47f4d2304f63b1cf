#pragma once
#include <string>
#include <string_view>

// Opening a link starts the program once more. If it runs already, the second one puts the link into this box and ends,
// and the first one publishes it as LinkOpened, as soon as somebody hears that.
class LinkBox {
public:
    explicit LinkBox(const std::string& folder);  // that of the program's data, which only one has open
    ~LinkBox();
    LinkBox(const LinkBox&) = delete;

    void read();                                                        // costs next to nothing when no link has come
    static bool put(const std::string& folder, std::string_view link);  // false when no program runs there

private:
    std::string _path;
    int _pipe = -1;
};
