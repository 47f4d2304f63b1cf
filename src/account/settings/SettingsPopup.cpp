#include <algorithm>
#include <cmath>
#include <utility>

#include "account/PageSettings.h"
#include "account/api/AccountPanelIds.h"
#include "account/linking/AccountLinkRow.h"
#include "account/reminders/PushNotificationService.h"
#include "ads/api/IAdsService.h"
#include "analytics/api/SettingsAnalyticEvents.h"
#include "core/GameVersion.h"
#include "core/save/IPlayerDataService.h"
#include "core/util/Flags.h"
#include "core/util/OpenURL.h"
#include "core/util/SavePreferences.h"
#include "engine/animation/motions.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/toggle.h"
#include "engine/platform/clipboard.h"
#include "engine/platform/events.h"
#include "engine/scene/prefab.h"
#include "localisation/LocManager.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "shop/api/OfferMessages.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/SubscriptionService.h"
#include "ui/panels/UIPanel.h"
#include "ui/panels/UIPanelService.h"

namespace {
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

// The main settings popup: volume sliders, toggles, the player's id, and buttons that open the other settings popups.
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

    // The settings that the player may have changed since the popup opened.
    ModificationsType _modificationsMade = ModificationsType::None;

    Asset<PageSettings> _pages{PageSettings::Address};
    Inject<HapticsService> _hapticsService;
    Inject<SubscriptionService> _subscriptions;
    Inject<IAdsService> _adsService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<Preferences> _preferences;
    Inject<PushNotificationService> _pushNotificationService;
};
}  // namespace

CONTENT(SettingsPopup, BASE(UIPanel_Popup), _sfxVolumeSlider, _musicVolumeSlider, _hapticsToggle,
        _pushNotificationsToggle, _subscriptionButton, _subscriptionButtonTextDisplay, _subscribedText,
        _unsubscribedText, _playerIdText, _copyText, _notificationsText, _buildVersionText, _accountLink,
        ACTION(UI_OpenCredits), ACTION(UI_PrivacyPolicyClicked), ACTION(UI_TermsOfServiceClicked),
        ACTION(UI_LanguageSelectClicked), ACTION(UI_ShowSubscriptionSettings), ACTION(UI_DataCollectionSupportClicked),
        ACTION(UI_CopyPlayerIdClicked))

void SettingsPopup::OnInit() {
    _buildVersionText->setText("v" + GameVersion::VersionString());
    on(_sfxVolumeSlider->onChanged,
       [this](float volume) { OnVolumeMoved(ModificationsType::SFXVolume, StoredVolume("sfxVol"), volume); });
    on(_musicVolumeSlider->onChanged,
       [this](float volume) { OnVolumeMoved(ModificationsType::MusicVolume, StoredVolume("musicVol"), volume); });
    on(_hapticsToggle->onChanged, &SettingsPopup::ToggleHaptics);
    on(_pushNotificationsToggle->onChanged, [this](bool isOn) { run(TogglePushNotifications(isOn)); });
    on([this](const SubscriptionUpdatedEvent&) { RefreshSubscriptionElements(); });
    on([this](const ProgramFocused& program) {
        // Permissions may have changed while the game was in the background.
        if (program.focused && IsShown()) Refresh();
    });
}

void SettingsPopup::OnShowCalled() {
    _modificationsMade = ModificationsType::None;
    _playerIdText->Set({LocID("Settings_PlayerId"), {_playerDataService->GetPlayerId()}});
    Refresh();
    _accountLink->Refresh();
}

void SettingsPopup::OnHidden() {
    if (std::exchange(_modificationsMade, ModificationsType::None) == ModificationsType::None) return;
    SavePreferences(*_preferences);
    publish(SettingsModificationAnalyticEvent{BuildSettingsEvent(ModificationsType::All)});
}

void SettingsPopup::Refresh() {
    _sfxVolumeSlider->setSilently(StoredVolume("sfxVol"));
    _musicVolumeSlider->setSilently(StoredVolume("musicVol"));
    _hapticsToggle->setSilently(HapticsService::HapticsEnabled());
    _pushNotificationsToggle->setSilently(NotificationsAreOn());
    _notificationsText->Set(LocID("Settings_Notifications"));
    _copyText->Set(LocID("Settings_Copy"));
    RefreshSubscriptionElements();
}

