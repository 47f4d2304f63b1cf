#include "debug/tester.h"

#include "core/save/data/AccountData.h"
#include "core/save/data/DebugPassword.h"
#include "debug/console/ConsoleView.h"
#include "engine/base/log.h"
#include "engine/platform/options.h"
#include "support/orders.h"

Player asTester(Player player) {
    player.save = [own = player.save](AccountData& account) {
        *account.DebugPassword = DebugPassword("Toffee");
        if (own) own(account);
    };
    player.prepare = [own = player.prepare](Scope& program) {
        const std::string& data = program.get<ProgramOptions>().data;
        if (!fileExists(data + "/backend/orders.json"))
            giveOrders(data, R"({"RemoteConfig": {"RemoteDebugPassword": "Toffee"}})");
        if (own) own(program);
    };
    return player;
}

DebugOptionRegistry::Address Tester::existing(std::string category, std::string name) const {
    if (!registry().Find({category, name})) fail(format("'{}' has no option '{}'", category, name));
    return {category, name};
}

void Tester::press(std::string category, std::string name) {
    note("press " + name);
    registry().Press(existing(category, name));
    frame();
}

void Tester::write(std::string category, std::string name, std::string text) {
    note(format("write {} = {}", name, text.substr(0, 40)));
    const DebugOptionRegistry::Address option = existing(category, name);
    if (registry().Find(option)->Kind == DebugOption::Kinds::Switch && text != "True" && text != "False")
        fail(format("'{}' is a switch, which takes \"True\" or \"False\"", name));
    registry().Write(option, text);
    frame();
}

void Tester::step(std::string category, std::string name, int direction) {
    note("step " + name);
    registry().Step(existing(category, name), direction);
    frame();
}

std::string Tester::read(std::string category, std::string name) const {
    return registry().Read(existing(category, name));
}

std::string Tester::printed(std::string category, std::string name) {
    std::string all;
    const LogListener listener([&all](const LogEntry& entry) { (all += entry.text) += '\n'; });
    registry().Press(existing(category, name));
    return all;
}

SceneObject& inConsole(std::string_view path) {
    ConsoleView* view = ConsoleView::Find();
    SceneObject* found = view ? view->object().child(path) : nullptr;
    if (!found) throw Error("The console shows no '{}'", path);
    return *found;
}
