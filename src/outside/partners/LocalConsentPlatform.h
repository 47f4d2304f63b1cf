#pragma once
#include "engine/base/scope.h"
#include "outside/ConsentPlatform.h"

class MockPlatformDialog;
class Preferences;
class SimulatedFaults;

// Stands in for the consent platform. The form is required only in the geography EEA, and appears in a
// MockPlatformDialog. The preferences keep whether the form is required and what the player has answered. In
// SimulatedFaults, the operations are called "UpdateConsent" and "LoadConsentForm".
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
