#include "core/config/ConfigService.h"
#include "core/save/PlayerLevels.h"
#include "engine/scene/template.h"
#include "engine/world/model_view.h"
#include "level/api/LevelLayoutSet.h"
#include "level/layout/LevelScenery.h"
#include "ui/rigs/OwnRigImage.h"

namespace {
// Shows in a panel the landmark that rises behind the level's last gate.
class LandmarkPortrait : public OwnRigImage {
public:
    LandmarkPortrait() { _rigTemplate = "views/LandmarkRig"; }

protected:
    void Dress(ModelView& model) override {
        const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>();
        const Scenery next = Scenery::Behind(levels.GetSavedLevel(_playerLevels->CurrentMainLevelId()), levels);
        if (!next.landmark.empty()) model.setModel(next.landmark, next.look);
    }

private:
    Inject<ConfigService> _configService;
    Inject<PlayerLevels> _playerLevels;
};
}  // namespace
CONTENT(LandmarkPortrait)
