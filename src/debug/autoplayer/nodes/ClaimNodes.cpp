// Bot nodes that claim free rewards outside the level: chests, battle pass tiers and race prizes.

#include <algorithm>

#include "core/unlocks/SystemUnlockingService.h"
#include "debug/autoplayer/AutoPlayerNode.h"
#include "engine/data/content.h"
#include "events/battlepass/BattlePassService.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "rewards/refills/FreeChestFactory.h"

namespace {
class AutoPlayerNode_ClaimFreeChest : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        return _unlocks->CheckIsUnlocked(SystemUnlockingTypes::Store) && _chests->GetFreeChestAmount() > 0;
    }
    void Act() override { _actions->ClaimFreeChest(); }
    double SecondsOfFinger() const override { return WayToAScreen; }

private:
    Inject<FreeChestFactory> _chests;
    Inject<SystemUnlockingService> _unlocks;
};

// Claims one battle pass tier at a time. Skips bonus stages, because they are listed as unclaimed even without the
// premium pass.
class AutoPlayerNode_ClaimPassTier : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        if (!_unlocks->CheckIsUnlocked(SystemUnlockingTypes::BattlePass) ||
            _pass->BattlePassState() != BattlePassStates::Active || !_pass->RewardStatus().HasUnclaimedRewards(false))
            return false;
        const std::vector<UnclaimedTier> owed = _pass->RewardStatus().GetAllUnclaimedTiersAndRewards();
        const auto found = std::ranges::find(owed, false, &UnclaimedTier::IsBonus);
        if (found == owed.end()) return false;
        _tier = *found;
        return true;
    }
    void Act() override { _actions->Claim(_tier); }
    double SecondsOfFinger() const override { return WayToAScreen; }

private:
    Inject<BattlePassService> _pass;
    Inject<SystemUnlockingService> _unlocks;
    UnclaimedTier _tier;
};

// Claims the prizes of a team race that has ended.
class AutoPlayerNode_ClaimRacePrize : public AutoPlayerNode {
public:
    bool CanExecuteNode() override { return _race->RewardsClaimable() && _race->HasRewardAvailable(); }
    void Act() override { _actions->ClaimRacePrize(); }
    double SecondsOfFinger() const override { return WayToAScreen; }

private:
    Inject<CoOpetitionRaceService> _race;
};
}  // namespace

CONTENT(AutoPlayerNode_ClaimFreeChest)
CONTENT(AutoPlayerNode_ClaimPassTier)
CONTENT(AutoPlayerNode_ClaimRacePrize)
