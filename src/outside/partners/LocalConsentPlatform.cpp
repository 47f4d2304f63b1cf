#include "outside/partners/LocalConsentPlatform.h"

#include "engine/base/log.h"
#include "engine/canvas/texts.h"
#include "engine/storage/preferences.h"
#include "outside/SimulatedFaults.h"
#include "outside/dialog/MockPlatformDialog.h"

bool LocalConsentPlatform::IsKnownAsNotRequired() const { return _preferences->getInt(RequiredKey, 1) == 0; }

Task<std::optional<ConsentError>> LocalConsentPlatform::Update(std::optional<CmpDebugSettings> debugSettings) {
    if (!co_await _faults->Answers("UpdateConsent")) co_return ConsentError{2, "The server cannot be reached"};
    _preferences->setInt(RequiredKey, debugSettings && debugSettings->DebugGeography == CmpDebugGeography::EEA);
    co_return std::nullopt;
}

Task<std::optional<ConsentError>> LocalConsentPlatform::LoadAndShowConsentFormIfRequired() {
    if (IsKnownAsNotRequired() || _preferences->has(AnswerKey)) co_return std::nullopt;
    if (!co_await _faults->Answers("LoadConsentForm")) co_return ConsentError{1, "The form cannot be loaded"};
    const Texts& texts = Texts::current();
    _form = _dialog->Ask({.Title = texts("Sheet_ConsentTitle"),
                          .Text = texts("Sheet_Consent"),
                          .Buttons = {texts("Sheet_Agree"), texts("Sheet_Disagree")}});
    _preferences->setInt(AnswerKey, co_await _form == 0);
    if (const Result<> saved = _preferences->save(); !saved) logError("{}", saved.error);
    co_return std::nullopt;
}
