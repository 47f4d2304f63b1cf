#include "minigames/jubbledrop/JDManager.h"

#include <algorithm>
#include <cmath>

#include "analytics/api/MiniGameAnalyticsEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "engine/input/pointer.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/scene/prefab.h"
#include "minigames/GlobalRewardedMiniGameSettings.h"
#include "minigames/SpawnPart.h"
#include "minigames/api/JubbleDropMessages.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/jubbledrop/gates/JDGateBase.h"
#include "minigames/jubbledrop/scenery/JDBackground.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/cards/CardService.h"

CONTENT(JDManager, backgroundParent, gateParent, ballParent)

static constexpr double secondsBeforeHud = 1.25, secondsBeforeReminder = 5;
static constexpr float failSafeSeconds = 10;  // the game ends if the last coins are stuck for this long
static constexpr float cartSpeed = 45, audibleCartPull = 0.2f;
static constexpr float arrivalDistance = 0.15f;  // a tolerance, because a finger is never perfectly still
static constexpr float droppedSize = 0.5f;
static constexpr Vec3 dropImpulse{0, -100, 0};

void JDManager::Awake() { on(beforePhysicsStep(), &JDManager::StepBalls); }

void JDManager::SetGameSettings(const MiniGameSourceData& source) {
    _board = dynamic_cast<const JubbleDropSettings*>(source.BaseMiniGameSettings.get());
    if (!_board || _board->AllVisuals->AllBalls.empty())
        throw Error("{} is no board with coins", source.BaseMiniGameSettings.address());
    StandardRewardedMiniGameManager::SetGameSettings(source);
    const auto bonus = _cardService->TryGetStatCardValue(CardStatTypes::GlobalJubbleDropBonusCoinsToDrop);
    BallsRemaining = _startingBalls = int(std::ceil(float(GlobalSettings().StartingBalls) * float(bonus.value_or(1))));
}

Task<> JDManager::LoadMiniGame() {
    _jdBackground = &SpawnPart<JDBackground>(_board->Background, *backgroundParent);
    for (const JDGateBaseData* data : _board->AllGates()) {
        if (JDGateBase* gate = SpawnGate(data->LevelType(), *data)) gate->Init();
    }
    _jdBackground->ShowRemainingBalls(BallsRemaining);
    SerializeMissingRewardsFromMiniGame();
    Report(MiniGameAnalyticsEvent::MINIGAME_ENTRY);
    co_await seconds(secondsBeforeHud);
    ShowHud(TollmarkPanelIds::MINIGAME_JUBBLEDROP_HUD);
}

JDGateBase* JDManager::SpawnGate(JDLevelTypes type, const JDGateBaseData& data) {
    const AssetReference* visual = _board->AllVisuals->GetVisual(type, data.GateSize);
    if (!visual) return nullptr;
    auto& gate = SpawnPart<JDGateBase>(*visual, *gateParent);
    gate.SetGateData(data);
    return &gate;
}

void JDManager::StartGame() {
    _startGame = true;
    _lastInteractionUsed = Game::current().realTime();
    auto& entered = _playerDataService->Section<AccountData>()->HasEnteredMiniGameBefore;
    if (std::ranges::count(entered, MiniGameType())) return;
    ShowHand(true);
    entered.push_back(MiniGameType());
    publish(SaveGameEvent());
    Report(MiniGameAnalyticsEvent::MINIGAME_STARTED);
}

void JDManager::Update() {
    StandardRewardedMiniGameManager::Update();
    if (GameEnded() || !_startGame) return;
    const auto seconds = float(Game::current().frameTime());
    FollowFinger(seconds);
    RollCart(seconds);
    const bool isUnderFinger = std::abs(_targetX - _cartX) <= arrivalDistance;
    if (isUnderFinger && _dropBallInterval >= GlobalSettings().BallSpawnRate) {
        _dropBallInterval = 0;
        if (BallsRemaining > 0) DropBall();
    }
    CheckGameEnded(seconds);
    CheckShowSoftReminder();
}

