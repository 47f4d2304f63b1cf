#include "events/ui/lte/rewards/LTEScrollingRewardsManager.h"

#include "core/config/ConfigService.h"
#include "engine/base/need.h"
#include "engine/canvas/label.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "events/api/LTESettings.h"
#include "events/lte/LTEFlagTotals.h"
#include "events/lte/LTEService.h"
#include "events/ui/lte/rewards/LTERewardUI.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/lists/PooledItems.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(LTERewardTownHolder, BgImage, Text, Content)
CONTENT(LTEScrollingRewardsManager, townRewardHolders)

void LTEScrollingRewardsManager::UpdateAllRewards() {
    const LTESettings* event = _lteService->CurrentLTESettings();
    if (!event) return;
    const auto& looks = _configService->GetDynamicConfigOrEmpty<UIScreensSettings>(ConfigService::DEFAULT_ID);
    const std::vector<int> flagsOfLevels = _flagTotals->GetFlagsOfLevels();
    townRewardHolders->Clear();
    const Rectangle* next = nullptr;
    int flag = 0;
    for (size_t level = 0; level < flagsOfLevels.size(); ++level) {
        if (flagsOfLevels[level] == 0) continue;
        auto& town = townRewardHolders->Add<LTERewardTownHolder>();
        town.BgImage->object().setActive(flagsOfLevels.size() > 1);
        town.BgImage->SetSprite(looks.Shop_SubheadersBackgroundImageId);
        town.Text->Set({LocID("HUD_Quarry_utnrtyt"), {std::to_string(level + 1)}});
        town.Text->TextMesh().setMaterial(looks.SubtitlePanelTextMaterial);
        town.Content->Clear();
        for (int i = 0; i < flagsOfLevels[level] && flag < std::ssize(event->AllRewardData); ++i) {
            auto& tile = town.Content->Add<LTERewardUI>();
            tile.SetRewardData(*event, ++flag);
            if (flag <= _lteService->Flags() + 1) next = tile.object().rectangle();
        }
    }
    auto& list = need(object().get<ScrollView>());
    list.content().layOut();
    if (next) list.centreOn(*next);
}
