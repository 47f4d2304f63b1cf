#include "events/ui/lte/LTEPreview.h"

#include <utility>

#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/outfits/PetOutfitsService.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/ConfigService.h"
#include "core/text/DurationText.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "events/api/LTESettings.h"
#include "events/lte/FlagRewards.h"
#include "events/lte/LTEService.h"
#include "events/ui/lte/rewards/FlagAmountUI.h"
#include "events/ui/lte/rewards/LTERewardSummary.h"
#include "events/ui/lte/rewards/LTERewardUI.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/CardMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/cards/CardUI.h"
#include "ui/lists/PooledItems.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UIMetaWumbleSettings.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/widgets/AddressableButtonSprites.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/ThemedHeadings.h"

CONTENT(LTEPreview, bannerTagUI, lteStateText, lteDescriptionText, flagRewardTitleText, ltePreviewSprite,
        flagRewardBanner, PreviewLTERewards, PreviewLTERewardsSummary, moreRewardsButton, moreButtonText,
        LTEPreviewButton, EarlyEntryPopupButton, LTEPreviewButtonText, RollingStartTimerText, rollingStartBanner,
        specialEventBanner, uniqueRewardCard, RawRenderImage, bigRewardImage, exclusiveTagImage, exclusiveText,
        infoButton, flagAmount, petRig, ACTION(OnBigRewardTapped))

void LTEPreview::Show(const LTESettings& event) {
    ShowLooks(event);
    ShowBigReward(event);
    PreviewLTERewards->Fill(event.PreviewIndexRewards,
                            [&](LTERewardUI& tile, int index) { tile.SetRewardData(event, index + 1); });
    for (const Ref<LTERewardSummary>& summary : PreviewLTERewardsSummary) summary->CalculateRewardAmounts(event);

    const LTEStates state = _lteService->LTEState();
    specialEventBanner->setActive(event.IsSpecial());
    rollingStartBanner->setActive(state == LTEStates::RollingStart || state == LTEStates::Preview);
    EarlyEntryPopupButton->object().setActive(state == LTEStates::RollingStart);
    LTEPreviewButton->setInteractable(state != LTEStates::Preview);
    LTEPreviewButtonText->Set(LocID(state == LTEStates::Active ? "Event_Continue" : "Event_Start"));
    _shownSeconds.reset();
    UpdateTimers();
}

void LTEPreview::UpdateTimers() {
    const float seconds = _lteService->GetLTETimeInSeconds();
    if (std::exchange(_shownSeconds, int(seconds)) == int(seconds)) return;
    const std::string time = CountdownText(seconds);
    const LTEStates state = _lteService->LTEState();
    if (state == LTEStates::Active || state == LTEStates::CanStart)
        return lteStateText->Set({LocID("Time_EndsIn_pzwrduy"), {time}});
    lteStateText->Set({LocID("Event_Duration"), {CountdownText(_lteService->GetLTEDurationInSeconds())}});
    if (state == LTEStates::RollingStart) {
        RollingStartTimerText->Set({LocID("Event_EarlyEntryFor"), {time}});
    } else if (state == LTEStates::Preview) {
        RollingStartTimerText->Set(LocID("Event_EarlyEntrySoon"));
        LTEPreviewButtonText->SetTextDirectly(time);
    }
}

void LTEPreview::ShowLooks(const LTESettings& event) {
    const auto& looks = _configService->GetDynamicConfigOrEmpty<UIScreensSettings>(event.LTEID);
    const auto& currencies = _configService->GetDynamicConfigOrEmpty<UICurrencySettings>(event.LTEID);
    bannerTagUI->Refresh(event.LTEID);
    lteDescriptionText->Set(event.DescriptionName);
    ltePreviewSprite->SetSprite(looks.previewSpriteId);
    bigRewardImage->SetSprite(looks.lteBigRewardSpriteId);
    exclusiveTagImage->SetSprite(looks.LTE_ExclusiveTagSpriteId);
    flagRewardBanner->setColor(looks.LeaderboardFlagRewardBannerColor);
    flagRewardTitleText->Set(
        {LocID("Event_FlagRewards"), {currencies.GetCurrency(CurrencyTypes::Flag).CurrencyTextAtlasName}});
    flagRewardTitleText->TextMesh().setMaterial(looks.LeaderboardFlagRewardTextMaterial);
    moreRewardsButton->SetDefaultSprite(looks.LTE_MoreRewardsButtonSpriteId);
    moreRewardsButton->SetPressedSprite(looks.LTE_MoreRewardsButtonPressedSpriteId);
    moreButtonText->TextMesh().setMaterial(looks.TitlePanelTextMaterial);
}

