#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/types/TutorialTypes.h"
#include "tutorial/FTUEConditionalExecutable.h"
#include "tutorial/steps/FTUEStep.h"

class ITimeService;

// One lesson of the tutorial: a sequence of steps that starts when its conditions are met. See
// content/tutorial/sections/.
class FTUESection : public FTUEConditionalExecutable {
public:
    FTUESectionId SectionId{};
    bool IsNews = false;       // whether the first run must wait a few minutes after the previous announcement
    bool IsOverPopup = false;  // whether the section starts at once, even while a popup is open
    bool RequiresImmediateSave = false;  // whether to save at the end even if RunFTUE was not asked to
    bool GoesOnLater = false;            // whether an interrupted section resumes where it stopped
    std::vector<std::unique_ptr<FTUEStep>> Steps;

    bool IsAllowedInLTE() const;
    bool IsAllowedInMainCampaign() const;

    // Returns the step at which to resume: `reached`, or an earlier step that it needs.
    int StepToGoOnWith(int reached) const;
    // Runs the steps from `firstStep` to the last, unless a step ends the section early. Logs thrown exceptions.
    Task<> RunSection(int firstStep);
    FTUEStep* ActiveStep() const { return _activeStep; }
    void CancelStep();
    // Applies effects that must not be lost, such as gifts, even for steps that never ran.
    void ForceResolveSection(int stepsBegun);

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    class StepTurn;
    void Report(const FTUEStep& step, int index, const char* status) const;

    InjectFromLevel<ITimeService> _timeService;
    FTUEStep* _activeStep = nullptr;
};

// All tutorial sections, one for each ID.
struct FTUESectionSettings : AssetObject {
    FTUESection* GetFTUESection(FTUESectionId id) const;  // returns null and logs an error if there is none
    std::vector<FTUESection*> AllSections() const;        // in file order; earlier sections usually take priority

protected:
    std::vector<Asset<FTUESection>> _ftueSections;
};
