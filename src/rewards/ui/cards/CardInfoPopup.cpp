#include <algorithm>

#include "collections/api/IPetOutfits.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/IBuildingCardUsage.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/cards/CardUpgradeDetailsUI.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/ThemedHeadings.h"

namespace {
// Shows the details of a card, and updates them when the card changes. For a card that unlocks outfits, the popup can
// also show how to get the card, or which card level unlocks the next outfit. Marks the card as seen.
class CardInfoPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowCardInfoPopupEvent& request);

protected:
    void OnHideCalled() override { LetGoOfCard(); }

    Ref<CardUpgradeDetailsUI> cardUpgradeDetailsUI;
    Ref<CardUI> cardUI;
    Ref<RarityMarker> rarityMarker;
    Ref<TitleHeaderUI> titleHeaderUI;
    Ref<UILocLabelTextMesh> popupTitleText, popupSubTitleText, cardStatDescriptionText, notInStageText;
    Ref<SceneObject> activeBadgeGroup, recommendedBadgeGroup, goalBadgeGroup;
    Ref<SceneObject> dizurUnlockGroup;
    Ref<UILocLabelTextMesh> dizurUnlockMessageText, dizurOutfitText;
    Ref<AddressableImage> lteImage;

private:
    void OnCardUpdated(const CardUpdatedEvent& message);
    void Refresh();
    LocStruct Subtitle() const;
    void UpdateOutfitData();
    void UpdateBadges();
    void LetGoOfCard();

    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<IBuildingCardUsage> _cardUsage;
    InjectFromLevel<IPetOutfits> _outfits;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    UIShowCardInfoPopupEvent _request;
    Ref<CardInstance> _card;
};
}  // namespace

CONTENT(CardInfoPopup, BASE(UIPanel_Popup), cardUpgradeDetailsUI, cardUI, rarityMarker, titleHeaderUI, popupTitleText,
        popupSubTitleText, cardStatDescriptionText, notInStageText, activeBadgeGroup, recommendedBadgeGroup,
        goalBadgeGroup, dizurUnlockGroup, dizurUnlockMessageText, dizurOutfitText, lteImage)
OPENED_BY(CardInfoPopup, POPUP_CARD_INFO, UIShowCardInfoPopupEvent)

void CardInfoPopup::OnShowPopup(const UIShowCardInfoPopupEvent& request) {
    CardInstance* card = _cardService ? _cardService->GetCardInstance(request.CardID, request.ForceMainGame) : nullptr;
    if (!card) return logError("There is no card '{}' to show", request.CardID);
    LetGoOfCard();
    _request = request;
    _card = card;
    card->CardSeen();
    Refresh();
    on(card->BadgesUpdated, &CardInfoPopup::UpdateBadges);
    on(&CardInfoPopup::OnCardUpdated);
    ShowPopup();
}

void CardInfoPopup::LetGoOfCard() {
    if (_card) off(_card->BadgesUpdated, &CardInfoPopup::UpdateBadges);
    off(&CardInfoPopup::OnCardUpdated);
    _card = nullptr;
}

void CardInfoPopup::OnCardUpdated(const CardUpdatedEvent& message) {
    if (_card && message.CardID == _card->CardID()) Refresh();
}

void CardInfoPopup::Refresh() {
    const std::string configID = _request.ForceMainGame ? ConfigService::DEFAULT_ID : "";
    const CardData& data = _card->CardData();
    popupTitleText->Set(data.CardDisplayName);
    popupSubTitleText->Set(Subtitle());
    cardStatDescriptionText->Set({data.CardDescription, {data.CardDisplayName}});
    notInStageText->Set({LocID("Card_NotInStage_yivwjkj"), {data.CardDisplayName}});
    notInStageText->object().setActive(data.StatType == CardStatTypes::DirectIncomeMultiplier && _cardUsage &&
                                       !_cardUsage->HasCardRequiredForGenerator(_card->CardID()));
    cardUpgradeDetailsUI->SetCardData(*_card, _request.Source, configID, _request.HideUpgradeOption);
    cardUI->SetCardData(*_card, /*forceLockedState*/ false, configID, _request.HideLockedState);
    rarityMarker->SetRarity(data.RarityType, configID);
    titleHeaderUI->Refresh(configID);
    UpdateBadges();
    UpdateOutfitData();
}

LocStruct CardInfoPopup::Subtitle() const {
    if (_card->OwnsCard()) return {LocID("Level_dbcfgqk"), {std::to_string(_card->CardLevel())}};
    return LocID(_card->Locked() && !_request.HideLockedState ? "Card_Locked_bafpggc" : "Card_NotFound_xaewfkz");
}

// Shows how to get a card that unlocks outfits. If there is no text for that, or if the card is locked, shows which
// card level unlocks the next outfit instead. For a locked card, the upgrade details already say how to get it.
void CardInfoPopup::UpdateOutfitData() {
    const std::vector<PetOutfitInfo> outfits = _outfits ? _outfits->DescribeOutfits() : std::vector<PetOutfitInfo>();
    const bool hasWardrobe = _unlocks && _unlocks->CheckIsUnlockedAtHome(SystemUnlockingTypes::PetOutfits);
    bool hasOutfit = false;
    const PetOutfitInfo* next = nullptr;
    for (const PetOutfitInfo& each : outfits) {
        if (each.CardRequiredToUnlock != _card->CardID()) continue;
        hasOutfit = true;
        const bool isAhead = hasWardrobe && !each.IsUnlocked && each.LevelOfCardToUnlock > _card->CardLevel();
        if (isAhead && (!next || each.LevelOfCardToUnlock < next->LevelOfCardToUnlock)) next = &each;
    }
    const bool tellsSource = hasOutfit && _card->HowToUnlockMessage() && !_card->Locked();
    dizurUnlockGroup->setActive(tellsSource || next);
    const bool comesNow = next && next->LevelOfCardToUnlock == _card->CardLevel() + 1;
    dizurOutfitText->object().setActive(comesNow);
    if (comesNow) dizurOutfitText->Set({LocID("Card_NextOutfit_szbsguf"), {next->OutfitDisplayName}});
    if (!tellsSource && !next) return;
    dizurUnlockMessageText->Set(tellsSource
                                    ? LocStruct(_card->HowToUnlockMessage())
                                    : LocStruct(LocID("Outfit_CardHint"), {std::to_string(next->LevelOfCardToUnlock)}));
    const std::string& icon = _card->CardData().HowToUnlockIconAddress;
    lteImage->SetSprite(tellsSource && !icon.empty() ? icon : "side_outfits");
}

void CardInfoPopup::UpdateBadges() {
    activeBadgeGroup->setActive(_card->IsActiveBadge());
    recommendedBadgeGroup->setActive(_card->IsRecommendedBadge() && _card->CanUpgrade());
    goalBadgeGroup->setActive(_card->IsRecommendedBadge() && !_card->CanUpgrade());
}
