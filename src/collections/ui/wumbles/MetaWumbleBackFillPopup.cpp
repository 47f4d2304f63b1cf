#include <optional>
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
#include "core/save/PlayerLevels.h"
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
    struct Gift {
        std::vector<std::string> Portraits;  // of the Wumbles in it
        RewardResultsList Rewards;           // to be presented
    };

    std::optional<Gift> OnAsked(const UIShowMetaWumbleBackFillPopupEvent&) {
        const Asset<MetaWumbleBackFillingData>& table =
            _configService->GetGlobalConfig<GlobalMetaWumbleSettings>().BackFillData;
        if (!table || !_granting) return {};
        Gift gift = Grant(table->GiftAt(_playerLevels->CurrentMainLevelIndex()));
        if (gift.Rewards.empty()) return {};
        return gift;
    }

    void OnShowPopup(const Gift& gift) {
        _unseenRewards = gift.Rewards;
        portraits->Fill(gift.Portraits,
                        [](AddressableImage& portrait, const std::string& icon) { portrait.SetSprite(icon); });
        ShowPopup();
    }

    void ClaimBackFill() {
        if (_unseenRewards.empty()) return;
        UI_ClosePopup_Cancel();
        publish(UIShowMultiRewardPopupEvent{.AllResults = std::exchange(_unseenRewards, {})});
    }

protected:
    Ref<PooledItems> portraits;

private:
    Gift Grant(const MetaWumbleBackFillData& row) {
        Gift gift;
        ClaimAnalyticEvent claim{.ClaimSource = "MagicWumble_BackFill"};
        int count = 0;
        const auto give = [&](std::shared_ptr<const RewardData> reward) {
            const size_t first = gift.Rewards.size();
            _granting->GrantForScreen(std::move(reward), gift.Rewards,
                                      {.rewardReceivedFrom = RewardReceivedFrom::FromMagicWumbleBackFill},
                                      {.allowScaling = true});
            claim.Rewards.set(format("r{}", ++count), gift.Rewards.at(first)->GetRewardAnalytics(
                                                          _playerLevels->CurrentRewardProgressionLevel()));
        };
        if (row.Currency >= 1) give(std::make_shared<RewardCurrency>(CurrencyTypes::Syrup, row.Currency));
        const auto& wumbles =
            _configService->GetDynamicConfigOrEmpty<MetaWumbleSettings>(ConfigService::DEFAULT_ID).AllMetaWumbles;
        for (size_t i = 0; i < row.Rewards.size() && i < wumbles.size(); ++i) {
            if (row.Rewards[i] <= 0) continue;
            give(std::make_shared<RewardSpecificMetaWumble>(wumbles[i]->Id, row.Rewards[i]));
            gift.Portraits.push_back(wumbles[i]->IconAddress);
        }
        if (count > 0) publish(claim);
        return gift;
    }

    Inject<ConfigService> _configService;
    Inject<PlayerLevels> _playerLevels;
    FromLevel<IRewardGrantingService> _granting;
    RewardResultsList _unseenRewards;  // of the gift that is shown
};
CONTENT(MetaWumbleBackFillPopup, BASE(UIPanel_Popup), portraits, ACTION(ClaimBackFill))
OPENED_BY(MetaWumbleBackFillPopup, MAGICWUMBLES_BACKFILLPOPUP, UIShowMetaWumbleBackFillPopupEvent)
