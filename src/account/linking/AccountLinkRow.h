#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/save/data/SaveData.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class CloudSave;
class ConfigService;
class IPlayerDataService;
class ITimeService;
class Preferences;
class SystemUnlockingService;
class UILocLabelTextMesh;

// The row of the settings that links the game to the player's games account, or unlinks it. If that account is linked
// to another game, the player chooses between the two games.
class AccountLinkRow : public Component {
public:
    // `hasFailed` says that the last tap has changed nothing. The row then says "No connection".
    void Refresh(bool hasFailed = false);
    void UI_GooglePlayLinkingButtonClicked();

protected:
    Ref<UILocLabelTextMesh> _name;
    Ref<SceneObject> _linkLook, _unlinkLook, _loadingLook;  // the button's looks when it links, unlinks or waits

private:
    Task<> UpdateGoogleLinkState();
    void ShowOnly(const SceneObject* look);
    Task<> GooglePlayLinkingButtonClicked();
    Task<> Unlink();
    Task<> Link();
    Task<std::string> SignIn();
    Task<SaveData> LoadOtherGame(std::string token);
    struct SavedGameSummary Summarize(const SaveData& save) const;
    Task<> SelectLocalSave();
    void SelectCloudSave();

    bool _isChangingLink = false;
    // While the player chooses between two games, these hold the token of the games account, and the other game, which
    // is linked to that account now.
    std::string _contestedToken;
    SaveData _otherGame;

    Inject<CloudSave> _cloudSave;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<Preferences> _preferences;
    InjectFromLevel<SystemUnlockingService> _unlocks;
};
