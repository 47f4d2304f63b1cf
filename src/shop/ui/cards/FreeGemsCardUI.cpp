#include "ads/api/AdMessages.h"
#include "ads/api/IAdsService.h"
#include "core/config/ConfigService.h"
#include "core/time/ITimeService.h"
#include "engine/canvas/button.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/refills/StoreService.h"
#include "rewards/refills/StoreSettings.h"
#include "shop/api/ShopPopupMessages.h"
#include "shop/ui/cards/ProductCards.h"
#include "ui/widgets/CountdownLabel.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/buttons/PaidButton.h"

namespace {
// Shows whether free gems are available. A tap claims them, or opens a popup if none can be claimed without watching an
// ad.
class FreeGemsCardUI : public ShopCard {
public:
    void ShowFreeGemCardContent();
    void UI_TakeFreeGems();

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
    InjectFromLevel<StoreService> _store;
};

void FreeGemsCardUI::Awake() {
    PaidButton::On(*object().get<Button>());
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

void FreeGemsCardUI::UI_TakeFreeGems() {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    if (!_store) return;
    const bool hasFilm = _store->GetStoredAdFreeGemsAmount() > 0;
    if (_store->GetStoredFreeGemsAmount() == 0 && !(hasFilm && _adsService->CheckHasRemovedAds()))
        return publish(UIShowFreeGemPopupEvent{object().position()});
    _store->ClaimFreeGems(object().position(), true, StoreService::ClaimSource);
    object().get<PaidButton>()->LetRest();
}
}  // namespace

CONTENT(FreeGemsCardUI, BASE(ShopCard), activeCard, freeAvailableGroup, adButton, timerGroup, stateText, gemAmountText,
        nextTimerText, notificationIcon, ACTION(UI_TakeFreeGems))
