#pragma once
#include "engine/base/scope.h"
#include "minigames/MiniGameManager.h"
#include "minigames/rewarded/CardRoll.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"
#include "rewards/api/RewardResults.h"
#include "ui/api/PanelID.h"

class ActiveCampaign;
class CampaignProgress;
class CardService;
class IPlayerDataService;
class UIPanelService;
class UnseenRewards;
struct GlobalRewardedMiniGameSettings;
struct RewardConsumable;
struct SerializedRewardData;

// Does what both mini-games share: it counts the points, works out what they are worth, pays for them and leads back to
// the level.
//
// A derived manager calls SerializeMissingRewardsFromMiniGame and ShowHud while it loads, counts with SetPoints, and
// calls TriggerEndGame once when play is over. The HUD then calls ShowEndGameRewards.
class StandardRewardedMiniGameManager : public MiniGameManager {
public:
    StandardRewardedMiniGameManager();
    void SetGameSettings(const MiniGameSourceData& source) override;
    void end() override;

    int TotalPoints = 0;
    void SetPoints(int total);  // a prize that is reached is paid even if the game is left
    MiniGameSourceData SourceData;
    const StandardRewardedMiniGameSettings& GameSettings() const { return *_gameSettings; }
    const GlobalRewardedMiniGameSettings& GlobalSettings() const { return _globalSettings; }
    MiniGamePrize PrizeOf(const MiniGameRewardBase& reward) const;  // the reward's worth at the player's level
    bool GameEnded() const { return _gameEnded; }

    // Adds a prize that was found in play, at a point of the screen. It is paid at the end.
    void AddRewardCollected(const MiniGameRewardBase& reward, Vec2 screenPosition);
    Event<const MiniGamePrize&, Vec2> OnRewardCollected;

    virtual void TriggerEndGame();  // pays all prizes or, after an event's end, leaves that to the main campaign
    const MiniGamePrize& Paid() const { return _paid; }
    void ShowEndGameRewards();  // shows the reward screen, and then the next level

protected:
    void Update() override;
    virtual void Dispose() {}  // called when the manager ends, if SetGameSettings has succeeded

    // Notes in the save what the next level pays if this game is left before its end: what has been won by now, or what
    // is paid at least.
    void SerializeMissingRewardsFromMiniGame();
    void ShowHud(PanelID hud);  // hides other panels; the HUD is hidden when the manager ends

    void Report(const char* status) const;  // reports the game to analytics
    virtual Json CreateMiniGameSummary() const;

    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<CardService> _cardService;

private:
    std::vector<SerializedRewardData>& MissingRewards() const;
    CardsByRarity RollCards(int totalCards) const;
    MiniGamePrize WonByNow() const;
    MiniGamePrize PaidAtLeast() const;
    MiniGamePrize OwedByNow() const;
    void PayEverything();
    ChestLoot GrantPrizes();
    // Returns the item that the level's last gate has promised, or null.
    std::shared_ptr<RewardConsumable> StationReward() const;
    void GrantStationReward();
    RewardResultsList NewsOfNextLevel() const;
    void ReportClaims(const ChestLoot& loot) const;
    Json DescribeSource(const char* key, Json value) const;

    const GlobalRewardedMiniGameSettings& _globalSettings;
    const StandardRewardedMiniGameSettings* _gameSettings = nullptr;
    Inject<ConfigService> _configService;
    Inject<UnseenRewards> _unseenRewards;
    Ref<UIPanelService> _uiPanelService;
    std::optional<PanelID> _hud;
    MiniGamePrize _collected, _paid;
    RewardResultsList _rewardResults;
    bool _gameEnded = false;
    double _durationMiniGameRunning = 0;
};
