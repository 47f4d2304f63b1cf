#pragma once
#include "core/save/SaveMessages.h"
#include "core/util/Hold.h"

// While it is kept, only forced saves happen; the others are dropped. For a sequence that the player watches, and that
// a restart is to find not begun. A level's start ends all locks.
//     const SaveLock lock = SaveLock::Take();
class [[nodiscard]] SaveLock : public Hold {
public:
    SaveLock() = default;  // holds nothing
    static SaveLock Take();

private:
    explicit SaveLock(void (*giveBack)(int number)) : Hold(giveBack) {}
};

// Brings both sides of a trade into the file together. Whoever takes something from the player keeps one; whoever only
// gives needs none. While it is kept, every save waits, also a forced one. Then one save follows, whether or not
// anybody has asked for it.
//     {
//         const OneSave save("BuyChest");
//         TakeGems();
//         GrantChest();
//     }
//     if (!co_await _playerDataService->WaitUntilSaved()) …     // only where somebody must know
// That save is forced if this or one of those that waited is; else it also waits for the end of every SaveLock.
class [[nodiscard]] OneSave : public Hold {
public:
    OneSave() = default;  // holds nothing
    explicit OneSave(std::string source) : OneSave(SaveGameEvent{.Source = std::move(source)}) {}
    explicit OneSave(const SaveGameEvent& save);
};
