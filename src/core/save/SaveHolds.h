#pragma once
#include "core/save/SaveMessages.h"
#include "core/util/Hold.h"

// While this lock is kept, only forced saves happen. It is for a sequence that the player watches: if the program is
// killed halfway, the next start is to find the game as before the sequence. A level's start ends all locks.
//     const SaveLock lock = SaveLock::Take();
class [[nodiscard]] SaveLock : public Hold {
public:
    SaveLock() = default;  // holds nothing
    static SaveLock Take();

private:
    explicit SaveLock(void (*giveBack)(int number)) : Hold(giveBack) {}
};

// Saves both sides of a trade together. Code that takes something from the player keeps a OneSave until it has given
// the player the other side of the trade. Code that only gives needs none. Meanwhile every save waits, even a forced
// one. At the end of the OneSave one save follows, whether or not anybody has asked for it.
//     {
//         const OneSave save("BuyChest");
//         TakeGems();
//         GrantChest();
//     }
//     if (!co_await _playerDataService->WaitUntilSaved()) …     // only if the caller must know
// The save at the end is forced if the OneSave or any request that has waited has `ForceSave` set. Otherwise it also
// waits until no SaveLock is kept.
class [[nodiscard]] OneSave : public Hold {
public:
    OneSave() = default;  // holds nothing
    explicit OneSave(std::string source) : OneSave(SaveGameEvent{.Source = std::move(source)}) {}
    explicit OneSave(const SaveGameEvent& save);
};
