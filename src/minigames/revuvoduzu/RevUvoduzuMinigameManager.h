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
// or starts it again. Tiles, scenery and crowd are objects below it.
class RevUvoduzuMinigameManager : public StandardRewardedMiniGameManager {
public:
    RevUvoduzuMinigameManager();
    MiniGameTypes MiniGameType() const override { return MiniGameTypes::RevUvoduzu; }
    void SetGameSettings(const MiniGameSourceData& source) override;
    Task<> LoadMiniGame() override;
    void StartGame() override;
    void TriggerEndGame() override;
    void TriggerDeath();  // starts the game again or, after the last try, ends the game and pays the prizes
    bool IsLastTry() const;

    bool GameStarted() const { return _gameStarted; }
    const RevUvoduzuSettings& Track() const { return *_track; }
    RevUvoduzuPlayer& Player() const { return *_player; }
    Vec2 PrizesOnScreen() const;  // the place of the chest, or where the crowd was lost
    Event<int> OnLanded;          // raised with the number of units in the chest so far

    void NoteHandShown() { _ftueHandActive = true; }  // called by the HUD, in the first run ever
    void ResetFTUETimer();                            // hides the hand, and keeps it away for some seconds

    void AddGateToSummary(std::string_view label);
    void WumbleStartEnterChest();
    void WumbleEnterChest(int total);

    // These move the camera from the crowd to a place, and back to the crowd.
    void AnimateCamera(Vec3 target, float fieldOfView, float time);
    void RestoreCamera(float time);

protected:
    void LateUpdate() override;
    Json CreateMiniGameSummary() const override;

    Asset<RevUvoduzuGlobalSettings> _revUvoduzuGlobalSettings;
    // If set, replaces the prefab of the settings.
    AssetReference _characterTemplate;
    Curve _cameraXCurve;      // how far aside the camera is, by how far aside the crowd is; shares of XUnitRange
    Vec3 _cameraTargetShift;  // brings a target to the middle of the picture; the crowd runs lower in it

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
    Vec3 cameraOffset;  // the way from the camera to the crowd
    float _startHalfHeight = 0;
    int _landed = 0;
    Motion _cameraMotion;
    double _lastInteractionUsed = 0;
    bool _gameStarted = false, _ftueHandActive = false, _cameraAnimating = false;
};
