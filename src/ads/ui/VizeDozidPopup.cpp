#include <algorithm>
#include <utility>

#include "ads/api/AdsPanelIds.h"
#include "ads/api/VizeDozidMessages.h"
#include "ads/api/VizeDozidReward.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "ads/vizedozid/VizeDozidSettings.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/config/ToggleMapping.h"
#include "core/save/PlayerCurrencies.h"
#include "core/text/DurationText.h"
#include "engine/canvas/button.h"
#include "events/api/LTESettings.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardScreenMessages.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/ui/StorePrice.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/widgets/buttons/PriceButton.h"

namespace {
// Sells visits of the king (Vize Dozid) in several lengths. Also shows how long he will stay and how many obstacles
// were destroyed since he arrived. After he leaves, the popup can open automatically and offer to bring him back.
class VizeDozidPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowVizeDozidPopupEvent& message);
    void UI_BuyIAP();
    void IncreaseIAPIndex() { Select(_vizeDozidIndex + 1); }
    void DecreaseIAPIndex() { Select(_vizeDozidIndex - 1); }

protected:
    void OnInit() override;
    void Update() override;
    void OnSeen() override;
    void OnHideCalled() override;

    Ref<UILocLabelTextMesh> titleText, activeInText, timerText, addTimeText, obstacleDestroyedText;
    Ref<CharacterImage> modelImage;
    Ref<SceneObject> activePFX, iapButtonGroup, costGroup, maxedGroup, obstaclesGroup, dizurMessageText;
    SceneObjects refreshStateTexts;
    Ref<Button> increaseIAPButton, decreaseIAPButton;
    Ref<StorePrice> storeButton;  // only one of storeButton, currencyButton and freeButton is shown
    Ref<PriceButton> currencyButton;
    Ref<SceneObject> freeButton;

private:
    const IAPData& Product() const;
    int ProductMinutes() const;
    int FirstOffer() const;
    void Select(int index);
    void RefreshStates();
    void ShowKing(bool isAwake);
    void ShowPrice();
    void ShowTimeLeft();
    void TakeFree();
    Task<> Buy();
    void AfterBuying(bool hasBought);

    Inject<ConfigService> _configService;
    Inject<IAPService> _iapService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<ActiveCampaign> _activeCampaign;
    InjectFromLevel<VizeDozidService> _vizeDozid;
    int _vizeDozidIndex = 0;
    std::optional<bool> _isShownAwake;
    int64_t _shownSeconds = 0;
    bool _showRefreshState = false, _purchased = false, _freeGiven = false;
};
}  // namespace

CONTENT(VizeDozidPopup, BASE(UIPanel_Popup), titleText, activeInText, timerText, addTimeText, obstacleDestroyedText,
        modelImage, activePFX, iapButtonGroup, costGroup, maxedGroup, obstaclesGroup, dizurMessageText,
        refreshStateTexts, increaseIAPButton, decreaseIAPButton, storeButton, currencyButton, freeButton,
        ACTION(UI_BuyIAP), ACTION(IncreaseIAPIndex), ACTION(DecreaseIAPIndex))
OPENED_BY(VizeDozidPopup, POPUP_VIZEDOZID, UIShowVizeDozidPopupEvent)

static std::string KingsTime(int64_t seconds, int units) {
    return GetFormattedTimeFromSeconds(float(seconds), TimeFormatOptions::None, units, false, true);
}

void VizeDozidPopup::OnInit() {
    on([this](const OnVizeDozidUpdatedEvent&) { RefreshStates(); });
}

void VizeDozidPopup::OnShowPopup(const UIShowVizeDozidPopupEvent& message) {
    const auto* event = _activeCampaign->IsEvent() ? _configService->GetDynamicConfig<LTESettings>() : nullptr;
    titleText->Set(LocID(event ? "King_EventTitle_krzpdni" : "King_Title_dgfzynn"));
    activeInText->Set({LocID("King_ActiveIn_wwbsmeh"), {event ? event->DisplayName : LocID("King_AtHome_rfjlbuu")}});
    _vizeDozidIndex = FirstOffer();
    _purchased = _freeGiven = false;
    _showRefreshState = message.ShowRefreshOptions;
    _isShownAwake.reset();
    ShowPopup();
    RefreshStates();
}

int VizeDozidPopup::FirstOffer() const {
    const int usual = _vizeDozid->Settings().StartingIndex;
    for (int index = usual; index >= 0; --index) {
        if (!_vizeDozid->IsMaxedOut(index)) return index;
    }
    return usual;
}

const IAPData& VizeDozidPopup::Product() const {
    return *_vizeDozid->Settings().VizeDozidIAPs.at(size_t(_vizeDozidIndex));
}

int VizeDozidPopup::ProductMinutes() const { return _vizeDozid->GetKingRewardInMins(_vizeDozidIndex); }

void VizeDozidPopup::Select(int index) {
    _vizeDozidIndex = std::clamp(index, 0, int(_vizeDozid->Settings().VizeDozidIAPs.size()) - 1);
    RefreshStates();
}

