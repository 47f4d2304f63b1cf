#pragma once
#include <map>

#include "engine/base/scope.h"
#include "engine/base/task.h"

class MockPlatformDialog;
struct ProgramOptions;

struct WebPageOpened {  // published by OpenURL
    std::string Address;
};

// Stands in for the game's website. Its pages open in a MockPlatformDialog. The support page also saves the ticket to a
// file in the data folder.
class LocalWebsite : public LivingObject {
public:
    static constexpr std::string_view Site = "https://tollmark.example/";
    static constexpr const char* TicketFile = "/support-tickets.txt";  // one ticket URL per line

    LocalWebsite();

    // Registers a handler for a page such as "shop/pay". `show` is called with the full URL.
    void Serve(const std::string& page, Callback<const std::string&> show) { _servers[page] = show; }

private:
    Task<> Show(std::string address);
    void FileTicket(const std::string& address);

    Inject<MockPlatformDialog> _dialog;
    Inject<ProgramOptions> _options;
    std::map<std::string, Callback<const std::string&>> _servers;
};
