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

// Saves granted rewards until the player has seen them. If the game is closed before that, the next level shows them.
// Rewards that the player can see elsewhere, such as workers and outfits, are not saved.
class UnseenRewards : public LivingObject {
public:
    UnseenRewards();
    void Remember(const RewardResultsList& rewards, bool forceMainGame);
    void Remember(const RewardResults& reward, bool forceMainGame);
    void Double(const ChestRewardResults& chest);  // doubles the saved contents
    // Saves rewards that no screen in this level will show.
    void KeepForNextLevel(const RewardResultsList& rewards, bool forceMainGame);
    void Forget(const RewardResults& shown);
    // Filters out rewards that have already been shown, or that a newly loaded level will show, so that a popup that
    // opens late does not show them twice.
    RewardResultsList StillUnseen(RewardResultsList rewards) const;
    RewardResultsList ToShowAgain();  // returns the current campaign's rewards that earlier levels did not show

private:
    struct Entry {
        const RewardResults* Results;
        Saved<UnseenRewardsSaveData> Campaign;
        Saved<UnseenRewardData> Record;
    };
    std::vector<Entry> WriteDown(const RewardResults& reward, bool forceMainGame);
    RewardResultsList ResultsOf(const UnseenRewardData& record);

    std::vector<Entry> _entries;  // rewards that this level still has to show
    InjectFromLevel<IRewardGrantingService> _granting;
    Inject<IPlayerDataService> _playerDataService;
};