// If an event gives both an outfit and a Wumble, the Wumble is shown.
void LTEPreview::ShowBigReward(const LTESettings& event) {
    uniqueRewardCard->Clear();
    RawRenderImage->Clear();
    _shownWumble.reset();
    flagAmount->object().setActive(false);
    exclusiveTagImage->object().setActive(false);
    if (event.UniqueCardReward) ShowUniqueCard(event);
    if (event.LTEScreenPreview != LTEPreviewScreenType::LtePreview) {
        ShowWumbleOutfitReward(event);
        ShowMagicWumbleReward(event);
    }
    infoButton->object().setActive(_shownWumble.has_value());
}

void LTEPreview::ShowUniqueCard(const LTESettings& event) {
    CardInstance* card = _cardService->GetCardInstance(event.UniqueCardReward.name());
    if (!card) return;
    CardUI& tile = uniqueRewardCard->Add<CardUI>();
    tile.SetCardData(*card, false, "", true);
    tile.AllowCardTap(callback([](CardUI& tapped) {
                          publish(UIShowCardInfoPopupEvent{.CardID = tapped.Card()->CardID(),
                                                           .HideLockedState = true,
                                                           .HideUpgradeOption = true,
                                                           .Source = "LTEScreen"});
                      }),
                      true);
    exclusiveTagImage->object().setActive(true);
    exclusiveText->Set({LocID("Event_OnlyIn"), {event.DisplayName}});
}

void LTEPreview::ShowWumbleOutfitReward(const LTESettings& event) {
    const PetOutfitInstance* outfit = nullptr;
    for (const RewardHolder& reward : event.AllRewardData) {
        const auto* card = dynamic_cast<const RewardSpecificCard*>(reward.RewardData.get());
        if (card && !outfit) outfit = NextOutfitOfCard(card->CardID, *_petOutfitsService);
    }
    if (!outfit) return;
    RawRenderImage->SetRigPrefab(petRig);
    RawRenderImage->Show(outfit->Data.CharacterVisualElement, "RewardClaim");
    exclusiveTagImage->object().setActive(true);
    exclusiveText->Set(outfit->Data.OutfitDisplayName);
}

void LTEPreview::ShowMagicWumbleReward(const LTESettings& event) {
    const RewardSpecificMetaWumble* reward = event.FirstWumbleReward();
    if (!reward) return;
    const auto* wumble = _metaWumbleService->GetWumbleInstance(reward->MetaWumbleID, ConfigService::DEFAULT_ID);
    if (!wumble) return;
    _shownWumble = wumble->Id();
    const auto& looks = _configService->GetDynamicConfigOrEmpty<UIMetaWumbleSettings>(ConfigService::DEFAULT_ID);
    bigRewardImage->SetSprite(looks.GetRarityGroup(wumble->Data.RarityType).BigLTERewardSpriteId);
    RawRenderImage->SetRigPrefab(wumble->Data.WumblePedestalAddress);
    RawRenderImage->Show(wumble->Data.CharacterVisualElement(), "RewardClaim");
    exclusiveTagImage->object().setActive(true);
    exclusiveText->Set(wumble->Data.DisplayName);
    const std::optional<int> flag = wumble->FlagThatWakes(event, _lteService->GetFlagAlreadyCollected());
    flagAmount->object().setActive(flag.has_value());
    if (flag) flagAmount->Show(*flag, event.LTEID);
}

void LTEPreview::OnBigRewardTapped() {
    if (!_shownWumble) return;
    publish(UIShowMetaWumbleInfoPopupEvent{
        .MetaWumbleID = *_shownWumble, .HideUpgradeOption = true, .CampaignID = ConfigService::DEFAULT_ID});
}
