#include "rewards/ui/chests/ChestContentsPreviewUI.h"

#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/chests/ChestFactory.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(ChestContentsPreviewUI, chestImage, chestName)

void ChestContentsPreviewUI::ShowChestContentsForCurrentStage(ChestTypes chestType, int, const std::string&,
                                                              const std::string& overrideConfigID, bool) {
    const ChestSettings& chest = _chestFactory->GetChestSettings(chestType, overrideConfigID);
    chestImage->SetSprite(chest.GetChestIconAddress());
    chestName->Set(chest.GetLocID());
}
