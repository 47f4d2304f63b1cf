#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/ui/wumbles/AbilityViews.h"
#include "collections/ui/wumbles/MetaWumbleUpgradeButtonUI.h"
#include "collections/ui/wumbles/WumbleLooks.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/text/DurationText.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "events/api/ILTEService.h"
#include "events/api/LTEMessages.h"
#include "hud/api/HudMessages.h"
#include "localisation/LocStruct.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/cards/CopiesBar.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Shows a Wumble's details: its model on a pedestal, and its abilities. The player can upgrade the Wumble here, or go
// to where its copies are found. The arrows step through the whole collection.
class MagicWumbleInfoPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowMetaWumbleInfoPopupEvent& request);
    void OnNextWumbleTapped() { Step(1, *nextButtonTween); }
    void OnPreviousWumbleTapped() { Step(-1, *previousButtonTween); }
    void UI_UnownedButtonTapped();
    void OnRenderTextureTouched();
    void GoToLTE();
    void GoToChestsInStore();
    void GoToQuarry();

protected:
    void OnInit() override;
    void OnHideCalled() override;

    Ref<UILocLabelTextMesh> titleText, subTitleText, cardLevel, lockedText, unownedText, lteTimerText;
    Ref<RarityMarker> wumbleRarityMarker;
    Ref<AddressableImage> wumbleBackgroundImage, lteImage;
    Ref<CharacterImage> rawImage;
    Ref<PooledItems> allAbilityUI;
    Ref<CopiesBar> progressionGroup;
    Ref<MetaWumbleUpgradeButtonUI> metaWumbleUpgradeButtonUI;
    Ref<SceneObject> levelGroup, lockGroup, unownedGroup, inLTEGroup, lteLinkGroup, cycleButtonGroup;
    // overlays that grey out the arrows at the ends of the collection
    Ref<SceneObject> nextButtonGroup, previousButtonGroup;
    Ref<TweenAnimator> nextButtonTween, previousButtonTween;
    Color lockedModelColor;

private:
    void Step(int by, TweenAnimator& arrow);
    void SetWumbleInfo();
    void RefreshWumbleInfo();
    void ShowWhereItIsFound();
    void ShowLock(const LocStruct& text);
    void ShowHint(const LocStruct& text);
    Task<> KeepEventTimer();
    bool IsOfThisCampaign() const;
    bool IsItsEventOn() const;
    bool ShopSellsMagicChests() const;  // if not, the popup sends the player to the quarry

    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    InjectFromLevel<MetaWumbleService> _wumbles;
    InjectFromLevel<ILTEService> _lteService;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    Ref<MetaWumbleInstance> _wumble;
    std::vector<Ref<MetaWumbleInstance>> _all;  // in the order that the collection had when the popup opened
    int _index = 0;
    std::string _campaignId;
    bool _hideUpgradeState = false;
    Task<> _eventTimer;
};
}  // namespace

CONTENT(MagicWumbleInfoPopup, BASE(UIPanel_Popup), titleText, subTitleText, cardLevel, lockedText, unownedText,
        lteTimerText, wumbleRarityMarker, wumbleBackgroundImage, lteImage, rawImage, allAbilityUI, progressionGroup,
        metaWumbleUpgradeButtonUI, levelGroup, lockGroup, unownedGroup, inLTEGroup, lteLinkGroup, cycleButtonGroup,
        nextButtonGroup, previousButtonGroup, nextButtonTween, previousButtonTween, lockedModelColor,
        ACTION(OnNextWumbleTapped), ACTION(OnPreviousWumbleTapped), ACTION(UI_UnownedButtonTapped), ACTION(GoToLTE))
OPENED_BY(MagicWumbleInfoPopup, MAGICWUMBLES_INFOPOPUP, UIShowMetaWumbleInfoPopupEvent)

void MagicWumbleInfoPopup::OnInit() {
    on(rawImage->OnTouched, &MagicWumbleInfoPopup::OnRenderTextureTouched);
    on([this](const MetaWumblesUpdatedEvent&) {
        if (_wumble) RefreshWumbleInfo();
    });
}

void MagicWumbleInfoPopup::OnShowPopup(const UIShowMetaWumbleInfoPopupEvent& request) {
    MetaWumbleInstance* wumble =
        _wumbles ? _wumbles->GetWumbleInstance(request.MetaWumbleID, request.CampaignID) : nullptr;
    if (!wumble) return;
    _hideUpgradeState = request.HideUpgradeOption;
    _campaignId = request.CampaignID.empty() ? _activeCampaign->Id() : request.CampaignID;
    cycleButtonGroup->setActive(!_hideUpgradeState);
    inLTEGroup->setActive(_campaignId != ConfigService::DEFAULT_ID);

    const MetaWumblesByState sorted = _wumbles->GetAllSortedWumbles(_campaignId);
    _all.clear();
    for (const auto* section : {&sorted.Found, &sorted.NotFound, &sorted.Locked}) {
        for (MetaWumbleInstance* each : *section) {
            if (each == wumble) _index = int(_all.size());
            _all.push_back(each);
        }
    }
    SetWumbleInfo();
    ShowPopup();
}

void MagicWumbleInfoPopup::Step(int by, TweenAnimator& arrow) {
    const int next = _index + by;
    if (!_wumble || next < 0 || next >= int(_all.size())) return;
    arrow.Play();
    _index = next;
    SetWumbleInfo();
}

