#include "abilities/displays/CastAnimationHandler.h"

namespace {
// Plays the Wumble's cast animation once. Animation events mark the moment of impact and the end of the animation.
class BasicCastSequenceHandler : public CastAnimationHandler {
    PriorityRanking Priority() const override { return PriorityRanking::Low; }
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return PriorityRanking::Medium; }
    const CastSettings& Settings() const override { return _settings; }

    Task<> Perform(Caster caster, DisplayedAbility display, bool canResolve) override {
        AnimationSignalListener& signals = caster.Signals;
        if (canResolve)
            signals.On(_settings.ResolveResultsSignal, [result = display.Result.get()] { result->Resolve(); });
        Cast(caster);
        WaitForSeconds limit(_settings.SequenceTimeoutDuration);
        co_await until([&] { return signals.Heard(_settings.SequenceCompleteSignal) || limit.over(); });
        signals.ReportIfMissed(_settings.ResolveResultsSignal, "resolve", "BasicCastSequenceHandler");
        signals.ReportIfMissed(_settings.SequenceCompleteSignal, "complete", "BasicCastSequenceHandler");
    }

    const BasicCastSequenceSettings& _settings = SettingsOf<BasicCastSequenceSettings>();
};
}  // namespace

CONTENT(BasicCastSequenceHandler)
