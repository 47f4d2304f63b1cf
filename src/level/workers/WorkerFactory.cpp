#include "level/workers/WorkerFactory.h"

#include "core/config/ConfigService.h"
#include "level/workers/WorkerInstanceBase.h"
#include "level/workers/WorkerModel.h"
#include "level/workers/WorkerSettings.h"
#include "presentation/visuals/CharacterVisuals.h"

namespace {
// An ordinary worker, as opposed to the pet.
class WorkerInstance : public WorkerInstanceBase {
public:
    using WorkerInstanceBase::WorkerInstanceBase;
    ~WorkerInstance() override { end(); }
    WorkerTypes WorkerType() const override { return WorkerTypes::Normal; }
    MovableMarkerTypes MarkerType() const override { return MovableMarkerTypes::Worker; }
    std::string AnalyticNameIdentifier() const override { return "Davuridu"; }
    std::string AnalyticStyleIdentifier() const override { return "Default"; }
};
}  // namespace

WorkerFactory::WorkerFactory(Inject<ConfigService> config)
    : WorkerFactoryBase(config->GetDynamicConfig<WorkerSettings>(), config->GetGlobalConfig<GlobalWorkerSettings>(),
                        config->GetDynamicConfig<AllCharacterVisuals>()) {}

int WorkerFactory::TotalOccupiedBaseSlots() const {
    return _workforceData ? int(_workforceData->WorkerDataList.size()) : 0;
}

std::vector<Saved<WorkerData>> WorkerFactory::GetWorkforce() const {
    if (!_workforceData) return {};
    return {_workforceData->WorkerDataList.begin(), _workforceData->WorkerDataList.end()};
}

void WorkerFactory::RemoveRecord(int id) {
    if (_workforceData)
        std::erase_if(_workforceData->WorkerDataList, [id](const auto& each) { return each->Id == id; });
}

float WorkerFactory::WorkerSleepAnimationIdleInterval() const {
    return static_cast<const GlobalWorkerSettings&>(GlobalSettings()).WorkerSleepAnimationIdleInterval;
}

std::unique_ptr<WorkerInstanceBase> WorkerFactory::MakeInstance(const Saved<WorkerData>& record,
                                                                WorkerModelBase* model) {
    return std::make_unique<WorkerInstance>(record, model, *this);
}
