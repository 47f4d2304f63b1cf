#pragma once
#include "engine/animation/tween.h"
#include "engine/math/curve.h"
#include "minigames/revuvoduzu/RevUvoduzuSettings.h"
#include "minigames/rewarded/StandardRewardedMiniGameManager.h"

class RevUvoduzuPlayer;
class RevUvoduzuTile;
class RevUvoduzuTile_End;
class RevUvoduzuTile_Start;

// Runs a game of the crowd runner: builds the track, follows the crowd with the camera, and ends or restarts the game.
// Tiles, scenery and crowd are spawned below its object.
class RevUvoduzuMinigameManager : public StandardRewardedMiniGameManager {
public:
    RevUvoduzuMinigameManager();
    MiniGameTypes MiniGameType() const override { return MiniGameTypes::RevUvoduzu; }
    void SetGameSettings(const MiniGameSourceData& source) override;
    Task<> LoadMiniGame() override;
    void StartGame() override;
    void TriggerEndGame() override;
    void TriggerDeath();  // restarts the game or, after the last try, ends it and pays the prizes
    bool IsLastTry() const;

    bool GameStarted() const { return _gameStarted; }
    const RevUvoduzuSettings& Track() const { return *_track; }
    RevUvoduzuPlayer& Player() const { return *_player; }
    Vec2 PrizesOnScreen() const;  // screen position of the chest, or of the crowd if it died
    Event<int> OnLanded;          // raised for each unit that lands in the chest, with the number so far

    void NoteHandShown() { _ftueHandActive = true; }  // called by the HUD in the player's very first game
    void ResetFTUETimer();                            // hides the tutorial hand for at least a few seconds

    void AddGateToSummary(std::string_view label);
    void WumbleStartEnterChest();
    void WumbleEnterChest(int total);

    // AnimateCamera moves the camera from the crowd to `target`, and RestoreCamera moves it back.
    void AnimateCamera(Vec3 target, float fieldOfView, float time);
    void RestoreCamera(float time);

protected:
    void LateUpdate() override;
    Json CreateMiniGameSummary() const override;

    Asset<RevUvoduzuGlobalSettings> _revUvoduzuGlobalSettings;
    // If set, overrides the CharacterTemplate of the settings.
    AssetReference _characterTemplate;
    Curve _cameraXCurve;      // maps the crowd's sideways offset to the camera's, both as fractions of XUnitRange
    Vec3 _cameraTargetShift;  // offset that centres a camera target on screen; the crowd is normally shown lower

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
    Vec3 cameraOffset;  // offset from the camera to the crowd
    float _startHalfHeight = 0;
    int _landed = 0;
    Motion _cameraMotion;
    double _lastInteractionUsed = 0;
    bool _gameStarted = false, _ftueHandActive = false, _cameraAnimating = false;
};
