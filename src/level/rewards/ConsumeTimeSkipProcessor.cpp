#include "level/rewards/ConsumeTimeSkipProcessor.h"

#include <algorithm>
#include <utility>

#include "ads/api/VizeDozidMessages.h"
#include "core/config/ConfigService.h"
#include "core/time/TimeMessages.h"
#include "core/time/TimeScaleHold.h"
#include "engine/storage/preferences.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"

namespace {
std::shared_ptr<TimeSkipConsumptionResult> wholeSkip(const ConsumptionRequest& request) {
    const auto result = std::make_shared<TimeSkipConsumptionResult>();
    result->Request = request;
    result->SecondsSkipped =
        TimeSkipArchetypeUtility::GetSkipDurationMinutes(*request.Variant) * 60.0 * request.Quantity;
    return result;
}
}  // namespace

ConsumeTimeSkipProcessor::ConsumeTimeSkipProcessor()
    : _settings(Inject<ConfigService>()->GetGlobalConfig<ConsumableSettings>().TimeSkip) {}

bool ConsumeTimeSkipProcessor::CanProcessRequest(const ConsumptionRequest& request) const {
    return request.Variant->Archetype() == ItemArchetype::TimeSkip;
}

double ConsumeTimeSkipProcessor::SkipSeconds(double seconds) const {
    publish(TriggerTimeSkipEvent{.SecondsToSkip = seconds, .TimeSkipMethod = TimeSkipMethodTypes::TimeSkipItem});
    return _incomeGenerators->TotalIncomeEarnedLastCycle();
}

ConsumptionOutcome ConsumeTimeSkipProcessor::Consume(const ConsumptionRequest& request) {
    const auto result = wholeSkip(request);
    result->GoldEarned = SkipSeconds(result->SecondsSkipped);
    return result;
}

Task<ConsumptionOutcome> ConsumeTimeSkipProcessor::ConsumeAsync(ConsumptionRequest request, CancelToken token) {
    const TimeScaleHold faster(_settings.TimeScale);
    const double duration = _preferences->getFloat(DebugPlayerPrefDurationKey, _settings.Duration);
    _sliced = wholeSkip(request);
    _progress = 0;
    for (double timer = 0; timer < duration && _progress < 1 && !token.cancelled();) {
        co_await nextFrame();
        timer += Game::current().realFrameTime();
        AdvanceTo(float(std::min(timer / duration, 1.0)));
    }
    co_return FinishNow();
}

ConsumptionOutcome ConsumeTimeSkipProcessor::FinishNow() {
    AdvanceTo(1);
    return _sliced;
}

void ConsumeTimeSkipProcessor::AdvanceTo(float progress) {
    if (progress <= _progress) return;
    TimeSkipConsumptionProgress report;
    report.Progress = progress;
    report.DeltaSecondsSkipped = _sliced->SecondsSkipped * (progress - std::exchange(_progress, progress));
    report.DeltaGoldEarned = SkipSeconds(report.DeltaSecondsSkipped);
    _sliced->GoldEarned += report.DeltaGoldEarned;
    _sliced->Request.OnAsyncUpdate(report);
}
