#include "events/ui/lte/rewards/LTERewardUI.h"

#include "collections/api/MetaWumbleRewards.h"
#include "collections/outfits/PetOutfitsService.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/ConfigService.h"
#include "engine/canvas/button.h"
#include "engine/scene/prefab.h"
#include "events/api/LTESettings.h"
#include "events/lte/FlagRewards.h"
#include "events/lte/LTEService.h"
#include "events/ui/lte/rewards/FlagAmountUI.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/RewardLook.h"
#include "rewards/ui/cards/CardUI.h"
#include "ui/lists/PooledItems.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(LTERewardUI, flagAmount, background, addressableImage, rewardText, rewardButton, rewardInfoIcon, claimableGroup,
        waitsAtHomeIcon, magicWumbleLockIcon, cardUIReward, magicWumbleRender, defaultBackgroundColor,
        upgradableMetaWumbleColor, flagRewardCardUIColors, ACTION(UI_OnClicked))

void LTERewardUI::SetRewardData(const LTESettings& event, int flag) {
    _reward = ScaledFlagReward(event.AllRewardData.at(flag - 1).RewardData, *_cardService);
    const bool isClaimable = _lteService->IsLTEInProgress() && _lteService->Flags() >= flag;
    const bool isPaid = _lteService->GetFlagAlreadyCollected() >= flag;
    claimableGroup->setActive(isClaimable && isPaid);
    waitsAtHomeIcon->setActive(isClaimable && !isPaid);
    flagAmount->Show(flag, event.LTEID, isClaimable);
    rewardText->Set(CaptionOf(*_reward, ConfigService::DEFAULT_ID));

    background->setColor(defaultBackgroundColor);
    addressableImage->object().setActive(true);
    addressableImage->SetSprite(LookOf(*_reward).Icon);
    cardUIReward->Clear();
    magicWumbleRender->object().setActive(false);
    magicWumbleLockIcon->setActive(false);
    if (const auto* card = dynamic_cast<const RewardSpecificCard*>(_reward.get())) ShowCard(*card);
    if (const auto* wumble = dynamic_cast<const RewardSpecificMetaWumble*>(_reward.get()))
        ShowWumble(*wumble, event, flag);

    rewardButton->setInteractable(CanExplain(*_reward));
    rewardInfoIcon->setActive(CanExplain(*_reward));
}

void LTERewardUI::ShowCard(const RewardSpecificCard& reward) {
    CardInstance* card = _cardService->GetCardInstance(reward.CardID, true);
    if (!card) return;
    if (const auto look = flagRewardCardUIColors.find(card->CardRarity()); look != flagRewardCardUIColors.end())
        background->setColor(look->second);
    addressableImage->object().setActive(false);
    cardUIReward->Add<CardUI>().SetCardData(*card, false, ConfigService::DEFAULT_ID, true);
}

// Shows the Wumble's icon. The tile with the last copies needed to activate the Wumble shows an animated character
// instead.
void LTERewardUI::ShowWumble(const RewardSpecificMetaWumble& reward, const LTESettings& event, int flag) {
    const auto* wumble = _metaWumbleService->GetWumbleInstance(reward.MetaWumbleID, ConfigService::DEFAULT_ID);
    if (!wumble) return;
    addressableImage->SetSprite(wumble->Data.IconAddress);
    if (wumble->FlagThatWakes(event, _lteService->GetFlagAlreadyCollected()) != flag) return;
    background->setColor(upgradableMetaWumbleColor);
    addressableImage->object().setActive(false);
    magicWumbleLockIcon->setActive(true);
    magicWumbleRender->object().setActive(true);
    magicWumbleRender->Show(wumble->Data.CharacterVisualElement(), "RewardClaim");
}

// Explains the reward. For a card that unlocks pet outfits, the popup shows the next outfit.
void LTERewardUI::UI_OnClicked() {
    const auto* card = dynamic_cast<const RewardSpecificCard*>(_reward.get());
    const PetOutfitInstance* outfit = card ? NextOutfitOfCard(card->CardID, *_petOutfitsService) : nullptr;
    if (!outfit) return ExplainReward(*_reward, {.IsForMainGame = true, .Source = "LTERewardUI"});
    publish(UIShowCardRewardInfoPopupEvent{.Amount = card->CardAmount,
                                           .ConfigID = ConfigService::DEFAULT_ID,
                                           .DizurCardID = card->CardID,
                                           .ShowDizurInfo = true,
                                           .PetOutfitID = outfit->ID,
                                           .ForceMainGame = true});
}
