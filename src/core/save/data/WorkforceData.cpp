#include "core/save/data/WorkforceData.h"

Saved<WorkerData> WorkforceData::AddWorker(int id, int levelIndex) {
    return WorkerDataList.emplace_back(WorkerData{.Id = id, .LevelIndex = levelIndex});
}

Saved<DareDiriData> DareDirisMapData::AddDareDiri(int id, int levelIndex, DareDiriVariationTypes variationType) {
    return DareDiriDataList.emplace_back(
        DareDiriData{.Id = id, .LevelIndex = levelIndex, .VariationType = variationType});
}
