#include "outside/sheet/LocalPages.h"

#include "engine/base/log.h"
#include "engine/canvas/texts.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "outside/sheet/PlainSheet.h"

LocalPages::LocalPages() {
    on([this](const PageOpened& page) {
        if (page.Address.starts_with(Site)) run(Show(page.Address));
    });
}

Task<> LocalPages::Show(std::string address) {
    const std::string page = address.substr(0, address.find('?'));
    const std::string name = page.substr(Site.size());
    if (const auto server = _servers.find(name); server != _servers.end()) co_return server->second(address);
    const bool isSupport = name == "support";
    if (isSupport) FileTicket(address);
    const Texts& texts = Texts::current();
    SheetPage sheet{.Title = page.substr(page.find("//") + 2),
                    .Text = texts(isSupport          ? "Sheet_Ticket"
                                  : name == "survey" ? "Sheet_Survey"
                                                     : "Sheet_Page"),
                    .Buttons = {texts("Sheet_Back")}};
    co_await _sheet->Ask(std::move(sheet));
}

void LocalPages::FileTicket(const std::string& address) {
    const std::string path = _options->data + TicketFile;
    const Result<std::string> earlier = readFile(path);
    if (const Result<> written = writeFile(path, (earlier ? *earlier : "") + address + "\n"); !written)
        logError("{}", written.error);
}
