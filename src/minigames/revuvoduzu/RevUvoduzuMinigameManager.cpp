#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "app/api/GameModeMessages.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "engine/world/world_view.h"
#include "minigames/SpawnPart.h"
#include "minigames/api/JubbleDropMessages.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/api/RevUvoduzuMessages.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"
#include "minigames/revuvoduzu/track/RevUvoduzuTile.h"

CONTENT(RevUvoduzuMinigameManager, _revUvoduzuGlobalSettings, _characterTemplate, _cameraXCurve, _cameraTargetShift)

static constexpr double secondsBeforeHud = 0.25;  // time to prepare the track's graphics behind the splash screen
static constexpr double secondsWithoutSteering = 5;
static constexpr double secondsToReadWhy = 2;  // time to read why the crowd died
static constexpr float startFieldOfView = 60;
static constexpr float lengthTolerance = 0.01f;

RevUvoduzuMinigameManager::RevUvoduzuMinigameManager() {
    on([this](const MCTriggerEndGameEvent&) { TriggerEndGame(); });
}

void RevUvoduzuMinigameManager::SetGameSettings(const MiniGameSourceData& source) {
    _track = dynamic_cast<const RevUvoduzuSettings*>(source.BaseMiniGameSettings.get());
    if (!_track) throw Error("{} is no track", source.BaseMiniGameSettings.address());
    StandardRewardedMiniGameManager::SetGameSettings(source);
}

Task<> RevUvoduzuMinigameManager::LoadMiniGame() {
    BuildTrack();
    SerializeMissingRewardsFromMiniGame();
    const AssetReference& crowd =
        _characterTemplate.IsSet() ? _characterTemplate : _revUvoduzuGlobalSettings->CharacterTemplate;
    _player = &SpawnPart<RevUvoduzuPlayer>(crowd, *_tileStart->SpawnPoint);
    _player->Setup(*this);
    _startHalfHeight = _tileStart->Camera->halfHeight;
    cameraOffset = _player->object().position() - _tileStart->Camera->object().position();
    co_await seconds(secondsBeforeHud);
    ShowHud(TollmarkPanelIds::MINIGAME_REVUVODUZU_HUD);
}

// Builds the track from its tiles, and a separate chain of scenery of about the same length. The end tile is attached
// to the scenery, not to the last tile.
void RevUvoduzuMinigameManager::BuildTrack() {
    const RevUvoduzuGlobalSettings& catalogue = *_revUvoduzuGlobalSettings;
    const auto& entries = _track->LevelTiles;
    if (entries.size() < 2) throw Error("{} needs a start and an end", _track->address());
    const auto append = [this](const AssetReference& source, const RevUvoduzuTile& last) {
        auto& tile = SpawnPart<RevUvoduzuTile>(source, object());
        tile.AttachTo(*last.EndNode);
        return &tile;
    };

    _tileStart = &SpawnPart<RevUvoduzuTile_Start>(entries.front()->GetTilePrefab(catalogue), object());
    RevUvoduzuTile* tile = _tileStart.get();
    RevUvoduzuTile* scenery = &SpawnPart<RevUvoduzuTile>(catalogue.StartVisualTemplate, object());
    scenery->object().setPosition(scenery->object().position() + tile->EndNode->position() -
                                  scenery->EndNode->position());
    float bareLength = 0;
    int piece = -1;
    for (size_t i = 1; i + 1 < entries.size(); ++i) {
        tile = append(entries[i]->GetTilePrefab(catalogue), *tile);
        tile->LoadSettings(*entries[i]);
        for (bareLength += tile->Length(); bareLength > lengthTolerance; bareLength -= scenery->Length()) {
            piece = NextSceneryPiece(piece);
            scenery = append(catalogue.MiddleVisualTemplates.at(size_t(piece)), *scenery);
            if (scenery->Length() < lengthTolerance) throw Error("a piece of the scenery has no length");
        }
    }
    _tileEnd = &SpawnPart<RevUvoduzuTile_End>(entries.back()->GetTilePrefab(catalogue), object());
    _tileEnd->AttachTo(*scenery->EndNode);
    append(catalogue.EndVisualTemplate, *scenery);
}

// Returns the index of a random piece of scenery. Avoids repeating the previous piece if there are several.
int RevUvoduzuMinigameManager::NextSceneryPiece(int previous) const {
    const int count = int(_revUvoduzuGlobalSettings->MiddleVisualTemplates.size());
    if (count < 2) return 0;
    if (previous < 0) return GameRandom->NextInt(count);
    const int choice = GameRandom->NextInt(count - 1);
    return choice < previous ? choice : choice + 1;
}

// Does not hide the tutorial hand: in the player's very first game, the hand stays until they steer.
void RevUvoduzuMinigameManager::StartGame() {
    _gameStarted = true;
    _lastInteractionUsed = Game::current().realTime();
}

void RevUvoduzuMinigameManager::LateUpdate() {
    if (!_gameStarted || _cameraAnimating) return;
    _tileStart->Camera->object().setPosition(FollowingCameraPosition());
    CheckShowSoftReminder();
}

