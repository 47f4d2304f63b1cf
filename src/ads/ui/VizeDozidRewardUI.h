#pragma once
#include "core/application/FromLevel.h"
#include "engine/scene/scene.h"
#include "rewards/api/RewardPieces.h"

class CharacterImage;
class ConfigService;
class TollmarkUIPanelService;
class UILocLabelTextMesh;
class VizeDozidService;

// Vize Dozid wakes up on the reward screen, and it says how long he stays.
class VizeDozidRewardUI : public Component, public IRewardPiece {
public:
    void Setup(const RewardResults& results, bool forceMainGame) override;
    void CleanUpSequence() override;

protected:
    Ref<UILocLabelTextMesh> messageText;
    Ref<CharacterImage> modelImage;

private:
    Inject<ConfigService> _configService;
    Inject<TollmarkUIPanelService> _panelService;
    FromLevel<VizeDozidService> _vizeDozid;
};