void VizeDozidPopup::RefreshStates() {
    if (!IsShown() || !_vizeDozid) return;
    const int next = _vizeDozidIndex + 1;
    for (const Ref<Button>& step : {increaseIAPButton, decreaseIAPButton})
        step->object().setActive(!_vizeDozid->HasFreeVisit());  // a free visit has a fixed length
    increaseIAPButton->setInteractable(next < int(_vizeDozid->Settings().VizeDozidIAPs.size()) &&
                                       !_vizeDozid->IsMaxedOut(next));
    decreaseIAPButton->setInteractable(_vizeDozidIndex > 0);
    addTimeText->Set({LocID("King_AddTime_eksmfzp"), {KingsTime(ProductMinutes() * 60, 1)}});
    const bool isMaxedOut = _vizeDozid->IsMaxedOut(_vizeDozidIndex);
    maxedGroup->setActive(isMaxedOut);
    iapButtonGroup->setActive(!isMaxedOut);
    costGroup->setActive(!isMaxedOut);
    dizurMessageText->setActive(!_showRefreshState);
    for (const Ref<SceneObject>& text : refreshStateTexts) text->setActive(_showRefreshState);

    const VizeDozidSaveData& record = *_vizeDozid->SaveData();
    obstaclesGroup->setActive(record.ObstaclesDestroyed > 0 && (_vizeDozid->VizeDozidActive() || _showRefreshState));
    obstacleDestroyedText->SetTextDirectly(format("<sprite name=jubble> {}", record.ObstaclesDestroyed));
    ShowKing(record.KingActive);
    _shownSeconds = -1;
    if (record.KingActive)
        ShowTimeLeft();
    else
        timerText->Set(LocID("King_Away_jjjfijt"));
    ShowPrice();
}

void VizeDozidPopup::ShowKing(bool isAwake) {
    if (isAwake == std::exchange(_isShownAwake, isAwake)) return;
    activePFX->setActive(isAwake);
    modelImage->Show(_configService->NeedDynamicConfig<AllCharacterVisuals>().VizeDozidModel,
                     isAwake ? WorkerAnimationParameters::REWARDCLAIM : WorkerAnimationParameters::SLEEP);
}

// A price in gems never disables the button, even if the player cannot afford it.
void VizeDozidPopup::ShowPrice() {
    const IAPData& product = Product();
    const bool isFree = _vizeDozid->HasFreeVisit(), isForMoney = bool(product.IAPProduct);
    freeButton->setActive(isFree);
    storeButton->object().setActive(!isFree && isForMoney);
    currencyButton->object().setActive(!isFree && !isForMoney);
    if (isFree) return;
    if (isForMoney) return storeButton->Show(product.ProductId());
    const bool isAffordable = product.CurrencyCost == CurrencyTypes::Gem ||
                              _playerCurrencies->CanAfford(product.CurrencyCost, product.CurrencyCostAmount);
    currencyButton->Show(product.CurrencyCost, product.CurrencyCostAmount, isAffordable);
    currencyButton->object().get<Button>()->setInteractable(isAffordable);
}

void VizeDozidPopup::Update() {
    if (IsShown() && _vizeDozid && _vizeDozid->SaveData()->KingActive) ShowTimeLeft();
}

void VizeDozidPopup::ShowTimeLeft() {
    const int64_t seconds = std::max<int64_t>(0, int64_t(_vizeDozid->GetRemainingTime()));
    if (seconds != std::exchange(_shownSeconds, seconds))
        timerText->Set({LocID("King_TimeLeft_ybhpngy"), {KingsTime(seconds, 2)}});
}

// Checks the limit again, because the event may now end before this visit would.
void VizeDozidPopup::UI_BuyIAP() {
    if (_vizeDozid->IsMaxedOut(_vizeDozidIndex)) return RefreshStates();
    if (_vizeDozid->HasFreeVisit())
        TakeFree();
    else
        run(Buy());
}

void VizeDozidPopup::TakeFree() {
    const int minutes = ProductMinutes();
    _vizeDozid->TakeFreeVisit(minutes);
    _freeGiven = true;
    AfterBuying(true);
    publish(UIShowMultiRewardPopupEvent{
        .AllResults = {MakeResults<RewardResults>(std::make_shared<RewardVizeDozid>(minutes))},
        .OnFinished = callback([this] { UI_ClosePopup_Cancel(); })});
}

Task<> VizeDozidPopup::Buy() {
    const IAPData& product = Product();
    const bool hasBought =
        co_await _iapService->PurchaseItem(product, {.sourcePosition = object().position(),
                                                     .productParameters = {.sku = product.ProductId(),
                                                                           .name = std::string(product.name()),
                                                                           .category = "",
                                                                           .source = "VizeDozidPopup"}});
    AfterBuying(hasBought);
}

void VizeDozidPopup::AfterBuying(bool hasBought) {
    _purchased = hasBought;
    _showRefreshState = false;
    RefreshStates();
}

void VizeDozidPopup::OnSeen() {
    if (_vizeDozid) _vizeDozid->NoteOffered();
}

void VizeDozidPopup::OnHideCalled() {
    Json parameters = Json::object();
    parameters.set("PopUpEngagement", _purchased ? "PURCHASED" : "CLOSED");
    const char* source = _showRefreshState ? "VizeDozidExpiredPopup"
                         : _freeGiven      ? "VizeDozidFreePopup"
                                           : "VizeDozidPopup";
    publish(ClaimAnalyticEvent{TransactionMethodTypes::SINK, source, parameters});
}
