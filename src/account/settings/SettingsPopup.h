#pragma once
#include "account/PageSettings.h"
#include "core/text/LocID.h"
#include "core/util/Flags.h"
#include "engine/base/scope.h"
#include "ui/panels/UIPanel.h"

class AccountLinkRow;
class Button;
class HapticsService;
class IPlayerDataService;
class Label;
class Preferences;
class PushNotificationService;
class Slider;
class SubscriptionService;
class Toggle;
class UILocLabelTextMesh;
struct SettingsUpdatedEvent;

enum class ModificationsType {
    None = 0,
    SFXVolume = 1,
    MusicVolume = 2,
    HapticsToggle = 4,
    PushNotificationsToggle = 8,
    LanguageChange = 16,
    All = -1
};
FLAGS(ModificationsType)

// The volumes and switches, who the player is, and the way to everything else about the account.
class SettingsPopup : public UIPanel_Popup {
public:
    void UI_OpenCredits();
    void UI_PrivacyPolicyClicked();
    void UI_TermsOfServiceClicked() { UI_PrivacyPolicyClicked(); }
    void UI_LanguageSelectClicked();
    void UI_ShowSubscriptionSettings();
    void UI_DataCollectionSupportClicked();
    void UI_CopyPlayerIdClicked();

protected:
    void OnInit() override;
    void OnShowCalled() override;
    void OnHidden() override;

    Ref<Slider> _sfxVolumeSlider, _musicVolumeSlider;
    Ref<Toggle> _hapticsToggle, _pushNotificationsToggle;
    Ref<Button> _subscriptionButton;
    Ref<UILocLabelTextMesh> _subscriptionButtonTextDisplay, _playerIdText, _copyText, _notificationsText;
    LocID _subscribedText, _unsubscribedText;
    Ref<Label> _buildVersionText;
    Ref<AccountLinkRow> _accountLink;

private:
    float StoredVolume(const char* preference) const;
    void OnVolumeMoved(ModificationsType kind, float stored, float volume);
    void ToggleHaptics(bool isOn);
    Task<> TogglePushNotifications(bool isOn);
    bool NotificationsAreOn() const;
    void OnMadeModification(ModificationsType kind);
    SettingsUpdatedEvent BuildSettingsEvent(ModificationsType kinds) const;
    void Refresh();
    void RefreshSubscriptionElements();

    ModificationsType _modificationsMade = ModificationsType::None;  // since it was shown

    Asset<PageSettings> _pages{PageSettings::Address};
    Inject<HapticsService> _hapticsService;
    Inject<SubscriptionService> _subscriptions;
    Inject<IPlayerDataService> _playerDataService;
    Inject<Preferences> _preferences;
    Inject<PushNotificationService> _pushNotificationService;
};
