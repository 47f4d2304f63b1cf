// The bot's nodes that claim free things outside the quarry: chests, tiers of the battle pass and prizes of races.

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

// Claims one tier of the battle pass at a time. Bonus stages are left out: they count as unclaimed even for players who
// would have to pay for them.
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

// Claims the prize of a race that has ended. A race that still runs pays at the last gate, and the pet's race at every
// gate.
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
