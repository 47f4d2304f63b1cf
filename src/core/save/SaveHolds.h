#pragma once
#include "core/save/SaveMessages.h"
#include "core/util/Hold.h"

// While a SaveLock exists, only forced saves happen. Use it for a sequence that the player watches: if the program is
// killed halfway, the next start loads the game as it was before the sequence. Starting a level releases all locks.
//     const SaveLock lock = SaveLock::Take();
class [[nodiscard]] SaveLock : public Hold {
public:
    SaveLock() = default;  // holds nothing
    static SaveLock Take();

private:
    explicit SaveLock(void (*giveBack)(int number)) : Hold(giveBack) {}
};

// Saves both sides of a trade atomically. Code that takes something from the player keeps a SaveTransaction until the
// player has received the other side of the trade. Code that only grants something does not need one. Until the
// transaction ends, all saves are delayed, even forced ones. Then one save follows, even if none was requested.
//     {
//         const SaveTransaction save("BuyChest");
//         TakeGems();
//         GrantChest();
//     }
//     if (!co_await _playerDataService->WaitUntilSaved()) …     // only if the caller must know
// That save is forced if `ForceSave` is set for the transaction or for any delayed request. Otherwise it is also
// delayed while a SaveLock exists.
class [[nodiscard]] SaveTransaction : public Hold {
public:
    SaveTransaction() = default;  // holds nothing
    explicit SaveTransaction(std::string source) : SaveTransaction(SaveGameEvent{.Source = std::move(source)}) {}
    explicit SaveTransaction(const SaveGameEvent& save);
};
