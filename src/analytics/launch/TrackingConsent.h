#pragma once
#include "core/util/KeyedPlayerPrefs.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

ENUM(TrackingConsentState, Unknown, Restricted, Denied, Authorized)

class IConfirmationDialog {
public:
    virtual bool ShowDialog(Callback<> confirm, Callback<> decline) = 0;  // returns false if the dialog cannot be shown

protected:
    ~IConfirmationDialog() = default;
};

// Stores whether the player may be tracked, and asks them if the stored state is Unknown. If nothing is stored, the
// state is Denied. Unused in this game, which asks for consent to analytics instead.
class TrackingConsent : public Component {
public:
    static constexpr const char* RESULT_PREF_KEY = "NB_PRIV_CONSENT_RESULT";

    Ref<IConfirmationDialog> inGamePrompt;
    Ref<IKeyedData> keyedDataContainer;  // where the answer is stored; if null, the preferences are used

    // Calls `onState` immediately, or once the player has answered.
    void PollTrackingConsent(Callback<TrackingConsentState> onState);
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
