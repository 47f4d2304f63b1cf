#include "tutorial/steps/FTUEStep.h"

#include "core/util/ClassName.h"
#include "engine/base/log.h"
#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "tutorial/overlay/PNL_FTUEDarkenator.h"
#include "tutorial/overlay/PNL_FTUE_Dialogue.h"
#include "ui/TollmarkUIPanelService.h"

CONTENT(FTUEStep, Dialogue, DialogueDisplayPos, EnableDialogueDarkenator, NeedsStepBefore, MayBeDone, TargetsHandler,
        _worldSpaceTouchableTypes, _allowButtonInputs)

namespace {
// Limits what the player can touch while this object exists.
class StepInputLimits {
public:
    StepInputLimits(WorldSpaceTouchableTypes touchable, bool allowsButtons) {
        InputService::PushTouchableType(touchable);
        if (!allowsButtons) _buttons = InputBlockerHolder(*InputService::BlockButtonInputs);
    }
    ~StepInputLimits() {
        InputService::PopTouchableStack();
        *InputService::PriorityTouchable = nullptr;
    }

private:
    InputBlockerHolder _buttons;
};

// Detects a player who is still tapping LongestSearch seconds after their first tap in a step. Such a player cannot
// find the target, or wants to do something else.
class VainSearch {
public:
    bool IsOver() {
        const double now = Game::current().time();
        if (Pointer::current().released()) {
            _begin = _begin.value_or(now);
            if (!_end && now - *_begin > FTUEStep::LongestSearch) _end = now;
        }
        return _end && now - *_end > answerSeconds;
    }

private:
    static constexpr double answerSeconds = 0.5;  // a grace period, because the last tap may have hit the target
    std::optional<double> _begin, _end;
};
}  // namespace

std::string FTUEStep::ClassName() const { return ::ClassName(typeid(*this)); }

std::string FTUEStep::GetFriendlyDisplayName() const {
    constexpr std::string_view prefix = "FTUEStep_";
    const std::string name = ClassName();
    return name.starts_with(prefix) ? name.substr(prefix.size()) : name;
}

// The guide's line and the pointers stay on screen after the step, until the next step or FTUEService removes them.
Task<> FTUEStep::RunStep(FTUESectionId section, int index) {
    _section = section;
    _index = index;
    _isCancelled = _endsSection = false;
    if (!IsPossibleToComplete() || IsDone()) co_return;
    // The player cannot scroll during a section, so the camera moves to the targets automatically.
    if (TargetsHandler.BringIntoView()) {
        const StepInputLimits nothing(WorldSpaceTouchableTypes::None, false);
        PNL_FTUE_Dialogue::RunHideAnim(*_panelService);
        TargetsHandler.RenderWithoutTargets();
        co_await seconds(CameraController::MoveSeconds);
        if (!IsPossibleToComplete()) co_return;
    }
    if (Dialogue)
        PNL_FTUE_Dialogue::ShowDialogue(*_panelService, Dialogue, DialogueDisplayPos, EnableDialogueDarkenator);
    else
        PNL_FTUE_Dialogue::RunHideAnim(*_panelService);
    TargetsHandler.RenderDarkenatorTarget();
    const bool isDark = PNL_FTUEDarkenator::Of(*_panelService).IsDark();
    const StepInputLimits limits(isDark ? _worldSpaceTouchableTypes : WorldSpaceTouchableTypes::All,
                                 _allowButtonInputs);
    co_await Watch(Run());
}

bool FTUEStep::IsDone() const {
    FTUETarget* target = TargetsHandler.FirstTarget();
    return MayBeDone && target && !target->GetTargetObject() && !target->PlaceInLevel();
}

Task<> FTUEStep::Watch(Task<> work) {
    auto* dialogue = Dialogue ? _panelService->GetPanel<PNL_FTUE_Dialogue>() : nullptr;
    VainSearch search;
    for (WaitForSeconds patience(Patience); work.running(); co_await nextFrame()) {
        if (_isCancelled || !IsPossibleToComplete()) co_return;
        _endsSection = dialogue && search.IsOver();
        if (_endsSection) co_return GiveUp("the player touches other things");
        if (const auto targets = dialogue ? TargetsHandler.AreaOfTargets() : std::nullopt)
            dialogue->KeepClearOf(*targets);
        const char* hindrance = Hindrance();
        if (!hindrance) {
            patience = WaitForSeconds(Patience);
        } else if (patience.over()) {
            co_return GiveUp(hindrance);
        }
    }
    work.result();
}

const char* FTUEStep::HindranceToTouch(FTUETarget* target) {
    if (!target || !target->Found()) return "its target is gone";
    // The player is dragging an object, which blocks the buttons.
    if (Pointer::current().held() && *InputService::BlockButtonInputs > 0) return nullptr;
    if (*InputService::BlockTouchInputs > 0) return "something lies over the level";
    const auto point = target->ScreenPosition();
    if (!point || !IsOnScreen(*point)) return "its target is out of view";
    const InputService& input = ServiceUtilities::GetServiceItem<InputService>();
    if (input.LeftByInterface(*point) != WorldSpaceTouchableTypes::All) return "its target is covered";
    return input.SearchForTargetTouchable(WorldCamera()->ray(*point)) ? nullptr : "its target cannot be touched";
}

std::string FTUEStep::LogPrefix() const {
    return format("[{}] [Step: {:02}]: {}", enumName(_section), _index + 1, ClassName());
}

void FTUEStep::GiveUp(std::string_view reason) const { logWarning("{} gives up: {}.", LogPrefix(), reason); }

FTUETarget* FTUEStep::NeedTarget() const {
    FTUETarget* target = TargetsHandler.FirstTarget();
    if (!target) logError("{} Could not find any Target at Index 0.", LogPrefix());
    return target;
}

// Logs only a warning if the element is missing, because the content may be correct: if the previous step gave up, the
// element's popup may not be open.
Rectangle* FTUEStep::NeedTargetRectangle() const {
    FTUETarget* target = NeedTarget();
    Rectangle* element = target ? target->GetTargetRectangle() : nullptr;
    if (target && !element)
        logWarning("{} Could not locate an on-screen rectangle on the target \"{}\".", LogPrefix(),
                   ::ClassName(typeid(*target)));
    return element;
}
