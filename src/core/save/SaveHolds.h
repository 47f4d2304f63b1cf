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

// Saves both sides of a trade together. Code that takes something from the player keeps a SaveTransaction until it has
// given the player the other side of the trade. Code that only gives needs none. Meanwhile every save waits, even a
// forced one. At the end one save follows, whether or not anybody has asked for it.
//     {
//         const SaveTransaction save("BuyChest");
//         TakeGems();
//         GrantChest();
//     }
//     if (!co_await _playerDataService->WaitUntilSaved()) …     // only if the caller must know
// That save is forced if `ForceSave` is set for the transaction or for any request that has waited. Otherwise it also
// waits until no SaveLock is kept.
class [[nodiscard]] SaveTransaction : public Hold {
public:
    SaveTransaction() = default;  // holds nothing
    explicit SaveTransaction(std::string source) : SaveTransaction(SaveGameEvent{.Source = std::move(source)}) {}
    explicit SaveTransaction(const SaveGameEvent& save);
};
