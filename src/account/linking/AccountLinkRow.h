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

// The row in the settings that links the saved game to the player's Google Play account, or unlinks it. If the account
// is already linked to another saved game, the player chooses between the two.
class AccountLinkRow : public Component {
public:
    // Updates the row. With `hasFailed`, its label says "No connection".
    void Refresh(bool hasFailed = false);
    void UI_GooglePlayLinkingButtonClicked();

protected:
    Ref<UILocLabelTextMesh> _name;
    Ref<SceneObject> _linkLook, _unlinkLook, _loadingLook;  // the button's states: link, unlink and loading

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
    // Set while the player chooses between two games: the token of the Google Play account, and the save of the game
    // that is linked to it.
    std::string _contestedToken;
    SaveData _otherGame;

    Inject<CloudSave> _cloudSave;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<Preferences> _preferences;
    InjectFromLevel<SystemUnlockingService> _unlocks;
};
