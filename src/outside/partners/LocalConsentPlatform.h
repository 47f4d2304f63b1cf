#pragma once
#include "engine/base/scope.h"
#include "outside/ConsentPlatform.h"

class OutsideFaults;
class PlainSheet;
class Preferences;

// Stands in for the consent platform. The form is required only in the geography EEA, and appears on the plain sheet.
// The preferences keep whether the form is required and what the player has answered. In OutsideFaults, the operations
// are called "UpdateConsent" and "LoadConsentForm".
class LocalConsentPlatform : public Living, public IConsentPlatform {
public:
    static constexpr const char *RequiredKey = "cmp:required", *AnswerKey = "cmp:consent";

    bool IsKnownAsNotRequired() const override;
    Task<std::optional<FormError>> Update(std::optional<CmpDebugSettings> debugSettings) override;
    Task<std::optional<FormError>> LoadAndShowConsentFormIfRequired() override;
    bool IsFormShown() const override { return _form.running(); }

private:
    Inject<OutsideFaults> _faults;
    Inject<PlainSheet> _sheet;
    Inject<Preferences> _preferences;
    Task<int> _form;
};
