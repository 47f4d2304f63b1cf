#include "events/ui/battlepass/BattlePassPopup.h"

#include <utility>

#include "account/api/AccountPanelIds.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "app/api/GameModeMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/DebugPassword.h"
#include "engine/base/format.h"
#include "engine/canvas/label.h"
#include "engine/input/pointer.h"
#include "engine/scene/prefab.h"
#include "events/api/BattlePassMessages.h"
#include "events/api/EventsPanelIds.h"
#include "events/battlepass/BattlePassPopups.h"
#include "events/battlepass/BattlePassRewardPayout.h"
#include "events/battlepass/BattlePassService.h"
#include "events/ui/battlepass/BattlePassProgressBar.h"
#include "events/ui/battlepass/BattlePassRewardItem.h"
#include "events/ui/battlepass/BattlePassSequences.h"
#include "events/ui/battlepass/BattlePassTierList.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/ui/StorePrice.h"
#include "tutorial/api/IFTUEService.h"
#include "ui/api/PopupMessages.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanelService.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/CountdownLabel.h"

CONTENT(BattlePassPopup, BASE(UIPanel_Popup), list, bar, sequences, standardContainers, endedContainers, freeContainer,
        premiumContainer, premiumButton, timerLabel, FreeBackgroundImage, PremiumBackgroundImage, FreeBannerImage,
        MainBannerImage, FooterBackgroungImage, HeroImage, DarediriShowcase, EventIcon, TopGradientImages,
        MiddleGradientImages, TitleLabel, FreeLabel, ACTION(UI_ClaimAll), ACTION(UI_PurchasePremium),
        ACTION(UI_OpenInfo))
OPENED_BY(BattlePassPopup, POPUP_BATTLEPASS_MAIN, UIShowBattlePassPopupEvent)

void BattlePassPopup::OnInit() {
    on(list->OnClaim, &BattlePassPopup::ClaimTier);
    on(list->OnClaimBonus, &BattlePassPopup::ClaimBonus);
    on([this](const BattlePassUpdatedEvent&) {
        if (!IsShown()) return;
        if (_pass->BattlePassState() == BattlePassStates::Active) return Build();
        UI_ClosePopup_Confirm();
    });
    on([this](const UnlockPremiumBattlePassEvent&) {
        if (IsShown()) Build();
    });
    on([this](const ActiveScopeDisposedEvent&) {
        if (IsShown()) UI_ClosePopup_Cancel();
    });
}

// Opens the screen, or reopens it after a reward. Once the season has ended, the screen opens only for premium players,
// because others could not claim anything on it.
void BattlePassPopup::Reopen() {
    if (!_pass || _pass->BattlePassState() == BattlePassStates::NoMoreEvents) return;
    if (_pass->BattlePassState() == BattlePassStates::Active || _pass->SaveData().IsPremium) ShowPopup();
}

void BattlePassPopup::OnTurnOn() {
    _interactionStateHolder = _gameStateService->GetInteractionStateHolder();
    if (_pass && _pass->FindTheme()) Build();
}

void BattlePassPopup::OnSeen() {
    if (!_pass) return;
    _pass->SaveData().BattlePassSeenPopup = true;
    if (_popups) _popups->SetAutoShowTimer();
    publish(SaveGameEvent{.Source = "BattlePassSeen"});
}

void BattlePassPopup::OnTurnOff() {
    _interactionStateHolder = {};
    _renderingPause = {};
    sequences->Stop();
}

void BattlePassPopup::Build() {
    BattlePassSaveData& pass = _pass->SaveData();
    const BattlePassThemeSettings& theme = _pass->Theme();
    const bool hasEnded = _pass->BattlePassState() == BattlePassStates::Claim;
    sequences->Stop();
    for (const auto& group : standardContainers) group->setActive(!hasEnded);
    for (const auto& group : endedContainers) group->setActive(hasEnded);
    freeContainer->setActive(!pass.IsPremium);
    premiumContainer->setActive(pass.IsPremium);
    _pass->StartPremiumOffer();  // must come first, so that this screen and the offer's own popup show the same price
    if (_pass->SellsPremium())
        ShowPrice();
    else
        premiumButton->ShowText(IAPService::NO_PRICE);
    timerLabel->CountTo(DateTime(pass.BattlePassEndDateTimestamp));
    ShowArt(theme);
    list->Rebuild();
    bar->Show(theme, _pass->BattlePassCurrency(), pass.IsPremium);

    PlayOpeningSequence();
    ReportUnlockedTiers();
    pass.LastSeenPoints = _pass->BattlePassCurrency();
    _disableOnOpenAnimations = false;
}

void BattlePassPopup::ShowPrice() {
    _product = &_pass->PremiumProduct();
    premiumButton->Show(_product->ProductId());
}

