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
    Ref<SceneObject> _googlePlayLinkedGroup;     // offers to link
    Ref<SceneObject> _googlePlayNotLinkedGroup;  // offers to unlink
    Ref<SceneObject> _googlePlayLoadingGroup;

private:
    Task<> UpdateGoogleLinkState();
    void ShowOnly(const SceneObject* group);
    Task<> GooglePlayLinkingButtonClicked();
    Task<> Unlink();
    Task<> Link();
    Task<std::string> SignIn();
    Task<SaveData> LoadOtherGame(std::string token);
    struct KnownGame Known(const SaveData& save) const;
    Task<> SelectLocalSave();
    void SelectCloudSave();

    bool _isChangingLink = false;
    std::string _contestedToken;  // while the player chooses
    SaveData _otherGame;          // that it leads to

    Inject<CloudSave> _cloudSave;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<Preferences> _preferences;
    FromLevel<SystemUnlockingService> _unlocks;
};
