#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "level/api/LevelLayoutSet.h"
#include "level/layout/LevelScenery.h"
#include "ui/rigs/ModelImage.h"

namespace {
// A panel image of the landmark that stands behind the level's last gate.
class LandmarkPortrait : public ModelImage {
public:
    LandmarkPortrait() { _rigPrefab = "views/LandmarkRig"; }

protected:
    void Dress(ModelView& model) override {
        const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>();
        const Scenery next = Scenery::Behind(levels.GetSavedLevel(_campaignProgress->CurrentMainLevelId()), levels);
        if (!next.landmark.empty()) model.setModel(next.landmark, next.look);
    }

private:
    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
};
}  // namespace
CONTENT(LandmarkPortrait)