Vec3 RevUvoduzuMinigameManager::FollowingCameraPosition() const {
    Vec3 place = _player->object().position() - cameraOffset;
    const float middle = _tileStart->SpawnPoint->position().x, range = _player->XUnitRange();
    const float aside = (place.x - middle) / range;
    place.x = middle + std::copysign(_cameraXCurve.at(std::abs(aside)), aside) * range;
    return place;
}

// The camera is orthographic, so `fieldOfView` (in degrees) is converted to an equivalent zoom.
void RevUvoduzuMinigameManager::AnimateCamera(Vec3 target, float fieldOfView, float time) {
    const auto width = [](float degrees) { return std::tan(degrees * std::numbers::pi_v<float> / 360); };
    MoveCamera(target + _cameraTargetShift - cameraOffset,
               _startHalfHeight * width(fieldOfView) / width(startFieldOfView), time);
}

void RevUvoduzuMinigameManager::RestoreCamera(float time) { MoveCamera({}, _startHalfHeight, time); }

// Moves the camera to `goal`, or back to the crowd if `goal` is empty.
void RevUvoduzuMinigameManager::MoveCamera(std::optional<Vec3> goal, float halfHeight, float time) {
    WorldView& camera = *_tileStart->Camera;
    const Vec3 from = camera.object().position();
    const float heightFrom = camera.halfHeight / camera.magnification;
    camera.halfHeight = std::max(heightFrom, halfHeight);
    const auto move = [=, this](float share) {
        WorldView& view = *_tileStart->Camera;
        view.object().setPosition(lerp(from, goal ? *goal : FollowingCameraPosition(), share));
        view.magnification = view.halfHeight / lerp(heightFrom, halfHeight, share);
    };
    move(0);
    _cameraAnimating = true;
    _cameraMotion.stop();
    _cameraMotion = tween(*this, {time, Ease::InOutQuad}, 0.f, 1.f, move);
    _cameraMotion.then([this, halfHeight, staysAway = goal.has_value()] {
        _tileStart->Camera->halfHeight = halfHeight;
        _tileStart->Camera->magnification = 1;
        _cameraAnimating = staysAway;
    });
}

Vec2 RevUvoduzuMinigameManager::PrizesOnScreen() const {
    return _tileStart->Camera->toScreen(_player->IsDead() ? _player->object().position() : _tileEnd->ChestPosition());
}

void RevUvoduzuMinigameManager::CheckShowSoftReminder() {
    const double idle = Game::current().realTime() - _lastInteractionUsed;
    if (_ftueHandActive || _player->IsMovementPaused() || idle <= secondsWithoutSteering) return;
    _ftueHandActive = true;
    publish(JDTriggerFTUEHandEvent{.Start = true});
}

void RevUvoduzuMinigameManager::ResetFTUETimer() {
    _lastInteractionUsed = Game::current().realTime();
    if (std::exchange(_ftueHandActive, false)) publish(JDTriggerFTUEHandEvent{.Start = false});
}

void RevUvoduzuMinigameManager::AddGateToSummary(std::string_view label) { _gatesSummary += format("{}:", label); }

void RevUvoduzuMinigameManager::WumbleStartEnterChest() {
    ResetFTUETimer();
    _tileEnd->StartEnterChest();
}

void RevUvoduzuMinigameManager::WumbleEnterChest(int total) {
    _tileEnd->AddToChest(total);
    OnLanded(++_landed);
}

void RevUvoduzuMinigameManager::TriggerEndGame() {
    StandardRewardedMiniGameManager::TriggerEndGame();
    publish(RevUvoduzu::JDTriggerEndGameEvent());
    _tileEnd->OpenChest(_track->RewardProfile->GetAllReward(TotalPoints));
}

void RevUvoduzuMinigameManager::TriggerDeath() {
    ResetFTUETimer();  // hides the tutorial hand, because nobody is left to steer
    publish(RevUvoduzu::MCTriggerDeathEvent());
    run(IsLastTry() ? GiveUp() : Restart());
}

bool RevUvoduzuMinigameManager::IsLastTry() const { return SourceData.Deaths + 1 >= _revUvoduzuGlobalSettings->Tries; }

// Restarts the game, after giving the player time to read why the crowd died.
Task<> RevUvoduzuMinigameManager::Restart() {
    co_await seconds(secondsToReadWhy);
    MiniGameSourceData again = SourceData;
    ++again.Deaths;
    publish(LoadMiniGameEvent{.miniGameSourceData = std::move(again), .IgnoreMinigameConversion = true});
}

Task<> RevUvoduzuMinigameManager::GiveUp() {
    co_await seconds(secondsToReadWhy);
    publish(MCTriggerEndGameEvent());
}

Json RevUvoduzuMinigameManager::CreateMiniGameSummary() const {
    Json summary = StandardRewardedMiniGameManager::CreateMiniGameSummary();
    summary.set("RevUvoduzuGates", _gatesSummary);
    return summary;
}