void SettingsPopup::RefreshSubscriptionElements() {
    const bool owned = _subscriptions->HasPurchasedAdFreeIAP();
    _subscriptionButton->object().setActive(_subscriptions->HasPurchasedSubscription() ||
                                            _subscriptions->SellsAdFreeSubscription());
    _subscriptionButton->setInteractable(owned);
    const bool hasNoAds = owned || _adsService->CheckHasRemovedAds();  // ads may also be removed by a gift
    _subscriptionButtonTextDisplay->Set(hasNoAds ? _subscribedText : _unsubscribedText);
}

float SettingsPopup::StoredVolume(const char* preference) const { return _preferences->getFloat(preference, 1); }

void SettingsPopup::OnVolumeMoved(ModificationsType kind, float stored, float volume) {
    if (std::abs(volume - stored) > 1e-6f * std::max(volume, stored)) OnMadeModification(kind);
}

void SettingsPopup::ToggleHaptics(bool isOn) {
    if (isOn != HapticsService::HapticsEnabled()) {
        _hapticsService->ToggleHaptics(isOn);
        OnMadeModification(ModificationsType::HapticsToggle);
    }
    if (isOn) HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

bool SettingsPopup::NotificationsAreOn() const {
    return _pushNotificationService->AreNotificationPermissionsEnabled() &&
           _pushNotificationService->NotificationsEnabled();
}

Task<> SettingsPopup::TogglePushNotifications(bool isOn) {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    if (isOn == NotificationsAreOn()) co_return;
    co_await _pushNotificationService->TryToggleNotificationsEnabled(isOn);
    if (isOn == NotificationsAreOn()) {
        OnMadeModification(ModificationsType::PushNotificationsToggle);
    } else {
        _pushNotificationsToggle->setSilently(!isOn);
        _notificationsText->Set(LocID("Settings_NoNotifications"));
    }
}

void SettingsPopup::OnMadeModification(ModificationsType kind) {
    _modificationsMade |= kind;
    publish(BuildSettingsEvent(kind));
}

SettingsUpdatedEvent SettingsPopup::BuildSettingsEvent(ModificationsType kinds) const {
    using enum ModificationsType;
    SettingsUpdatedEvent settings;
    if (Contains(kinds, MusicVolume)) settings.MusicVol = _musicVolumeSlider->value();
    if (Contains(kinds, SFXVolume)) settings.SFXVol = _sfxVolumeSlider->value();
    if (Contains(kinds, HapticsToggle)) settings.Haptic = HapticsService::HapticsEnabled();
    if (Contains(kinds, PushNotificationsToggle)) settings.Notifications = NotificationsAreOn();
    if (Contains(kinds, LanguageChange)) settings.Language = enumName(LocManager::CurrentLanguage());
    return settings;
}

void SettingsPopup::UI_OpenCredits() { PanelService().Show(TollmarkPanelIds::POPUP_CREDITS); }

void SettingsPopup::UI_ShowSubscriptionSettings() {
    PanelService().Show(TollmarkPanelIds::POPUP_SETTINGS_SUBSCRIPTION);
}

void SettingsPopup::UI_PrivacyPolicyClicked() {
    OpenURL(_pages->Privacy);
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void SettingsPopup::UI_LanguageSelectClicked() {
    _modificationsMade |= ModificationsType::LanguageChange;
    PanelService().Show(TollmarkPanelIds::POPUP_LANGUAGE_SETTINGS);
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void SettingsPopup::UI_DataCollectionSupportClicked() {
    PanelService().Show(TollmarkPanelIds::POPUP_DATATRACKING_SETTINGS);
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void SettingsPopup::UI_CopyPlayerIdClicked() {
    publish(CopyToClipboard{_playerDataService->GetPlayerId()});
    _copyText->Set(LocID("Settings_Copied"));
    punchScale(*this, _playerIdText->object(), {.by = {0.08f, 0.08f, 0}});
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}
