#pragma once
#include <vector>

#include "core/application/FromLevel.h"
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardResults.h"

class IPlayerDataService;
class IRewardGrantingService;
struct UnseenRewardData;
struct UnseenRewardsSaveData;

// Remembers the rewards that the player owns already, and that a screen has yet to show to the end. If the window is
// closed before that, the next level shows them. Workers and the like are seen in their level, and need no screen.
class UnseenRewards : public Living {
public:
    UnseenRewards();
    void Remember(const RewardResultsList& rewards, bool forceMainGame);
    void Remember(const RewardResults& reward, bool forceMainGame);
    void Double(const ChestRewardResults& chest);                                 // it was given once more
    void KeepForNextLevel(const RewardResultsList& rewards, bool forceMainGame);  // that no screen shows now
    void Forget(const RewardResults& shown);
    // Of rewards that were remembered before their popup came: those that no new level has shown meanwhile.
    RewardResultsList StillUnseen(RewardResultsList rewards) const;
    RewardResultsList ToShowAgain();  // what earlier levels have left in the campaign that is played

private:
    struct Entry {
        const RewardResults* Results;
        Saved<UnseenRewardsSaveData> Campaign;
        Saved<UnseenRewardData> Record;
    };
    std::vector<Entry> WriteDown(const RewardResults& reward, bool forceMainGame);
    RewardResultsList ResultsOf(const UnseenRewardData& record);

    std::vector<Entry> _entries;  // those of this level, whose screens are still to come, and what is shown again
    FromLevel<IRewardGrantingService> _granting;
    Inject<IPlayerDataService> _playerDataService;
};
