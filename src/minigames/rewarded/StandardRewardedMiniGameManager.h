#pragma once
#include "engine/base/scope.h"
#include "minigames/MiniGameManager.h"
#include "minigames/rewarded/CardRoll.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"
#include "rewards/api/RewardResults.h"
#include "ui/api/PanelID.h"

class ActiveCampaign;
class CardService;
class IPlayerDataService;
class PlayerLevels;
class UIPanelService;
class UnseenRewards;
struct GlobalRewardedMiniGameSettings;
struct RewardConsumable;
struct SerializedRewardData;

// What both mini-games share: the points, what they are worth, paying for them and the way back to the level.
//
// A derived manager calls SerializeMissingRewardsFromMiniGame and ShowHud while it loads, counts with SetPoints, and
// calls TriggerEndGame once when play is over. The HUD then calls ShowEndGameRewards.
class StandardRewardedMiniGameManager : public MiniGameManager {
public:
    StandardRewardedMiniGameManager();
    void SetGameSettings(const MiniGameSourceData& source) override;
    void end() override;

    int TotalPoints = 0;
    void SetPoints(int total);  // a prize that they reach is owed from then on
    MiniGameSourceData SourceData;
    const StandardRewardedMiniGameSettings& GameSettings() const { return *_gameSettings; }
    const GlobalRewardedMiniGameSettings& GlobalSettings() const { return _globalSettings; }
    MiniGamePrize PrizeOf(const MiniGameRewardBase& reward) const;  // at the player's level
    bool GameEnded() const { return _gameEnded; }

    // A prize that was found in play, at a point of the screen. It is paid at the end.
    void AddRewardCollected(const MiniGameRewardBase& reward, Vec2 screenPosition);
    Event<const MiniGamePrize&, Vec2> OnRewardCollected;

    virtual void TriggerEndGame();  // pays everything, in one save; at home, if the event's time is up
    const MiniGamePrize& Paid() const { return _paid; }
    void ShowEndGameRewards();  // the next level follows it

protected:
    void Update() override;
    virtual void Dispose() {}  // as its scope ends, if it was given settings

    // What the next level pays if this game is left before its end: what has been won by now, or what is paid at least.
    void SerializeMissingRewardsFromMiniGame();
    void ShowHud(PanelID hud);  // alone; it is hidden when the manager ends

    void Report(const char* status) const;  // to analytics
    virtual Json CreateMiniGameSummary() const;

    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerLevels> _playerLevels;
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
    // The item that the level's last gate has promised, or null.
    std::shared_ptr<RewardConsumable> StationReward() const;
    void GrantStationReward();
    RewardResultsList NewsOfNextLevel() const;
    void ReportClaims(const ChestLoot& loot) const;
    Json DescribeSource(const char* key, Json value) const;

    const GlobalRewardedMiniGameSettings& _globalSettings;
    const StandardRewardedMiniGameSettings* _gameSettings = nullptr;
    Inject<ConfigService> _configService;
    Inject<UnseenRewards> _unseenRewards;
    Ref<UIPanelService> _uiPanelService;  // it may end first, with the program
    std::optional<PanelID> _hud;
    MiniGamePrize _collected, _paid;
    RewardResultsList _rewardResults;
    bool _gameEnded = false;
    double _durationMiniGameRunning = 0;
};