void MagicWumbleInfoPopup::SetWumbleInfo() {
    _wumble = _all[_index];
    _wumble->WumbleSeen();
    nextButtonGroup->setActive(_index + 1 >= int(_all.size()));
    previousButtonGroup->setActive(_index < 1);

    const MetaWumbleData& data = _wumble->Data;
    titleText->Set(data.DisplayName);
    wumbleBackgroundImage->SetSprite(data.MainBackgroundAddress);
    wumbleRarityMarker->SetRarity(data.RarityType);
    progressionGroup->SetIcon(RarityLookOf(data, *_configService, _campaignId).IconSpriteId);
    metaWumbleUpgradeButtonUI->Init(*_wumble, "MagicWumbleInfoPopup");
    rawImage->SetRigPrefab(data.WumblePedestalAddress);
    rawImage->Show(data.CharacterVisualElement());
    RefreshWumbleInfo();

    lteLinkGroup->setActive(false);
    _eventTimer = !data.EventId.empty() && IsOfThisCampaign() ? KeepEventTimer() : Task<>();
}

void MagicWumbleInfoPopup::RefreshWumbleInfo() {
    const MetaWumbleInstance& wumble = *_wumble;
    subTitleText->Set(wumble.IsLocked() ? LocID("Wumble_Hidden_wifhqvv") : wumble.Data.Description);
    rawImage->setColor(wumble.IsLocked() ? lockedModelColor : Color());
    levelGroup->setActive(wumble.IsOwned());
    cardLevel->Set(wumble.IsMaxLevel() ? LocID("Level_Max_csgkjgi") : LevelText(wumble.WumbleLevel()));

    const bool canRise = wumble.IsOwned() && !wumble.IsMaxLevel();
    metaWumbleUpgradeButtonUI->object().setActive(canRise && !_hideUpgradeState && IsOfThisCampaign());
    metaWumbleUpgradeButtonUI->SetupUpgradeCosts();
    lockGroup->setActive(false);
    unownedGroup->setActive(false);
    if (!wumble.IsOwned() && IsOfThisCampaign()) ShowWhereItIsFound();

    const bool isCollecting = !wumble.IsOwned() && !lockGroup->active() && wumble.Amount() > 0;
    progressionGroup->object().setActive(canRise || isCollecting);
    progressionGroup->ShowAmount(wumble.Amount(), wumble.GetNextUpgradeCostMetaWumble());
    progressionGroup->ShowReadiness(wumble.HasEnoughMetaWumblesToUpgrade(), wumble.HasEnoughCurrencyToUpgrade());

    allAbilityUI->Fill(wumble.Data.Abilities, [&](MagicWumbleAbilityUI& row, const UnlockableAbility& ability) {
        row.SetupAbility(ability, wumble.WumbleLevel(), wumble);
        row.SetTapCallback(true);
    });
}

void MagicWumbleInfoPopup::ShowWhereItIsFound() {
    const MetaWumbleData& data = _wumble->Data;
    if (!data.FoundInEvents)
        return _wumble->IsLocked()
                   ? ShowLock(UnlockHintOf(data))
                   : ShowHint(LocID(ShopSellsMagicChests() ? "Shop_Visit_mqzakpl" : "Wumble_InQuarry_kdfwmsa"));
    const LTESettings* event = EventOf(data, *_configService);
    if (!event) return;
    if (_wumble->IsUnowned() && IsItsEventOn())
        ShowHint(EventHintOf(_wumble->FlagThatWakes(*event, _lteService->GetFlagAlreadyCollected()), *event));
    else
        ShowLock(EventHintOf(_wumble->FlagThatWakes(*event, 0), *event));
}

void MagicWumbleInfoPopup::ShowLock(const LocStruct& text) {
    lockedText->Set(text);
    lockGroup->setActive(true);
}

void MagicWumbleInfoPopup::ShowHint(const LocStruct& text) {
    unownedText->Set(text);
    unownedGroup->setActive(true);
}

bool MagicWumbleInfoPopup::IsOfThisCampaign() const { return _campaignId == _activeCampaign->Id(); }

bool MagicWumbleInfoPopup::ShopSellsMagicChests() const {
    return _unlocks && _unlocks->CheckIsUnlocked(SystemUnlockingTypes::MagicStoreChest);
}

bool MagicWumbleInfoPopup::IsItsEventOn() const {
    return _lteService && _lteService->GetActiveLTECalendar().LTEID == _wumble->Data.EventId;
}

Task<> MagicWumbleInfoPopup::KeepEventTimer() {
    lteImage->SetSprite(EventIconOf(_wumble->Data, *_configService));
    while (_wumble) {
        lteLinkGroup->setActive(IsItsEventOn());
        if (IsItsEventOn()) lteTimerText->SetTextDirectly(CountdownText(_lteService->GetLTETimeInSeconds()));
        co_await seconds(1);
    }
}

void MagicWumbleInfoPopup::OnRenderTextureTouched() { HapticsService::PlayHaptic(ImpactFeedbackStyle::Medium); }

void MagicWumbleInfoPopup::UI_UnownedButtonTapped() {
    if (!_wumble) return;
    if (_wumble->Data.FoundInEvents) return GoToLTE();
    ShopSellsMagicChests() ? GoToChestsInStore() : GoToQuarry();
}

// These functions close the popup first, because it would cover the screen that they open.

void MagicWumbleInfoPopup::GoToLTE() {
    UI_ClosePopup_Cancel();
    publish(LTEScreenOpenEvent{.ForceShow = true});
}

void MagicWumbleInfoPopup::GoToChestsInStore() {
    UI_ClosePopup_Cancel();
    publish(UIShowShopEvent{.group = ShopGroups::Chests});
}

void MagicWumbleInfoPopup::GoToQuarry() {
    UI_ClosePopup_Cancel();
    publish(UIHUDEvent());
}

void MagicWumbleInfoPopup::OnHideCalled() {
    _eventTimer = {};
    _wumble = nullptr;
    metaWumbleUpgradeButtonUI->Reset();
    publish(MetaWumblesUpdatedEvent());  // the Wumbles that were viewed are no longer new
}
