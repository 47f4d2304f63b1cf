#pragma once
#include "core/application/FromLevel.h"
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

// The row of the settings that links the game to the player's games account, or unlinks it. When that account has
// another game, it lets the player choose between the two.
class AccountLinkRow : public Component {
public:
    void Refresh(bool hasFailed = false);  // says so when the last tap has changed nothing
    void UI_GooglePlayLinkingButtonClicked();

protected:
    Ref<UILocLabelTextMesh> _name;
    Ref<SceneObject> _linkLook, _unlinkLook, _loadingLook;  // of the button: it links, unlinks, or waits

private:
    Task<> UpdateGoogleLinkState();
    void ShowOnly(const SceneObject* look);
    Task<> GooglePlayLinkingButtonClicked();
    Task<> Unlink();
    Task<> Link();
    Task<std::string> SignIn();
    Task<SaveData> LoadOtherGame(std::string token);
    struct KnownGame Known(const SaveData& save) const;
    Task<> SelectLocalSave();
    void SelectCloudSave();

    bool _isChangingLink = false;
    // While the player chooses between two games: the token of the games account, and the other game, which has that
    // account now.
    std::string _contestedToken;
    SaveData _otherGame;

    Inject<CloudSave> _cloudSave;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<Preferences> _preferences;
    FromLevel<SystemUnlockingService> _unlocks;
};
