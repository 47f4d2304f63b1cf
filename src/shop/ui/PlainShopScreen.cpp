#include <algorithm>

#include "ads/api/AdPlacements.h"
#include "analytics/api/AdParameters.h"
#include "core/application/FromLevel.h"
#include "core/config/ConfigService.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/store/StoreService.h"
#include "rewards/store/StoreSettings.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "ui/HUDTabScreen.h"
#include "ui/lists/PinnedHeaders.h"
#include "ui/lists/PooledItems.h"
#include "ui/widgets/AdButtonUI.h"
#include "ui/widgets/CountdownLabel.h"

// The tab of the shop, as far as it needs no money: the free chest, chests for gems, and free gems.
class PlainShopScreen : public HUDTabScreen {
public:
    void OnInit() override {
        on([this](const FreeGemsUpdatedEvent&) { ShowFreeGems(); });
    }

    void OnEnter() override {
        headers->SetHeaders();
        ShowChestsForGems();
        ShowFreeGems();
        adGems->ActivateAdButton(callback(&PlainShopScreen::ClaimAdGems),
                                 AdPlacements::GetPlacementID(AdPlacements::FREE_GEMS_AD));
    }

    void UI_ClaimFreeGems() { _store->ClaimFreeGems(gemAmount->object().position(), true); }

protected:
    Ref<PinnedHeaders> headers;
    Ref<PooledItems> chests;
    Ref<UILocLabelTextMesh> gemAmount;
    Ref<SceneObject> freeGems;
    Ref<AdButtonUI> adGems;
    Ref<CountdownLabel> nextGems;

private:
    void ShowChestsForGems() {
        chests->Clear();
        if (!_unlocks->CheckIsUnlocked(SystemUnlockingTypes::ChestsInStore)) return;
        for (const auto& chest : _configService->NeedDynamicConfig<PurchasableChestSettings>().AllPuchasableChests) {
            if (!chest.TieToSystemUnlock || _unlocks->CheckIsUnlocked(chest.SystemUnlockingType))
                chests->Add<PurchasableChestCardUI>().SetChestCardContent(chest);
        }
    }

    void ShowFreeGems() {
        if (!running() || !_store) return;
        const bool isFree = _store->GetStoredFreeGemsAmount() > 0, hasVideo = _store->GetStoredAdFreeGemsAmount() > 0;
        const auto& settings = _configService->GetGlobalConfig<GlobalStoreSettings>().FreeGemSettings;
        gemAmount->SetTextDirectly(std::to_string(settings.AmountOfGemsToGive));
        freeGems->setActive(isFree);
        adGems->object().setActive(!isFree && hasVideo);
        nextGems->object().setActive(!isFree && !hasVideo);
        const float left = std::min(_store->GetNextFreeGemsInSeconds(), _store->GetNextAdFreeGemsInSeconds());
        nextGems->CountTo(_timeService->Now() + TimeSpan::FromSeconds(left));
    }

    void ClaimAdGems(const AdResult& ad) {
        if (_store) _store->ClaimFreeGems(gemAmount->object().position(), true, "", AdParameters(ad));
    }

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    FromLevel<StoreService> _store;
    FromLevel<SystemUnlockingService> _unlocks;
};
CONTENT(PlainShopScreen, BASE(HUDTabScreen), headers, chests, gemAmount, freeGems, adGems, nextGems,
        ACTION(UI_ClaimFreeGems))
