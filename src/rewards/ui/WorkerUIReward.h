#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "engine/scene/scene.h"

class CharacterImage;
class ConfigService;
class IBoughtWorkerLevel;
class UILocLabelTextMesh;
struct RewardWorker;

// Shows the worker that a reward would currently grant, as an animated model with its level. The level depends on that
// of newly bought workers.
class WorkerUIReward : public Component {
public:
    void SetWorkerReward(const RewardWorker& reward);

protected:
    void Awake() override;
    void OnEnable() override { LoadWorker(); }

    Ref<UILocLabelTextMesh> rewardNameText;
    Ref<CharacterImage> rawImage;

private:
    void LoadWorker();

    std::optional<int> _workerModifier;
    Inject<ConfigService> _configService;
    InjectFromLevel<IBoughtWorkerLevel> _boughtWorkerLevel;
};
