#pragma once
#include "core/application/FromLevel.h"
#include "core/types/RewardTypes.h"
#include "engine/scene/scene.h"

class AddressableImage;
class ChestFactory;
class UILocLabelTextMesh;

// What a chest holds, before it is opened (widgets/rewards/ChestPreview). So far it shows only the chest and its name.
class ChestContentsPreviewUI : public Component {
public:
    void ShowChestContentsForCurrentStage(ChestTypes chestType, int progressionLevel,
                                          const std::string& overrideRewardName = "",
                                          const std::string& overrideConfigID = "", bool forceMainGame = false);

protected:
    Ref<AddressableImage> chestImage;
    Ref<UILocLabelTextMesh> chestName;

private:
    FromLevel<ChestFactory> _chestFactory;
};