void JDManager::FollowFinger(float seconds) {
    const Pointer& finger = Pointer::current();
    if (finger.pressed()) _dropBallInterval = 1;  // skips the delay for the first coin of a touch
    if (!finger.pressed() && !finger.held()) return;
    if (_ftueHandActive) ShowHand(false);
    _lastInteractionUsed = Game::current().realTime();
    _targetX = _jdBackground->CartPlaceUnder(finger.position());
    _dropBallInterval += seconds;
}

void JDManager::RollCart(float seconds) {
    const float way = _targetX - _cartX, distance = std::abs(way), step = cartSpeed * seconds;
    if (distance > _lastCheckedDistance + audibleCartPull) publish(JDCartMoveSFXEvent());
    _lastCheckedDistance = distance;
    _cartX = distance <= step ? _targetX : _cartX + std::copysign(step, way);
    _jdBackground->ShowCart(_cartX, distance > arrivalDistance ? way : 0, Pointer::current().held());
}

void JDManager::DropBall() {
    SpawnBall(_jdBackground->CoinSpawnPosition(), {}, droppedSize).Body().addImpulse(dropImpulse);
    _jdBackground->DropCoin();
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Medium);
    publish(JDCoinDropSFXEvent());
    _jdBackground->ShowRemainingBalls(--BallsRemaining);
}

JDBall& JDManager::SpawnBall(Vec3 spawnPosition, JDBall::Traits traits, float startingSize) {
    const std::vector<AssetReference>& looks = _board->AllVisuals->AllBalls;
    traits.PrefabVariant = std::min(traits.PrefabVariant, int(looks.size()) - 1);
    auto& ball = SpawnPart<JDBall>(looks[size_t(traits.PrefabVariant)], *ballParent);
    ball.object().setPosition(spawnPosition);
    ball.object().setLocalRotation(Quat::around({0, 0, 1}, float(GameRandom->NextInt(360))));
    const GlobalRewardedMiniGameSettings& global = GlobalSettings();
    ball.Grow(startingSize, traits.IsGiant ? global.GiantBallSize : global.BallSize, global.BallScaleUpDuration);
    ball.Is = std::move(traits);
    _balls.push_back(&ball);
    _endGameFailSafeTimer = 0;
    return ball;
}

// Updates the coins before each physics step. Coins may be added or destroyed during the loop.
void JDManager::StepBalls() {
    for (size_t i = 0, count = _balls.size(); i < count; ++i) {
        if (JDBall* ball = _balls[i].get()) ball->Step();
    }
    std::erase_if(_balls, [](const Ref<JDBall>& ball) { return !ball; });
}

void JDManager::AddPoints(const JDBall& ball) {
    if (GameEnded()) return;  // a stuck coin may come loose after the game has ended
    SetPoints(TotalPoints + ball.Weight());
    OnPointsIncreased(TotalPoints);
    _endGameFailSafeTimer = 0;
    _jdBackground->TriggerCoinClaim(ball.object().position(), ball.Body().velocity());
}

void JDManager::DestroyBall(JDBall& ball) {
    ball.object().destroy();
    _endGameFailSafeTimer = 0;
}

void JDManager::CheckGameEnded(float seconds) {
    if (BallsRemaining > 0) return;
    if (_balls.empty() || (_endGameFailSafeTimer += seconds) >= failSafeSeconds) TriggerEndGame();
}

void JDManager::CheckShowSoftReminder() {
    const double idle = Game::current().realTime() - _lastInteractionUsed;
    if (BallsRemaining > 0 && idle > secondsBeforeReminder && !_ftueHandActive) ShowHand(true);
}

void JDManager::ShowHand(bool show) {
    _ftueHandActive = show;
    publish(JDTriggerFTUEHandEvent{.Start = show});
}

void JDManager::TriggerEndGame() {
    StandardRewardedMiniGameManager::TriggerEndGame();
    publish(JDTriggerEndGameEvent());
}

Json JDManager::CreateMiniGameSummary() const {
    Json summary = StandardRewardedMiniGameManager::CreateMiniGameSummary();
    summary.set("PlayerActivations", _startingBalls);
    return summary;
}

void JDManager::Dispose() { Report(MiniGameAnalyticsEvent::MINIGAME_EXIT); }
