#include <algorithm>

#include "collections/api/IPetOutfits.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/text/TypeLocIds.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/cards/CardUI.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/ThemedHeadings.h"

namespace {
// Explains a reward: random cards of a rarity, syrup, or cards that unlock an outfit.
class CardRewardInfoPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowCardRewardInfoPopupEvent& reward);

protected:
    Ref<TitleHeaderUI> titleHeaderUI;
    Ref<UILocLabelTextMesh> titleText, rewardInfoText, secondRewardInfoText;
    Ref<SceneObject> cardInfoGroup, dizurInfoGroup;
    Ref<AddressableImage> cardRarityImage;
    Ref<CardUI> dizurCard;
    Ref<CharacterImage> petImage;

private:
    void ShowCardInfo(const UIShowCardRewardInfoPopupEvent& reward);
    void ShowSyrupInfo(const UIShowCardRewardInfoPopupEvent& reward);
    bool TryShowDizurInfo(const UIShowCardRewardInfoPopupEvent& reward);

    Inject<ConfigService> _configService;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<IPetOutfits> _outfits;
};
}  // namespace

CONTENT(CardRewardInfoPopup, BASE(UIPanel_Popup), titleHeaderUI, titleText, rewardInfoText, secondRewardInfoText,
        cardInfoGroup, dizurInfoGroup, cardRarityImage, dizurCard, petImage)
OPENED_BY(CardRewardInfoPopup, POPUP_CARD_REWARDINFO, UIShowCardRewardInfoPopupEvent)

void CardRewardInfoPopup::OnShowPopup(const UIShowCardRewardInfoPopupEvent& reward) {
    if (reward.ShowDizurInfo) {
        if (!TryShowDizurInfo(reward))
            return logError("There is no outfit '{}' with a card '{}'", reward.PetOutfitID, reward.DizurCardID);
    } else if (reward.ShowSyrupInfo) {
        ShowSyrupInfo(reward);
    } else {
        ShowCardInfo(reward);
    }
    dizurInfoGroup->setActive(reward.ShowDizurInfo);
    cardInfoGroup->setActive(!reward.ShowDizurInfo);
    secondRewardInfoText->object().setActive(reward.ShowDizurInfo || reward.ShowSyrupInfo);
    titleHeaderUI->Refresh(reward.ConfigID);
    ShowPopup();
}

void CardRewardInfoPopup::ShowCardInfo(const UIShowCardRewardInfoPopupEvent& reward) {
    const LocID rarity = CardRarityLocIds(reward.CardRarityType);
    titleText->Set({LocID("Reward_CardsTitle_5dicpix"), {rarity}});
    if (reward.Amount == 1)
        rewardInfoText->Set({LocID("Reward_Card_opfwrfy"), {rarity}});
    else
        rewardInfoText->Set({LocID("Reward_Cards_cnoaghx"), {std::to_string(reward.Amount), rarity}});
    const auto& looks = _configService->NeedDynamicConfig<UICardsSettings>(reward.ConfigID);
    cardRarityImage->SetSprite(looks.GetCardRarity(reward.CardRarityType).CardIconSpriteId);
}

void CardRewardInfoPopup::ShowSyrupInfo(const UIShowCardRewardInfoPopupEvent& reward) {
    const UICurrency& syrup =
        _configService->NeedDynamicConfig<UICurrencySettings>(reward.ConfigID).GetCurrency(CurrencyTypes::Syrup);
    titleText->Set(syrup.CurrencyDisplayName);
    cardRarityImage->SetSprite(syrup.CurrencySpriteId);
    rewardInfoText->Set({LocID("Reward_Syrup_czajdra"), {ToNormalSeparatorString(reward.Amount)}});
    secondRewardInfoText->Set(LocID("Reward_SyrupUse_bfafgdr"));
}

bool CardRewardInfoPopup::TryShowDizurInfo(const UIShowCardRewardInfoPopupEvent& reward) {
    if (!_outfits || !_cardService) return false;
    const std::vector<PetOutfitInfo> outfits = _outfits->DescribeOutfits();
    const auto outfit = std::ranges::find(outfits, reward.PetOutfitID, &PetOutfitInfo::ID);
    CardInstance* card = _cardService->GetCardInstance(reward.DizurCardID, reward.ForceMainGame);
    if (outfit == outfits.end() || !card) return false;

    const auto& looks = _configService->NeedDynamicConfig<UICardsSettings>(reward.ConfigID);
    const std::string icon =
        SpriteAssetTypes::GetAtlasSprite(looks.GetCardRarity(card->CardRarity()).RarityTextAtlasName);
    const std::string amount = std::to_string(reward.Amount);
    const LocID name = card->CardData().CardDisplayName;
    titleText->Set({LocID("Reward_OutfitTitle_kuggxmq"), {icon, amount, name}});
    rewardInfoText->Set({LocID("Reward_OutfitCards_fvwbpab"), {amount, name}});
    secondRewardInfoText->Set({LocID("Reward_OutfitCard_ujzrrmn"), {name, outfit->OutfitDisplayName}});
    dizurCard->SetCardData(*card, /*forceLockedState*/ false, reward.ConfigID, /*hideLockState*/ true);
    if (outfit->Visual)
        petImage->Show(*outfit->Visual, "RewardClaim");
    else
        petImage->Clear();
    return true;
}
