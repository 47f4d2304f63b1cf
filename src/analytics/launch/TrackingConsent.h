#pragma once
#include "core/util/KeyedPlayerPrefs.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

ENUM(TrackingConsentState, Unknown, Restricted, Denied, Authorized)

class IConfirmationDialog {
public:
    virtual bool ShowDialog(Callback<> confirm, Callback<> decline) = 0;  // false if the dialog cannot be shown

protected:
    ~IConfirmationDialog() = default;
};

// Keeps whether the player may be tracked, and asks them while that is unknown. A device that has no stored answer
// counts as Denied. No scene of this game uses this component: the game asks for consent to analytics instead.
class TrackingConsent : public Component {
public:
    static constexpr const char* RESULT_PREF_KEY = "NB_PRIV_CONSENT_RESULT";

    Ref<IConfirmationDialog> inGamePrompt;
    Ref<IKeyedData> keyedDataContainer;  // keeps the answer; by default, the preferences do

    void PollTrackingConsent(Callback<TrackingConsentState> onState);  // calls `onState` at once, or after the answer
    TrackingConsentState GetConsentState();
    void RequestConsent();
    void ConfirmTracking() { KeyedData().WriteKey(RESULT_PREF_KEY, int(TrackingConsentState::Authorized)); }
    void DeclineTracking() { KeyedData().WriteKey(RESULT_PREF_KEY, int(TrackingConsentState::Denied)); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    IKeyedData& KeyedData() { return keyedDataContainer ? *keyedDataContainer : _preferences; }
    Task<> DetermineConsent();

    KeyedPlayerPrefs _preferences;
    std::vector<Callback<TrackingConsentState>> _waiting;
    bool _isEnabled = false;
    Task<> _determination;
};
