#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/save/SaveHolds.h"
#include "level/api/ActivationMessages.h"
#include "level/rewards/ActivationRewardPayout.h"
#include "rewards/api/RewardResults.h"
#include "ui/panels/UIPanel.h"

class ActiveCampaign;
class CampaignProgress;
class ChestFactory;
class ConfigService;
class PlayerCurrencies;
class TimeSkipShortcut;

// A popup in which the player activates a building or opens a gate.
class BaseActivatePopup : public UIPanel_Popup {
public:
    void Btn_OpenInventoryUse();

protected:
    virtual ActivationObjectTypes ActivationObjectType() const = 0;
    void ShowFor(GridVector target);
    RewardResultsList PublishActivation();  // returns what the activation has won in the bone race

    Ref<TimeSkipShortcut> timeSkipShortcut;
    GridVector idPos;
    Inject<ConfigService> _configService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
};

// A popup whose activation pays a chest. The tap saves the activation and the content of the chest together. If the
// game ends while the chest is opened, the next start shows the same content. Nothing else is saved until the player
// has seen it.
class RewardingActivatePopup : public BaseActivatePopup {
public:
    void Btn_Activate();

protected:
    // The game can save again when this task drops the lock, at the latest when it ends or is cancelled.
    virtual Task<> GiveActivationReward(SaveLock lock, RewardResultsList won) = 0;

    // These functions are steps of GiveActivationReward.

    ActivationRewardPayout Payout() const;
    Task<> ShowRewards(RewardResultsList results);  // The task ends when the reward screen has finished.
    static void UnlockAndSave(SaveLock& lock, std::string_view source, GridVector activated);

    InjectFromLevel<ChestFactory> _chestFactory;

private:
    int _rewardsShown = 0, _rewardsSeen = 0;
};
