#pragma once
#include <vector>

#include "core/application/InjectFromLevel.h"
#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardResults.h"

class IPlayerDataService;
class IRewardGrantingService;
struct UnseenRewardData;
struct UnseenRewardsSaveData;

// Remembers the rewards that the player owns already, and that a screen has yet to show to the end. If the window is
// closed before that, the next level shows them. Workers and the like are seen in their level, and need no screen.
class UnseenRewards : public LivingObject {
public:
    UnseenRewards();
    void Remember(const RewardResultsList& rewards, bool forceMainGame);
    void Remember(const RewardResults& reward, bool forceMainGame);
    void Double(const ChestRewardResults& chest);                                 // the chest was given twice
    void KeepForNextLevel(const RewardResultsList& rewards, bool forceMainGame);  // no screen of this level shows them
    void Forget(const RewardResults& shown);
    // For popups that come late: leaves out the rewards that were shown meanwhile, or that a new level shows again.
    RewardResultsList StillUnseen(RewardResultsList rewards) const;
    RewardResultsList ToShowAgain();  // rewards of the played campaign that earlier levels have not shown

private:
    struct Entry {
        const RewardResults* Results;
        Saved<UnseenRewardsSaveData> Campaign;
        Saved<UnseenRewardData> Record;
    };
    std::vector<Entry> WriteDown(const RewardResults& reward, bool forceMainGame);
    RewardResultsList ResultsOf(const UnseenRewardData& record);

    std::vector<Entry> _entries;  // the rewards whose screens are still to come in this level
    InjectFromLevel<IRewardGrantingService> _granting;
    Inject<IPlayerDataService> _playerDataService;
};
