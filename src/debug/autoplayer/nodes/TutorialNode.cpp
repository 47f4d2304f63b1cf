#include "debug/autoplayer/AutoPlayerNode.h"
#include "tutorial/FTUESection.h"
#include "tutorial/FTUEService.h"
#include "tutorial/steps/ClickSteps.h"

namespace {
// Taps when a tutorial step waits for a tap. Starting the bot disables the tutorial, so this node does nothing unless
// the tutorial is enabled again, as in tests.
class AutoPlayerNode_CompleteFTUEStep : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        const FTUESection* section = _ftueService->ActiveFTUESection();
        FTUEStep* step = section ? section->ActiveStep() : nullptr;
        _button = dynamic_cast<FTUEStep_WaitClickButton*>(step) ? step->TargetsHandler.FirstTarget() : nullptr;
        return _button || dynamic_cast<FTUEStep_WaitTapScreen*>(step);
    }
    void Act() override { _actions->Follow(_button.get()); }

private:
    double SecondsToRest() const override { return 0.5; }

    Inject<FTUEService> _ftueService;
    Ref<FTUETarget> _button;  // the button to tap; null if a tap anywhere will do
};
}  // namespace
CONTENT(AutoPlayerNode_CompleteFTUEStep)
