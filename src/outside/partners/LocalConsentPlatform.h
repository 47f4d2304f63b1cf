#pragma once
#include "engine/base/scope.h"
#include "outside/ConsentPlatform.h"

class MockPlatformDialog;
class Preferences;
class SimulatedFaults;

// Stands in for the consent platform. Update makes the consent form required if the debug geography is EEA, and not
// required otherwise. The form appears in a MockPlatformDialog, and the preferences store the player's answer. The
// operation names in SimulatedFaults are "UpdateConsent" and "LoadConsentForm".
class LocalConsentPlatform : public LivingObject, public IConsentPlatform {
public:
    static constexpr const char *RequiredKey = "cmp:required", *AnswerKey = "cmp:consent";

    bool IsKnownAsNotRequired() const override;
    Task<std::optional<ConsentError>> Update(std::optional<CmpDebugSettings> debugSettings) override;
    Task<std::optional<ConsentError>> LoadAndShowConsentFormIfRequired() override;
    bool IsFormShown() const override { return _form.running(); }

private:
    Inject<SimulatedFaults> _faults;
    Inject<MockPlatformDialog> _dialog;
    Inject<Preferences> _preferences;
    Task<int> _form;
};
