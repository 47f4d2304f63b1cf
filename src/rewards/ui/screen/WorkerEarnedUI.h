#pragma once
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "rewards/api/RewardPieces.h"

class CharacterImage;
class ConfigService;
class UILocLabelTextMesh;

// A worker that the player has won, alive on the reward screen.
class WorkerEarnedUI : public Component, public IRewardPiece {
public:
    void Setup(const RewardResults& results, bool forceMainGame) override;
    void CleanUpSequence() override;

protected:
    Ref<UILocLabelTextMesh> rewardNameText;
    Ref<CharacterImage> rawImage;

private:
    Inject<ConfigService> _configService;
};
