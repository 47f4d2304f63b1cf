#pragma once
#include "core/application/FromLevel.h"
#include "rewards/api/CardMessages.h"
#include "ui/panels/UIPanel.h"

class AddressableImage;
class CardInstance;
class CardService;
class CardUI;
class CardUpgradeDetailsUI;
class ICardEarners;
class IPetOutfits;
class RarityMarker;
class SystemUnlockingService;
class TitleHeaderUI;
class UILocLabelTextMesh;
struct CardUpdatedEvent;

// One card in full, which it follows while it is open. A card that unlocks outfits also says how it is won, and which
// outfit its next level brings, once there is a wardrobe. Looking at a card makes it new no longer.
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

    FromLevel<CardService> _cardService;
    FromLevel<ICardEarners> _earners;
    FromLevel<IPetOutfits> _outfits;
    FromLevel<SystemUnlockingService> _unlocks;
    UIShowCardInfoPopupEvent _request;
    Ref<CardInstance> _card;
};
