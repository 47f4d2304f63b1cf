#pragma once
#include <map>

#include "engine/base/scope.h"
#include "engine/base/task.h"

class MockPlatformDialog;
struct ProgramOptions;

struct WebPageOpened {  // published by OpenURL
    std::string Address;
};

// Stands in for the game's own site. Each of its addresses opens as a short page in a MockPlatformDialog, and the
// support page writes its ticket into a file of the data folder.
class LocalWebsite : public LivingObject {
public:
    static constexpr std::string_view Site = "https://tollmark.example/";
    static constexpr const char* TicketFile = "/support-tickets.txt";  // has the address of a ticket in each line

    LocalWebsite();

    // Lets another stand-in show a page, like "shop/pay". `show` is given the whole address.
    void Serve(const std::string& page, Callback<const std::string&> show) { _servers[page] = show; }

private:
    Task<> Show(std::string address);
    void FileTicket(const std::string& address);

    Inject<MockPlatformDialog> _dialog;
    Inject<ProgramOptions> _options;
    std::map<std::string, Callback<const std::string&>> _servers;
};
