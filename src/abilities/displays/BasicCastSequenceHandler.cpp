#include "abilities/displays/CastHandler.h"
#include "engine/base/log.h"

namespace {
// The Wumble casts once. The signals of its clip give the times.
class BasicCastSequenceHandler : public CastHandler {
    PriorityRanking Priority() const override { return PriorityRanking::Low; }
    PriorityRanking GetResolvingPriority(const AbilityDisplay&) const override { return PriorityRanking::Medium; }
    const CastSettings& Settings() const override { return _settings; }

    Task<> Perform(Caster caster, AbilityDisplay display, bool canResolve) override {
        AnimatorSignals& signals = caster.Signals;
        if (canResolve)
            signals.On(_settings.ResolveResultsSignal, [result = display.Result.get()] { result->Resolve(); });
        Cast(caster);
        Seconds limit(_settings.SequenceTimeoutDuration);
        co_await until([&] { return signals.Heard(_settings.SequenceCompleteSignal) || limit.over(); });
        ReportIfMissed(signals, _settings.ResolveResultsSignal, "resolve");
        ReportIfMissed(signals, _settings.SequenceCompleteSignal, "complete");
    }

    static void ReportIfMissed(const AnimatorSignals& signals, const Asset<AnimationEventID>& signal,
                               const char* role) {
        if (signals.Heard(signal)) return;
        logError(
            "[BasicCastSequenceHandler] Triggered the cast animation sequence, but didn't receive the {} signal '{}'",
            role, signal.name());
    }

    const BasicCastSequenceSettings& _settings = SettingsOf<BasicCastSequenceSettings>();
};
}  // namespace

CONTENT(BasicCastSequenceHandler)
