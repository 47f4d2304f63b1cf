#include "tutorial/FTUESection.h"

#include <algorithm>

#include "analytics/api/FTUEAnalyticEvent.h"
#include "core/GameVersion.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/conditions/CampaignConditions.h"

CONTENT(FTUESection, BASE(FTUEConditionalExecutable), SectionId, IsNews, IsOverPopup, RequiresImmediateSave,
        GoesOnLater, Steps)
CONTENT(FTUESectionSettings, _ftueSections)

// Marks a step as the active one while this object exists, and reports its start and end. The end is reported even if
// the section is interrupted.
class FTUESection::StepTurn {
public:
    StepTurn(FTUESection& section, FTUEStep& step, int index) : _section(section), _step(step), _index(index) {
        logInfo("FTUEService: FTUE Run Step (Started): {}", step.ClassName());
        publish(StartedFTUEStepEvent{section.SectionId, index, step.ClassName()});
        section.Report(step, index, "STARTED");
        section._activeStep = &step;
    }
    ~StepTurn() {
        _section._activeStep = nullptr;
        _section.Report(_step, _index, "COMPLETED");
        logInfo("FTUEService: FTUE Run Step (Completed): {}", _step.ClassName());
    }

private:
    FTUESection& _section;
    const FTUEStep& _step;
    const int _index;
};

void FTUESection::Loaded(const Json& json, FieldReader& reader) {
    FTUEConditionalExecutable::Loaded(json, reader);
    std::erase(Steps, nullptr);
}

bool FTUESection::IsAllowedInLTE() const { return Has<FTUECondition_AllowInLTE>(); }
bool FTUESection::IsAllowedInMainCampaign() const { return !Has<FTUECondition_OnlyInLTE>(); }

int FTUESection::StepToGoOnWith(int reached) const {
    int step = reached;
    while (step > 0 && step < int(Steps.size()) && Steps[size_t(step)]->NeedsStepBefore) --step;
    return step;
}

Task<> FTUESection::RunSection(int firstStep) {
    for (int index = firstStep; index < int(Steps.size()); ++index) {
        FTUEStep& step = *Steps[size_t(index)];
        const StepTurn turn(*this, step, index);
        try {
            co_await step.RunStep(SectionId, index);
        } catch (const std::exception& error) {
            logException(error, format("Nolberg Error: FTUE Generic Run: {}", enumName(SectionId)));
        }
        if (step.EndsSection()) co_return;
    }
}

void FTUESection::CancelStep() {
    if (_activeStep) _activeStep->CancelStep();
}

void FTUESection::ForceResolveSection(int stepsBegun) {
    for (int index = 0; index < int(Steps.size()); ++index) Steps[size_t(index)]->ForceResolveStep(index < stepsBegun);
}

// Returns the section's analytics ID: a hash of its name and the game version.
static int32_t ReportedNumberOf(std::string_view text) {
    uint32_t hashes[2] = {5381, 5381};
    for (size_t i = 0; i < text.size(); ++i) hashes[i % 2] = (hashes[i % 2] * 33) ^ uint8_t(text[i]);
    return int32_t(hashes[0] + hashes[1] * 1566083941);
}

void FTUESection::Report(const FTUEStep& step, int index, const char* status) const {
    const std::string name = enumName(SectionId);
    const int32_t number = ReportedNumberOf(format("{} - {}", name, GameVersion::Number()));
    publish(FTUEAnalyticEvent{{.ftueName = name,
                               .ftueID = std::to_string(number),
                               .step = step.GetFriendlyDisplayName(),
                               .status = status,
                               .stepTimestamp = std::to_string(_timeService->Now().ToUnixSeconds()),
                               .seq = index + 1}});
}

FTUESection* FTUESectionSettings::GetFTUESection(FTUESectionId id) const {
    for (const Asset<FTUESection>& section : _ftueSections) {
        if (section && section->SectionId == id) return section.get();
    }
    logError("FTUESectionSettings.GetFTUESection: Could not find FTUESection for ID: {}.", enumName(id));
    return nullptr;
}

std::vector<FTUESection*> FTUESectionSettings::AllSections() const {
    std::vector<FTUESection*> all;
    for (const Asset<FTUESection>& section : _ftueSections) {
        if (section) all.push_back(section.get());
    }
    return all;
}
