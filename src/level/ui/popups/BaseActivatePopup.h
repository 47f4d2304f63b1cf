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

// Base class of the popups that activate a building or open a gate.
class BaseActivatePopup : public UIPanel_Popup {
public:
    void Btn_OpenInventoryUse();

protected:
    virtual ActivationObjectTypes ActivationObjectType() const = 0;
    void ShowFor(GridVector target);
    RewardResultsList PublishActivation();  // Returns the rewards that the activation won in the bone race.

    Ref<TimeSkipShortcut> timeSkipShortcut;
    GridVector idPos;
    Inject<ConfigService> _configService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
};

// Base class of activation popups that grant a chest. The activation and the contents of the chest are saved together.
// After that, only forced saves happen until the player has seen the contents. If the game closes before then, the next
// start shows the same contents again.
class RewardingActivatePopup : public BaseActivatePopup {
public:
    void Btn_Activate();

protected:
    virtual bool IsActivated() const = 0;  // Returns whether the building is activated or the gate is open.
    // Normal saving resumes when this task releases `lock`, at the latest when the task ends or is cancelled.
    virtual Task<> GiveActivationReward(SaveLock lock, RewardResultsList won) = 0;

    // These functions help to implement GiveActivationReward.

    ActivationRewardPayout Payout() const;
    Task<> ShowRewards(RewardResultsList results);  // Completes when the reward screen has finished.
    static void UnlockAndSave(SaveLock& lock, std::string_view source, GridVector activated);

    InjectFromLevel<ChestFactory> _chestFactory;

private:
    int _rewardsShown = 0, _rewardsSeen = 0;
};
