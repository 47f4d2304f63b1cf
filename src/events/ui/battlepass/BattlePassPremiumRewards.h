#pragma once
#include "collections/api/MetaWumbleRewards.h"
#include "engine/scene/scene.h"
#include "rewards/api/RewardData.h"

class AddressableImage;
class GeneralRewardUI;
class UILocLabelTextMesh;

// Shows a premium cell's rewards in a row. A Wumble or the king (Vize Dozid) is shown larger if it is the only reward.
class BattlePassPremiumRewards : public Component {
public:
    void Setup(const std::vector<RewardHolder>& rewards);

protected:
    std::vector<Ref<GeneralRewardUI>> generalRewardUis;
    Ref<SceneObject> metaWumbleContainer, VizeDozidContainer;
    Ref<AddressableImage> metaWumbleImage;
    Ref<UILocLabelTextMesh> metaWumbleName, metaWumbleCount, VizeDozidCount;

private:
    void ShowWumble(const RewardSpecificMetaWumble& copies);
};
