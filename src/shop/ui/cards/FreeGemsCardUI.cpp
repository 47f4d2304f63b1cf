#include "ads/api/AdMessages.h"
#include "ads/api/IAdsService.h"
#include "core/config/ConfigService.h"
#include "core/time/ITimeService.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/refills/StoreService.h"
#include "rewards/refills/StoreSettings.h"
#include "shop/api/ShopPopupMessages.h"
#include "shop/ui/cards/ProductCards.h"
#include "ui/widgets/CountdownLabel.h"
#include "ui/widgets/NotificationIcon.h"

namespace {
// Says whether free gems wait, and opens the popup that gives them. It follows them by itself while it is seen.
class FreeGemsCardUI : public ShopCard {
public:
    void ShowFreeGemCardContent();
    void UI_ShowFreeGemPopup();

protected:
    void Awake() override;
    void OnEnable() override { ShowFreeGemCardContent(); }

    Ref<SceneObject> activeCard, freeAvailableGroup, adButton, timerGroup;
    Ref<UILocLabelTextMesh> stateText, gemAmountText;
    Ref<CountdownLabel> nextTimerText;
    Ref<NotificationIcon> notificationIcon;

private:
    Inject<ConfigService> _settings;
    Inject<IAdsService> _adsService;
    Inject<ITimeService> _timeService;
    FromLevel<StoreService> _store;
};

void FreeGemsCardUI::Awake() {
    on([this](const FreeGemsUpdatedEvent&) { ShowFreeGemCardContent(); });
    on([this](const AdsRemovedUpdatedEvent&) { ShowFreeGemCardContent(); });
}

void FreeGemsCardUI::ShowFreeGemCardContent() {
    if (!running() || !_store) return;
    const bool isFree = _store->GetStoredFreeGemsAmount() > 0;
    const bool needsVideo = !isFree && _store->GetStoredAdFreeGemsAmount() > 0;
    ShowBackground(ConfigService::DEFAULT_ID);
    gemAmountText->Set(CurrencyText(
        CurrencyTypes::Gem, _settings->GetGlobalConfig<GlobalStoreSettings>().FreeGemSettings.AmountOfGemsToGive));
    gemAmountText->object().setActive(isFree);
    activeCard->setActive(isFree);
    stateText->Set(LocID(isFree || needsVideo ? "Free_rwygudh" : "FreeGems_None_qk2z9es"));
    freeAvailableGroup->setActive(!needsVideo);
    adButton->setActive(needsVideo);

    timerGroup->setActive(!isFree);
    nextTimerText->CountTo(_timeService->Now() + TimeSpan::FromSeconds(_store->GetNextAvailableFreeGemsInSeconds()));

    notificationIcon->ShowWhatWaits(isFree, needsVideo, *_adsService);
}

void FreeGemsCardUI::UI_ShowFreeGemPopup() {
    publish(UIShowFreeGemPopupEvent{object().position()});
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}
}  // namespace

CONTENT(FreeGemsCardUI, BASE(ShopCard), activeCard, freeAvailableGroup, adButton, timerGroup, stateText, gemAmountText,
        nextTimerText, notificationIcon, ACTION(UI_ShowFreeGemPopup))