void BattlePassPopup::ShowArt(const BattlePassThemeSettings& theme) {
    FreeBackgroundImage->SetSprite(theme.FreeBackgroundSpriteId);
    PremiumBackgroundImage->SetSprite(theme.PremiumBackgroundSpriteId);
    FreeBannerImage->SetSprite(theme.FreePassBanner);
    MainBannerImage->SetSprite(theme.MainBanner);
    FooterBackgroungImage->SetSprite(theme.FooterBackground);
    HeroImage->SetSprite(theme.HeroArt);
    DarediriShowcase->SetSprite(theme.DarediriShowcase);
    EventIcon->SetSprite(theme.EventIcon);
    for (const auto& gradient : TopGradientImages) gradient->setColor(theme.TopGradient);
    for (const auto& gradient : MiddleGradientImages) gradient->setColor(theme.MiddleGradient);
    TitleLabel->Set(theme.DisplayName);
    TitleLabel->TextMesh().setMaterial(theme.TitleFontMaterial);
    FreeLabel->TextMesh().setMaterial(theme.FreeFontMaterial);
}

void BattlePassPopup::PlayOpeningSequence() {
    BattlePassSaveData& pass = _pass->SaveData();
    // After the first reward, this screen reopens behind the last pages of the tutorial.
    const bool isInSight = !IsInTutorial() && !PanelService().PanelIsActive(TollmarkPanelIds::POPUP_LTE_INFO);
    if (pass.IsPremium && isInSight && !std::exchange(pass.BattlePassSeenPremiumUnlock, true))
        return sequences->PlayPremiumUnlockAnim();
    if (!pass.BattlePassSeenPopup) return sequences->PlayFirstSeenAnim();
    if (IsInTutorial()) return list->ScrollTo(0);  // the tutorial points at the first tier
    if (!_disableOnOpenAnimations) list->ScrollToLatestItem();
    if (_pass->BattlePassCurrency() > pass.LastSeenPoints) sequences->PlayPointsGained(pass.LastSeenPoints);
}

// Reports to analytics the tiers that were reached since the player last saw this screen.
void BattlePassPopup::ReportUnlockedTiers() const {
    const BattlePassThemeSettings& theme = _pass->Theme();
    const int steps = _pass->GetUnlockedTiers().Steps();
    for (int step = theme.GetUnlockedTiers(_pass->SaveData().LastSeenPoints).Steps(); step < steps; ++step) {
        ClaimAnalyticEvent claim{.ClaimSource = "UnlockBattlePassTier", .ClaimSourceParameters = Json::object()};
        Json& tier = claim.Rewards.set("r1", Json::object());
        tier.set("tierId", step);
        tier.set("tierType", step > theme.LastTier() ? "Bonus" : "Standard");
        publish(claim);
    }
}

// Updates the price when the discount starts or ends. Also lets testers replay the animations with keys.
void BattlePassPopup::Update() {
    if (IsShown() && _pass && _pass->SellsPremium() && _product != &_pass->PremiumProduct()) ShowPrice();
    const std::string typed = Pointer::current().typed();
    if (typed.empty() || !IsShown() || !_playerDataService->Section<DebugPassword>()->DebugEnabled(false)) return;
    if (typed == "s" || typed == "S") sequences->PlayFirstSeenAnim();
    if (typed == "p" || typed == "P") sequences->PlayPremiumUnlockAnim();
    if (typed == "c" || typed == "C") list->ScrollToLatestItem();
}

// The claim functions close this screen before claiming, because the payout's callback may reopen it immediately if
// there is no reward to show.

void BattlePassPopup::ClaimTier(int tier, bool premium) {
    _disableOnOpenAnimations = true;
    UI_ClosePopup_Confirm();
    _payout->ClaimTier(tier, premium, callback([this, tier] { AfterRewardShown(tier); }));
}

void BattlePassPopup::AfterRewardShown(int tier) {
    if (!_pass || _pass->SaveData().IsPremium || (tier + 1) % _pass->Settings().FreeTiersPerOffer != 0) return Reopen();
    _disableOnOpenAnimations = false;  // scroll to the latest tier when the screen next opens
    publish(UIShowBattlePassPremiumUpsellPopupEvent{format("BattlePass_Level_{}", tier)});
}

void BattlePassPopup::ClaimBonus() {
    UI_ClosePopup_Confirm();
    _payout->ClaimBonus(callback(&BattlePassPopup::Reopen));
}

void BattlePassPopup::UI_ClaimAll() {
    UI_ClosePopup_Confirm();
    _payout->ClaimAllAndEnd();
}

bool BattlePassPopup::IsInTutorial() const {
    return _ftueService->ActiveFTUE() == FTUESectionId::OnBattlePassFirstTime;
}

void BattlePassPopup::UI_PurchasePremium() {
    if (!_pass->SellsPremium()) return Build();  // the sale ended while the price was still shown
    if (!IsInTutorial()) publish(UIShowBattlePassPremiumUpsellPopupEvent());
}

void BattlePassPopup::UI_OpenInfo() {
    publish(
        UIShowInfoPopupEvent{.ShowBattlePassInfoGroup = true, .ShowNext = {{.ShowBattlePassPremiumInfoGroup = true}}});
}

void BattlePassPopup::UI_Leave() {
    if (!IsInTutorial()) UI_ClosePopup_Confirm();
}

bool BattlePassPopup::IsPlayingScrollAnim() const { return sequences->IsPlayingScrollAnim(); }

SceneObject* BattlePassPopup::FreeTierFTUEObject() const {
    BattlePassRewardItem* row = list->Row(0);
    return row ? &row->object() : nullptr;
}
