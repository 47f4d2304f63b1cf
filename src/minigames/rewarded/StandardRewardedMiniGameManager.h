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

// Base class of both mini-games. Keeps the score, calculates and pays the rewards, and then starts the next level.
//
// A derived manager calls SerializeMissingRewardsFromMiniGame and ShowHud while it loads, SetPoints during the game,
// and TriggerEndGame once when the game is over. The HUD then calls ShowEndGameRewards.
class StandardRewardedMiniGameManager : public MiniGameManager {
public:
    StandardRewardedMiniGameManager();
    void SetGameSettings(const MiniGameSourceData& source) override;
    void end() override;

    int TotalPoints = 0;
    void SetPoints(int total);  // once a prize is reached, it is paid even if the player quits
    MiniGameSourceData SourceData;
    const StandardRewardedMiniGameSettings& GameSettings() const { return *_gameSettings; }
    const GlobalRewardedMiniGameSettings& GlobalSettings() const { return _globalSettings; }
    MiniGamePrize PrizeOf(const MiniGameRewardBase& reward) const;  // the reward's worth at the player's level
    bool GameEnded() const { return _gameEnded; }

    // Adds a prize that was found during the game, at `screenPosition`. The prize is paid at the end.
    void AddRewardCollected(const MiniGameRewardBase& reward, Vec2 screenPosition);
    Event<const MiniGamePrize&, Vec2> OnRewardCollected;

    virtual void TriggerEndGame();  // pays the prizes; if the event is over, the main campaign pays them instead
    const MiniGamePrize& Paid() const { return _paid; }
    void ShowEndGameRewards();  // shows the reward screen, and then the next level

protected:
    void Update() override;
    virtual void Dispose() {}  // called when the manager ends, if SetGameSettings has succeeded

    // Saves the rewards that the next level pays if the player quits this game early: what has been won so far, but at
    // least the guaranteed minimum.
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
    // Returns the item promised at the level's last gate, or null.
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
