#pragma once
#include "core/application/FromLevel.h"
#include "core/types/TutorialTypes.h"
#include "tutorial/FTUEConditionalExecutable.h"
#include "tutorial/steps/FTUEStep.h"

class ITimeService;

// One lesson: steps that run one after the other, once its conditions are met. See content/tutorial/sections/.
class FTUESection : public FTUEConditionalExecutable {
public:
    FTUESectionId SectionId{};
    bool IsNews = false;                 // it can wait for its turn and for peace, else only for a free player
    bool IsOverPopup = false;            // it waits for nothing
    bool RequiresImmediateSave = false;  // at its end, also when whoever started it has not asked for that
    bool GoesOnLater = false;            // with the same step, when the level ends in the middle of it
    std::vector<std::unique_ptr<FTUEStep>> Steps;

    bool IsAllowedInLTE() const;
    bool IsAllowedInMainCampaign() const;

    int StepToGoOnWith(int reached) const;  // that one, or an earlier one that leads to it
    // A step that fails is logged, and the next one follows, unless it makes no sense then.
    Task<> RunSection(int firstStep);
    FTUEStep* ActiveStep() const { return _activeStep; }
    void CancelStep();
    void ForceResolveSection(int stepsBegun);  // does what must be done, also of steps that never ran

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    class StepTurn;
    void Report(const FTUEStep& step, int index, const char* status) const;

    FromLevel<ITimeService> _timeService;
    FTUEStep* _activeStep = nullptr;
};

// All sections, one for each id.
struct FTUESectionSettings : AssetObject {
    FTUESection* GetFTUESection(FTUESectionId id) const;  // null, and a line in the log, when there is none
    std::vector<FTUESection*> AllSections() const;        // the first one comes first

protected:
    std::vector<Asset<FTUESection>> _ftueSections;
};
