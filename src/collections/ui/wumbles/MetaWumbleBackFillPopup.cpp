#include <utility>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/api/MetaWumbleSettings.h"
#include "collections/wumbles/GlobalMetaWumbleSettings.h"
#include "core/application/FromLevel.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "engine/scene/template.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/AddressableImage.h"

// Grants the gift for the levels that were played before there were Wumbles, and shows who has come. Its button only
// presents what is the player's already. With nothing to give it stays closed.
class MetaWumbleBackFillPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowMetaWumbleBackFillPopupEvent&) {
        const Asset<MetaWumbleBackFillingData>& table =
            _configService->GetGlobalConfig<GlobalMetaWumbleSettings>().BackFillData;
        if (!table || !_granting) return;
        Grant(table->GiftAt(_playerDataService->CurrentMainLevelIndex()));
        if (!_allRewards.empty()) run(ShowPopupUntilAnswered());
    }

    void ClaimBackFill() {
        if (_allRewards.empty()) return;
        UI_ClosePopup_Cancel();
        publish(UIShowMultiRewardPopupEvent{.AllResults = std::exchange(_allRewards, {})});
    }

protected:
    Ref<PooledItems> portraits;

private:
    void Grant(const MetaWumbleBackFillData& gift) {
        _allRewards.clear();
        portraits->Clear();
        ClaimAnalyticEvent claim{.ClaimSource = "MagicWumble_BackFill"};
        int count = 0;
        const auto give = [&](std::shared_ptr<const RewardData> reward) {
            const RewardResultsList results = _granting->GetRewardResults(std::move(reward), {.allowScaling = true});
            claim.Rewards.set(format("r{}", ++count),
                              results.front()->GetRewardAnalytics(_playerDataService->CurrentRewardProgressionLevel()));
            _allRewards.insert(_allRewards.end(), results.begin(), results.end());
            _granting->PublishReward(
                *results.front(),
                {.rewardReceivedFrom = RewardReceivedFrom::FromMagicWumbleBackFill, .ignoreVisuals = true});
        };
        if (gift.Currency >= 1) give(std::make_shared<RewardCurrency>(CurrencyTypes::Syrup, gift.Currency));
        const auto& wumbles =
            _configService->GetDynamicConfigOrEmpty<MetaWumbleSettings>(ConfigService::DEFAULT_ID).AllMetaWumbles;
        for (size_t i = 0; i < gift.Rewards.size() && i < wumbles.size(); ++i) {
            if (gift.Rewards[i] <= 0) continue;
            give(std::make_shared<RewardSpecificMetaWumble>(wumbles[i]->Id, gift.Rewards[i]));
            portraits->Add<AddressableImage>().SetSprite(wumbles[i]->IconAddress);
        }
        if (count > 0) publish(claim);
    }

    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    FromLevel<IRewardGrantingService> _granting;
    RewardResultsList _allRewards;  // until they are presented
};
CONTENT(MetaWumbleBackFillPopup, BASE(UIPanel_Popup), portraits, ACTION(ClaimBackFill))
OPENED_BY(MetaWumbleBackFillPopup, MAGICWUMBLES_BACKFILLPOPUP, UIShowMetaWumbleBackFillPopupEvent)
