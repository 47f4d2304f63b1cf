#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/types/TutorialTypes.h"
#include "tutorial/FTUEConditionalExecutable.h"
#include "tutorial/steps/FTUEStep.h"

class ITimeService;

// One lesson: steps that run one after the other, once its conditions are met. See content/tutorial/sections/.
class FTUESection : public FTUEConditionalExecutable {
public:
    FTUESectionId SectionId{};
    bool IsNews = false;                 // whether the section waits until some minutes after other news
    bool IsOverPopup = false;            // whether the section begins at once, even over a popup
    bool RequiresImmediateSave = false;  // whether its end saves the game, whatever the caller of RunFTUE wants
    bool GoesOnLater = false;            // whether the section later goes on where a level's end has cut it short
    std::vector<std::unique_ptr<FTUEStep>> Steps;

    bool IsAllowedInLTE() const;
    bool IsAllowedInMainCampaign() const;

    int StepToGoOnWith(int reached) const;  // returns `reached`, or an earlier step that must run before it
    // Runs the steps from `firstStep` on, until the last step is over or a step ends the section. If a step fails, its
    // error is logged.
    Task<> RunSection(int firstStep);
    FTUEStep* ActiveStep() const { return _activeStep; }
    void CancelStep();
    void ForceResolveSection(int stepsBegun);  // finishes what its steps must do in any case, even if they never ran

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    class StepTurn;
    void Report(const FTUEStep& step, int index, const char* status) const;

    InjectFromLevel<ITimeService> _timeService;
    FTUEStep* _activeStep = nullptr;
};

// All sections, one for each id.
struct FTUESectionSettings : AssetObject {
    FTUESection* GetFTUESection(FTUESectionId id) const;  // null, and a line in the log, when there is none
    std::vector<FTUESection*> AllSections() const;        // if several are ready, the first one usually runs

protected:
    std::vector<Asset<FTUESection>> _ftueSections;
};
