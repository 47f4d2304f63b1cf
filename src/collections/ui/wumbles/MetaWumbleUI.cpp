#include "collections/ui/wumbles/MetaWumbleUI.h"

#include <utility>

#include "collections/ui/wumbles/WumbleLooks.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/ConfigService.h"
#include "engine/animation/animator.h"
#include "engine/canvas/label.h"
#include "events/api/ILTEService.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/ui/cards/CopiesBar.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(MetaWumbleUI, BASE(CollectibleTile), CanShowLinkedLTE, wumbleImage, rarityBG, backFrameBG, rarityFrameBG,
        titleBG, lteActiveImage, rawImage, wumbleLevel, wumbleTitle, genericUnlockLevelText, unownedNote,
        wumbleLevelGroup, newCardIcon, lockedGroup, maxLevelGroup, noOwnedGroup, lockedBackground, _lockedIconColor,
        _unOwnedIconColor, _ownedIconColor, ACTION(OnTapped))

void MetaWumbleUI::OnEnable() {
    if (AllowAutoRefresh) RefreshData();
}

void MetaWumbleUI::SetMetaWumbleData(MetaWumbleInstance& wumble) { SetMetaWumbleData(wumble, Look()); }

void MetaWumbleUI::SetMetaWumbleData(ElementId id, bool forceUnownedState, const std::string& campaignId) {
    if (MetaWumbleInstance* wumble = _wumbles->GetWumbleInstance(id, campaignId))
        SetMetaWumbleData(*wumble,
                          {.ForceUnOwned = forceUnownedState && wumble->IsOwned(), .ConfigOverride = campaignId});
}

void MetaWumbleUI::SetMetaWumbleData(MetaWumbleInstance& wumble, const Look& look) {
    ForceUnOwnedState = _countsUntilActive = look.ForceUnOwned;
    _hideLockState = look.HideLockState;
    _blockUpgradeBarUpdates = false;
    cardInfoGroup->setActive(false);
    SetData(wumble, look.ConfigOverride);
    RefreshData(look.ForceLocked);
}

void MetaWumbleUI::SetData(MetaWumbleInstance& wumble, const std::string& configOverride) {
    _wumble = &wumble;
    BeginAnew();
    const MetaWumbleData& data = wumble.Data;
    if (!data.EventId.empty()) lteActiveImage->SetSprite(EventIconOf(data, *_configService));
    genericUnlockLevelText->Set(data.IsManualUnlocked ? LocID("Wumble_Hidden_wifhqvv") : QuarryText(data.UnlockLevel));

    const MetaWumbleRarityGroup& rarity = RarityLookOf(data, *_configService, configOverride);
    wumbleTitle->Set(data.DisplayName);
    wumbleTitle->TextMesh().setColor(rarity.TitleTextColor);
    wumbleLevel->TextMesh().setColor(rarity.LevelTextColor);
    wumbleImage->SetSprite(data.IconAddress);
    rarityBG->SetSprite(rarity.RarityBGSpriteId);
    backFrameBG->SetSprite(rarity.RarityBackBGSpriteId);
    ShowPart(*rarityFrameBG, rarity.RarityFrameSpriteId);
    ShowPart(*titleBG, rarity.TitleBGSpriteId);
    copiesBar->SetIcon(rarity.IconSpriteId);
    Return3DRender();
}

void MetaWumbleUI::RefreshData(bool forceLocked) {
    if (!_wumble) return;
    const bool isOwned = _wumble->IsOwned(), isUnowned = ForceUnOwnedState || _wumble->IsUnowned();
    const bool isLocked = (_wumble->IsLocked() || forceLocked) && !_hideLockState && !isUnowned && !isOwned;
    const bool hasBar = ((!isLocked && _wumble->Amount() > 0) || isOwned) && !_wumble->IsMaxLevel();
    newCardIcon->setActive(_wumble->IsNewWumble() && !forceLocked);
    wumbleLevelGroup->setActive(isOwned && !isUnowned);
    ShowLocked(isLocked);
    copiesBar->object().setActive(hasBar);
    noOwnedGroup->setActive(isUnowned);
    unownedNote->setActive(!hasBar);  // the note takes the bar's place
    maxLevelGroup->setActive(_wumble->IsMaxLevel() && !forceLocked);
    lteActiveImage->object().setActive(CanShowLinkedLTE && IsItsEventOn());

    const Color tint = isUnowned ? _unOwnedIconColor : isOwned ? _ownedIconColor : _lockedIconColor;
    wumbleImage->setColor(tint);
    rawImage->setColor(tint);
    wumbleLevel->Set({LocID("Level_Short"), {std::to_string(_wumble->WumbleLevel())}});
    ShowProgress();
}

void MetaWumbleUI::ShowLocked(bool isLocked) {
    lockedGroup->setActive(isLocked);
    rarityBG->SetOverrideSprite(isLocked ? lockedBackground : "");
}

bool MetaWumbleUI::IsItsEventOn() const {
    const std::string& event = _wumble->Data.EventId;
    return !event.empty() && _lteService && _lteService->GetActiveLTECalendar().LTEID == event;
}

std::optional<CollectibleTile::Progress> MetaWumbleUI::GetProgress() const {
    if (!_wumble) return {};
    return Progress{_wumble->Amount(),
                    _countsUntilActive ? _wumble->Data.AmountToActivate : _wumble->GetNextUpgradeCostMetaWumble(),
                    !_countsUntilActive && _wumble->HasEnoughMetaWumblesToUpgrade(),
                    _wumble->HasEnoughCurrencyToUpgrade()};
}

void MetaWumbleUI::AllowCardTap(Callback<ElementId> onPressed, bool showInfoIcon) {
    _onPressed = onPressed;
    AllowTap(showInfoIcon);
}

void MetaWumbleUI::OnTapped() {
    if (_wumble) _onPressed(_wumble->Id());
    RefreshData();
}

void MetaWumbleUI::Show3DRender() {
    if (!_wumble) return;
    wumbleImage->object().setActive(false);
    rawImage->object().setActive(true);
    rawImage->Show(_wumble->Data.CharacterVisualElement(), "RewardClaim");
}

void MetaWumbleUI::Return3DRender() {
    rawImage->Clear();
    rawImage->object().setActive(false);
    wumbleImage->object().setActive(true);
}

void MetaWumbleUI::SetFakeCardRewardAmount(int startingAmount, int tempAmount) {
    if (_countsUntilActive && _wumble) startingAmount += _wumble->Data.AmountToActivate;
    CollectibleTile::SetFakeCardRewardAmount(startingAmount, tempAmount);
}

void MetaWumbleUI::ResetForcedUnowned() {
    if (std::exchange(ForceUnOwnedState, false)) RefreshData();
}

void MetaWumbleUI::UnlockCard() {
    ShowLocked(true);
    noOwnedGroup->setActive(false);
    copiesBar->object().setActive(false);
    rawImage->setColor(_lockedIconColor);
    unlockAnimator->setTrigger("Unlock");
}

void MetaWumbleUI::AEV_UnlockCardState() {
    ForceUnOwnedState = true;
    RefreshData();
}
