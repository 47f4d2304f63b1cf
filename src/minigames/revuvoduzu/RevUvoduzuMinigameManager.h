#pragma once
#include "engine/animation/tween.h"
#include "engine/math/curve.h"
#include "minigames/revuvoduzu/RevUvoduzuSettings.h"
#include "minigames/rewarded/StandardRewardedMiniGameManager.h"

class RevUvoduzuPlayer;
class RevUvoduzuTile;
class RevUvoduzuTile_End;
class RevUvoduzuTile_Start;

// Runs one game of the crowd runner: lays the track, follows the crowd with the camera, and ends the game in the chest
// or starts it again. Tiles, scenery and crowd are its children.
class RevUvoduzuMinigameManager : public StandardRewardedMiniGameManager {
public:
    RevUvoduzuMinigameManager();
    MiniGameTypes MiniGameType() const override { return MiniGameTypes::RevUvoduzu; }
    void SetGameSettings(const MiniGameSourceData& source) override;
    Task<> LoadMiniGame() override;
    void StartGame() override;
    void TriggerEndGame() override;
    void TriggerDeath();  // after a few, the game ends and pays what is owed
    bool IsLastTry() const;

    bool GameStarted() const { return _gameStarted; }
    const RevUvoduzuSettings& Track() const { return *_track; }
    RevUvoduzuPlayer& Player() const { return *_player; }
    Vec2 PrizesOnScreen() const;  // the chest, or where the crowd was lost
    Event<int> OnLanded;          // so many are in the chest by now

    void NoteHandShown() { _ftueHandActive = true; }  // by the HUD, in the first run ever
    void ResetFTUETimer();                            // the player is at it: no hand for a while

    void AddGateToSummary(std::string_view label);
    void WumbleStartEnterChest();
    void WumbleEnterChest(int total);

    // The camera leaves the crowd for a place, and comes back.
    void AnimateCamera(Vec3 target, float fieldOfView, float time);
    void RestoreCamera(float time);

protected:
    void LateUpdate() override;
    Json CreateMiniGameSummary() const override;

    Asset<RevUvoduzuGlobalSettings> _revUvoduzuGlobalSettings;
    AssetReference _characterTemplate;  // if it is not that of the settings
    Curve _cameraXCurve;                // from the crowd's way aside to the camera's, in shares of XUnitRange
    Vec3 _cameraTargetShift;            // the crowd is followed low in the picture; a target belongs in its middle

private:
    Task<> Restart();
    Task<> GiveUp();
    void BuildTrack();
    int NextSceneryPiece(int previous) const;
    Vec3 FollowingCameraPosition() const;
    void MoveCamera(std::optional<Vec3> goal, float halfHeight, float time);
    void CheckShowSoftReminder();

    const RevUvoduzuSettings* _track = nullptr;
    Ref<RevUvoduzuTile_Start> _tileStart;
    Ref<RevUvoduzuTile_End> _tileEnd;
    Ref<RevUvoduzuPlayer> _player;
    std::string _gatesSummary;
    Vec3 cameraOffset;  // from the camera to the crowd
    float _startHalfHeight = 0;
    int _landed = 0;
    Motion _cameraMotion;
    double _lastInteractionUsed = 0;
    bool _gameStarted = false, _ftueHandActive = false, _cameraAnimating = false;
};
