#pragma once
#include <cmath>
#include <memory>

#include "core/save/IPlayerDataService.h"
#include "core/time/DateTime.h"
#include "debug/console/DebugOption.h"
#include "debug/console/ListCursor.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ActiveCampaign;
class CampaignProgress;
class DebugOptionRegistry;
class PlayerCurrencies;

// Base class of the debug console's pages. A page is a service whose options are listed while it exists. Define the
// class in a .cpp file, and add the options in its constructor.
//
//     CardDebugs::CardDebugs() {
//         category("Card Options");
//         field("AllCardsLevel", _allCardsLevel).range(1, 20);      // a variable
//         button("UnlockAllCards", &CardDebugs::UnlockAllCards);    // or a lambda, or a coroutine
//         browse(_cards, "SelectedCard", "PreviousCard", "NextCard");
//         field("SelectedCardLevel", &CardDebugs::Level, &CardDebugs::SetLevel);
//         value("Owned", [this] { return _cardService->OwnedCount(); });
//     }
//     DEBUG_PAGE(CardDebugs, Level)
//
// Options are listed in the order in which they are added. The console polls the visible ones ten times a second, so
// pages need not report changes. Options can also be added later; a new option replaces the one with the same category
// and name.
class BaseDebugOptions : public LivingObject {
public:
    BaseDebugOptions();
    ~BaseDebugOptions() override;

    const std::vector<std::shared_ptr<DebugOption>>& Options() const { return _options; }

protected:
    // Sets the category of the options that follow. If several pages share a category, `part` determines their order.
    void category(std::string name, int part = 0) {
        _category = std::move(name);
        _part = part;
    }
    void forget(std::string_view name);

    template <class F>
    DebugOption& button(std::string name, F action) {
        DebugOption& option = Add(DebugOption::Kinds::Button, std::move(name));
        option.Press = [this, action] {
            if constexpr (std::is_void_v<decltype(Call(action))>) {
                Call(action);
            } else {
                run(Call(action));
            }
        };
        return option;
    }

    // Adds a read-only value.
    template <class Get>
    DebugOption& value(std::string name, Get get) {
        DebugOption& option = Add(DebugOption::Kinds::Value, std::move(name));
        option.Read = [this, get] { return DebugText(Call(get)); };
        return option;
    }

    // Adds an editable value. Its type determines the control: a toggle for a bool, a stepper for an enumeration, and a
    // text field for numbers and strings.
    template <class Get, class Set>
    DebugOption& field(std::string name, Get get, Set set) {
        using T = std::remove_cvref_t<decltype(Call(get))>;
        if constexpr (std::is_enum_v<T>) {
            return stepper(std::move(name), get, [this, get, set](int direction) {
                Call(set, T(NeighbourOf(typeOf<T>(), static_cast<long long>(Call(get)), direction)));
            });
        } else {
            DebugOption& option = value(std::move(name), get);
            option.Kind = std::is_same_v<T, bool> ? DebugOption::Kinds::Switch : DebugOption::Kinds::Field;
            option.Write = [this, set](const DebugOption& self, const std::string& text) {
                if (const std::optional<T> typed = Parse<T>(self, text)) Call(set, *typed);
            };
            return option;
        }
    }

    // Adds an option that edits a variable, which must live as long as the page. Do not pass a field of the save,
    // because the save's sections can be replaced.
    template <class T>
    DebugOption& field(std::string name, T& variable) {
        return field(std::move(name), [&variable] { return variable; }, [&variable](const T& to) { variable = to; });
    }

    // Adds a value between two arrow buttons, which call `step` with -1 or 1.
    template <class Get, class Step>
    DebugOption& stepper(std::string name, Get get, Step step) {
        DebugOption& option = value(std::move(name), get);
        option.Kind = DebugOption::Kinds::Stepper;
        option.Step = [this, step](int direction) { Call(step, direction); };
        return option;
    }

    // Adds three options for browsing a list: the name of the selected item, and the buttons "previous" and "next".
    template <class T>
    void browse(ListCursor<T>& cursor, std::string selected, std::string previous, std::string next) {
        value(std::move(selected), [&cursor] { return cursor.SelectedName(); });
        button(std::move(previous), [&cursor] { cursor.Step(-1); });
        button(std::move(next), [&cursor] { cursor.Step(1); });
    }

    // Returns whether `from` plus `seconds`, which may be negative, is a date that the game can handle.
    static bool StaysInCalendar(DateTime from, double seconds);

    Inject<IPlayerDataService> _playerDataService;  // don't cache the save's sections: get them again for each use
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;

private:
    DebugOption& Add(DebugOption::Kinds kind, std::string name);
    static long long NeighbourOf(const Type& enumeration, long long value, int direction);

    template <class F, class... Args>
    decltype(auto) Call(const F& function, const Args&... args) {
        if constexpr (std::is_member_function_pointer_v<F>) {
            return (static_cast<typename HandlerTraits<F>::Class*>(this)->*function)(args...);
        } else {
            return function(args...);
        }
    }

    template <class T>
    static std::optional<T> Parse(const DebugOption& option, const std::string& text) {
        if constexpr (std::is_same_v<T, bool>) {
            return text == DebugText(true);
        } else if constexpr (std::is_arithmetic_v<T>) {
            // A double cannot represent the largest 64-bit integers exactly: they would round up and overflow T.
            const double most = std::is_integral_v<T> ? std::fmin(double(std::numeric_limits<T>::max()), 9e18)
                                                      : double(std::numeric_limits<T>::max());
            const std::optional<double> number = option.NumberFrom(text, std::is_signed_v<T> ? -most : 0, most);
            return number ? std::optional<T>(T(*number)) : std::nullopt;
        } else {
            return text;
        }
    }

    std::vector<std::shared_ptr<DebugOption>> _options;  // shared, in case a callback replaces its option
    std::string _category;
    int _part = 0;
    Ref<DebugOptionRegistry> _registry;  // may be null in the destructor when the program ends
};

// The scope in which a page is created. It determines how long the page exists, and which services it can inject.
enum class DebugPageScope { Application, Level, MainCampaignLevel, MiniGame };

// Registers a page, so that AddAll creates it in its scope. Use the DEBUG_PAGE macro instead of this class.
struct DebugPageRegistration {
    DebugPageRegistration(const char* name, DebugPageScope pageScope, void (*add)(Scope& scope));
    static void AddAll(DebugPageScope pageScope, Scope& scope);
};
#define DEBUG_PAGE(Class, PageScope)                                                          \
    static const DebugPageRegistration Class##Registration(#Class, DebugPageScope::PageScope, \
                                                           [](Scope& scope) { scope.eager<Class>(); });
