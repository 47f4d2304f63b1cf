#pragma once
#include <optional>

#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardResults.h"

class IPlayerDataService;
struct FreeChestSaveData;
struct UnseenChestData;

// One that was cut off while it was shown. The reward screen then shows only what was in it.
struct ChestSummaryResults : ChestRewardResults {};

// Remembers the chests that are the player's already, but that the reward screen has yet to show to the end: a window
// that is closed meanwhile would else hide what was in them. The next level shows their summaries. Gems and elixir that
// came in one pack with a chest are remembered like it, so that no part of the pack seems to be missing.
class UnseenChests : public Living {
public:
    void Remember(const RewardResultsList& pack, bool forceMainGame);
    void KeepForNextLevel(const RewardResultsList& pack, bool forceMainGame);  // that no screen shows now
    void Forget(const RewardResults& shown);
    RewardResultsList Summaries();  // of all in the campaign that is played

private:
    struct Entry {
        const RewardResults* Results;
        Saved<FreeChestSaveData> Campaign;
        Saved<UnseenChestData> Record;
    };
    std::optional<Entry> WriteDown(const RewardResults& reward, bool forceMainGame);

    std::vector<Entry> _entries;
    Inject<IPlayerDataService> _playerDataService;
};
