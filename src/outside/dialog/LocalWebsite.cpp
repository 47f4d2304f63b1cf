#include "outside/dialog/LocalWebsite.h"

#include "engine/base/log.h"
#include "engine/canvas/texts.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "outside/dialog/MockPlatformDialog.h"

LocalWebsite::LocalWebsite() {
    on([this](const WebPageOpened& page) {
        if (page.Address.starts_with(Site)) run(Show(page.Address));
    });
}

Task<> LocalWebsite::Show(std::string address) {
    const std::string page = address.substr(0, address.find('?'));
    const std::string name = page.substr(Site.size());
    if (const auto server = _servers.find(name); server != _servers.end()) co_return server->second(address);
    const bool isSupport = name == "support";
    if (isSupport) FileTicket(address);
    const Texts& texts = Texts::current();
    DialogContent content{.Title = page.substr(page.find("//") + 2),
                          .Text = texts(isSupport          ? "Sheet_Ticket"
                                        : name == "survey" ? "Sheet_Survey"
                                                           : "Sheet_Page"),
                          .Buttons = {texts("Sheet_Back")}};
    co_await _dialog->Ask(std::move(content));
}

void LocalWebsite::FileTicket(const std::string& address) {
    const std::string path = _options->data + TicketFile;
    const Result<std::string> earlier = readFile(path);
    if (const Result<> written = writeFile(path, (earlier ? *earlier : "") + address + "\n"); !written)
        logError("{}", written.error);
}
