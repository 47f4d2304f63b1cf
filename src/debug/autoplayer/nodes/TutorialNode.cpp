#include "debug/autoplayer/AutoPlayerInputSystem.h"
#include "debug/autoplayer/AutoPlayerNode.h"
#include "tutorial/FTUESection.h"
#include "tutorial/FTUEService.h"
#include "tutorial/steps/ClickSteps.h"

namespace {
// Taps where a step of the tutorial waits for a tap. Starting the bot turns the tutorial off, so this meets only the
// sections that a tester runs.
class AutoPlayerNode_CompleteFTUEStep : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        const FTUESection* section = _ftueService->ActiveFTUESection();
        FTUEStep* step = section ? section->ActiveStep() : nullptr;
        _button = dynamic_cast<FTUEStep_WaitClickButton*>(step) ? step->TargetsHandler.FirstTarget() : nullptr;
        return _button || dynamic_cast<FTUEStep_WaitTapScreen*>(step);
    }
    void Act() override { _touch = Touch(); }
    Task<> ExecuteNode() override {
        Act();
        co_await _touch;
    }

private:
    Task<> Touch() {
        struct Withdrawal {  // also when the bot is stopped on its way
            Ref<AutoPlayerInputSystem> finger;
            ~Withdrawal() {
                if (finger) finger->Withdraw();
            }
        } const withdrawal{_finger.get()};
        if (_button)
            co_await _finger->MoveHandToPositionOverTimeAndClick(_button->GetScreenTargetPos());
        else
            _finger->TapAtPosition(AutoPlayerInputSystem::MidScreenPosition());
        co_await nextFrame();
        _finger->ReleaseAtPosition(_finger->HandPosition());
        co_await seconds(0.5);
    }

    Inject<AutoPlayerInputSystem> _finger;
    Inject<FTUEService> _ftueService;
    Ref<FTUETarget> _button;  // none: anywhere
    Task<> _touch;
};
}  // namespace
CONTENT(AutoPlayerNode_CompleteFTUEStep)
