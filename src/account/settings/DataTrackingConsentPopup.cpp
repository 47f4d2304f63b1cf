#include <algorithm>
#include <utility>

#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "analytics/api/ConsentState.h"
#include "analytics/api/SettingsAnalyticEvents.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/DebugPassword.h"
#include "core/text/LetterCase.h"
#include "engine/canvas/button.h"
#include "engine/canvas/text_field.h"
#include "engine/scene/prefab.h"
#include "engine/storage/preferences.h"
#include "localisation/LocManager.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "shop/purchases/PurchaseRestorer.h"
#include "shop/purchases/SubscriptionService.h"
#include "ui/panels/UIPanel.h"
#include "ui/panels/UIPanelService.h"

namespace {
// Lets the player opt in or out of data collection, and delete their data. Opting out and deleting need confirmation.
// The text field that confirms a deletion also accepts the debug password.
class DataTrackingConsentPopup : public UIPanel_Popup {
public:
    void UI_OptInOutOfDataCollectionClicked();
    void UI_DataConsentAgreeClicked();
    void UI_DeleteAccountRequestClicked();
    void UI_ManageSubscription() { PanelService().Show(TollmarkPanelIds::POPUP_SETTINGS_SUBSCRIPTION); }
    void UI_DataDeletionRequestConfirmationClicked();
    void UI_Leave() override;  // closes the open confirmation if there is one, otherwise the popup
    void UI_RestorePurchases() { run(_purchaseRestorer->RestorePurchases()); }

protected:
    void OnInit() override;
    void OnShowCalled() override;
    void OnHideCalled() override { TakeDebugPassword(); }

    Ref<UILocLabelTextMesh> _optInOutButtonText, _popupDeleteDataConfirmationBodyText;
    Ref<TextField> _dataDeletionConfirmTextInputField;
    Ref<SceneObject> _restorePurchasesButton, _popupInOptOutConfirmation, _popupDeleteDataConfirmation;
    // Shown only to subscribers: a note that deleting the data does not cancel the subscription, and a button to manage
    // the subscription.
    std::vector<Ref<SceneObject>> _whileSubscribed;
    Ref<Button> _popupDeleteDataConfirmationConfirmButton;

private:
    bool IsConsentGiven() const { return _currentConsentVal == ConsentState::ConsentGiven; }
    void Refresh() { _optInOutButtonText->Set(LocID(IsConsentGiven() ? "Data_OptOut" : "Data_OptIn")); }
    void OnConfirmTextInputModified(const std::string& input);
    void TakeDebugPassword();

    ConsentState _currentConsentVal{};
    std::string _currentInput;
    std::vector<std::string> _allApplicableConfirmTexts;  // the word that confirms a deletion, in every language

    Inject<PurchaseRestorer> _purchaseRestorer;
    Inject<SubscriptionService> _subscriptions;
    Inject<IPlayerDataService> _playerDataService;
    Inject<Preferences> _preferences;
};

void DataTrackingConsentPopup::OnInit() {
    on(_dataDeletionConfirmTextInputField->onChanged, &DataTrackingConsentPopup::OnConfirmTextInputModified);
    for (int i = 0; i < LocLanguagesCount; ++i)
        _allApplicableConfirmTexts.push_back(LocManager::GetTextViaLocHashID(LocID("Data_Word"), LocLanguages(i)));
}

void DataTrackingConsentPopup::OnShowCalled() {
    for (const auto& part : {_popupInOptOutConfirmation, _popupDeleteDataConfirmation, _restorePurchasesButton})
        part->setActive(false);
    _currentConsentVal = ConsentState(_preferences->getInt(DataConsentKey));
    Refresh();
}

void DataTrackingConsentPopup::UI_OptInOutOfDataCollectionClicked() {
    if (IsConsentGiven())
        _popupInOptOutConfirmation->setActive(true);
    else
        UI_DataConsentAgreeClicked();
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void DataTrackingConsentPopup::UI_DataConsentAgreeClicked() {
    const bool optsIn = !IsConsentGiven();
    _currentConsentVal = optsIn ? ConsentState::ConsentGiven : ConsentState::ConsentDeclined;
    publish(DataComplianceModifiedAnalyticEvent{optsIn ? DataComplianceStateType::OptedIn
                                                       : DataComplianceStateType::OptedOut});
    if (!optsIn) UI_Leave();
    Refresh();
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void DataTrackingConsentPopup::UI_DeleteAccountRequestClicked() {
    _popupDeleteDataConfirmation->setActive(true);
    _dataDeletionConfirmTextInputField->setSilently("");
    const bool isSubscribed = _subscriptions->HasPurchasedSubscription();
    for (const Ref<SceneObject>& each : _whileSubscribed) each->setActive(isSubscribed);
    _popupDeleteDataConfirmationBodyText->Set({LocID("Data_DeleteBody"), {LocID("Data_Word")}});
    _popupDeleteDataConfirmationConfirmButton->setInteractable(false);
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void DataTrackingConsentPopup::OnConfirmTextInputModified(const std::string& input) {
    _currentInput = input;
    _popupDeleteDataConfirmationConfirmButton->setInteractable(std::ranges::any_of(
        _allApplicableConfirmTexts, [&](const std::string& word) { return EqualsIgnoringCase(input, word); }));
}

void DataTrackingConsentPopup::UI_DataDeletionRequestConfirmationClicked() {
    _currentConsentVal = ConsentState::ConsentDeclined;
    publish(DataComplianceModifiedAnalyticEvent{DataComplianceStateType::DataDeleteRequested});
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    publish(UIShowIAPPurchaseInProgressPopupEvent());  // blocks the screen until the game quits
    run(_playerDataService->ClearData());
}

void DataTrackingConsentPopup::UI_Leave() {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    TakeDebugPassword();
    for (const auto& confirmation : {_popupDeleteDataConfirmation, _popupInOptOutConfirmation}) {
        if (confirmation->active()) return confirmation->setActive(false);
    }
    UI_ClosePopup_Confirm();
}

void DataTrackingConsentPopup::TakeDebugPassword() {
    const std::string typed = std::exchange(_currentInput, "");
    if (!DebugPassword::IsWanted() || !EqualsIgnoringCase(typed, *DebugPassword::Wanted)) return;
    *_playerDataService->Section<DebugPassword>() = *DebugPassword::Wanted;
    publish(SaveGameEvent{.ForceSave = true, .Source = "UI_CloseButtonClicked"});
}
}  // namespace

CONTENT(DataTrackingConsentPopup, BASE(UIPanel_Popup), _optInOutButtonText, _dataDeletionConfirmTextInputField,
        _restorePurchasesButton, _popupInOptOutConfirmation, _popupDeleteDataConfirmation,
        _popupDeleteDataConfirmationBodyText, _whileSubscribed, _popupDeleteDataConfirmationConfirmButton,
        ACTION(UI_OptInOutOfDataCollectionClicked), ACTION(UI_DataConsentAgreeClicked),
        ACTION(UI_DeleteAccountRequestClicked), ACTION(UI_DataDeletionRequestConfirmationClicked),
        ACTION(UI_ManageSubscription), ACTION(UI_RestorePurchases))
