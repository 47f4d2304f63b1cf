#include "player/monkey.h"

#include <algorithm>
#include <cmath>

#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/world/world_view.h"
#include "level/workers/WorkerFactory.h"
#include "player/order_of_things.h"
#include "presentation/camera/CameraController.h"

static constexpr int deedsBetweenReturns = 50;
static constexpr int currencyCount = int(CurrencyTypes::BattlePassPoints) + 1;

void Monkey::play(int deeds) {
    for (int i = 1; i <= deeds; ++i) {
        doSomething();
        if (i % deedsBetweenReturns == 0) {
            _game.backToLevel();
            checkTheLevel();
        }
        if (_game.wantsToQuit()) restart();
        check();
    }
}

void Monkey::doSomething() {
    static constexpr struct {
        void (Monkey::*deed)();
        int percent;
    } deeds[] = {{&Monkey::press, 45}, {&Monkey::dragWorker, 16}, {&Monkey::tapAnywhere, 12}, {&Monkey::wait, 8},
                 {&Monkey::back, 6},   {&Monkey::swipe, 4},       {&Monkey::findMoney, 3},    {&Monkey::pause, 3},
                 {&Monkey::type, 1},   {&Monkey::restart, 1},     {&Monkey::kill, 1}};
    int drawn = _random.NextInt(100);
    for (const auto& [deed, percent] : deeds) {
        if ((drawn -= percent) < 0) return (this->*deed)();
    }
}

void Monkey::check() {
    if (const auto errors = _game.unexpectedErrors(); !errors.empty()) _game.fail("An error: " + errors.front());
    for (int i = 0; i < currencyCount; ++i) {
        const double amount = _game.wallet(CurrencyTypes(i));
        if (!(amount >= 0)) _game.fail(format("The player has {} {}", amount, enumName(CurrencyTypes(i))));
    }
}

void Monkey::checkTheLevel() {
    std::vector<std::string> lasting;
    for (int look = 0; look < 3; ++look) {
        _game.wait(3);
        if (!_game.whatIsHeld().empty()) return;  // something, such as a popup, has interrupted the level
        std::vector<std::string> seen = disorderIn(_game);
        if (look > 0) std::erase_if(seen, [&](const auto& each) { return !std::ranges::count(lasting, each); });
        lasting = std::move(seen);
        if (lasting.empty()) return;
    }
    _game.fail("There is " + lasting.front());
}

// Presses a random control. Controls that were pressed less often are more likely, so that the monkey gets deep into
// the menus. Some presses are double taps or long presses.
void Monkey::press() {
    SceneObject* chosen = nullptr;
    float temptation = 0;
    for (SceneObject* each : _game.pressables()) {
        const float own = 1 / std::sqrt(float(1 + _presses[each->path()]));
        if (_random.NextFloat() * (temptation += own) < own) chosen = each;
    }
    if (!chosen) return tapAnywhere();
    ++_presses[chosen->path()];
    _game.note("tap " + chosen->path());
    const Vec2 point = chosen->rectangle()->toScreen(chosen->rectangle()->rect().center());
    const int manner = _random.NextInt(10);
    _game.tapScreen(point, manner == 0 ? 1 : 0);
    if (manner == 1) _game.tapScreen(point);
    if (manner > 3) _game.wait(0.4);
}

void Monkey::tapAnywhere() {
    const Vec2 point = somewhere();
    _game.note(format("tap at {:.0f} {:.0f}", point.x, point.y));
    _game.tapScreen(point);
}

// Drags a worker to another worker or to a nearby cell, even if something is in the way.
void Monkey::dragWorker() {
    const auto* workers = ServiceUtilities::TryGetServiceItem<WorkerFactory>();
    if (!workers || workers->TotalActiveWorkers() == 0) return swipe();
    const auto somebody = [&] { return (*workers)[_random.NextInt(workers->TotalActiveWorkers())].Pos(); };
    const GridVector from = somebody();
    const GridVector near{_random.Range(-1, 8), from.z + _random.Range(-2, 6)};
    const GridVector to = _random.NextInt(2) ? somebody() : near;
    const WorldView& view = *_game.service<CameraController>().WorldCamera;
    const auto seenAt = [&](GridVector cell) { return view.toScreen(cell.ToVec3XZ() + Vec3{0, 0.5f, 0}); };
    _game.note(format("drag from {} {} to {} {}", from.x, from.z, to.x, to.z));
    _game.swipe(seenAt(from), seenAt(to), _random.Range(1, 5));
}

void Monkey::swipe() {
    const Vec2 from = somewhere(), to = somewhere();
    _game.note(format("swipe from {:.0f} {:.0f} to {:.0f} {:.0f}", from.x, from.y, to.x, to.y));
    _game.swipe(from, to, _random.Range(1, 6));
}

void Monkey::type() {
    static constexpr const char* texts[] = {"a", "-1", "Zoë 🍬", "<b>[0]{0}", "99999999999999999999"};
    _game.type(texts[_random.NextInt(int(std::size(texts)))]);
}

// Grants a random currency, so that the monkey can also buy things.
void Monkey::findMoney() {
    static constexpr CurrencyTypes spent[] = {CurrencyTypes::Gold, CurrencyTypes::Gold, CurrencyTypes::Gem,
                                              CurrencyTypes::Elixir, CurrencyTypes::Syrup};
    const CurrencyTypes currency = spent[_random.NextInt(int(std::size(spent)))];
    const double amount = currency == CurrencyTypes::Gold ? 1000 + 10 * _game.wallet(currency) : 500;
    _game.note(format("find {} {}", amount, enumName(currency)));
    _game.grant(currency, amount);
}

void Monkey::restart() {
    const bool wantsAllDeleted = PlayerDataService::ResettingSaveData;
    _game.close();
    if (wantsAllDeleted) return _game.start();
    comeBack();
}

// Kills the game in the middle of an action, possibly with the finger down.
void Monkey::kill() {
    if (PlayerDataService::ResettingSaveData) return restart();
    _game.interruptAt = _game.time() + _random.Range(0.f, 0.3f);
    try {
        while (true) _random.NextInt(2) ? press() : dragWorker();
    } catch (Driver::Interrupted) {
    }
    _game.kill();
    comeBack();
}

// Starts the game again after a random time. Sometimes sets the clock back by two hours instead.
void Monkey::comeBack() {
    _game.start(_random.NextInt(8) ? someTime() : TimeSpan::FromHours(-2));
    const std::string& source = _game.account().SaveVersion->SaveGameSource;
    if (source != enumName(SaveGameSources::LocalSaveFile) && source != enumName(SaveGameSources::Playfab_Latest))
        _game.fail("The save was not loaded; the game took " + source);
}

Vec2 Monkey::somewhere() {
    const float x = _random.NextFloat(), y = _random.NextFloat();
    return Screen::current().size() * Vec2{x, y};
}

// Returns a random duration between a second and two weeks.
TimeSpan Monkey::someTime() { return TimeSpan::FromSeconds(std::exp(_random.Range(0.f, 14.f))); }
