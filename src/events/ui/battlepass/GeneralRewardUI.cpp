#include "events/ui/battlepass/GeneralRewardUI.h"

#include "ads/api/VizeDozidReward.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/ui/RewardLook.h"
#include "ui/settings/UIMetaWumbleSettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(GeneralRewardUI, image, countLabel, magicWumbleContainer, backgroundImage, wumbleImage, wumbleLabel, infoButton,
        forceMainGame, ACTION(UI_Info))

std::string BoostDurationText(int minutes) {
    constexpr int mostUnits = 4;
    return GetFormattedTimeFromSeconds(float(minutes) * 60, TimeFormatOptions::None, mostUnits, /*roundUp*/ false,
                                       /*daysMax*/ true);
}

const char* GeneralRewardUI::CampaignId() const { return forceMainGame ? ConfigService::DEFAULT_ID : ""; }

void GeneralRewardUI::SetupReward(const RewardHolder& reward) {
    _reward = reward.RewardData;
    magicWumbleContainer->setActive(false);
    image->object().setActive(false);
    const RewardLook look = ScaledLookOf(*_reward, CampaignId());
    const auto* copies = dynamic_cast<const RewardSpecificMetaWumble*>(_reward.get());
    const auto* king = dynamic_cast<const RewardVizeDozid*>(_reward.get());
    const auto* currency = dynamic_cast<const RewardCurrency*>(_reward.get());
    if (copies) {
        ShowWumble(*copies);
    } else if (king) {
        ShowPortrait(MetaWumbleRarityTypes::Rare, look.Icon, TitleOf(*king));
        if (countLabel) countLabel->SetTextDirectly(BoostDurationText(king->MinsToReward));
    } else {
        ShowIcon(look.Icon, currency ? "+" + ToAbbreviatedString(currency->Amount) : look.Amount);
    }
    infoButton->setActive(!copies && !InfoButtonDisabled && CanExplain(*_reward));
}

void GeneralRewardUI::UI_Info() { ExplainReward(*_reward, {.IsForMainGame = forceMainGame, .Source = "BattlePass"}); }

void GeneralRewardUI::ShowIcon(const std::string& icon, std::string_view count) {
    image->object().setActive(true);
    image->SetSprite(icon);
    if (countLabel) countLabel->SetTextDirectly(count);
}

void GeneralRewardUI::ShowPortrait(MetaWumbleRarityTypes rarity, const std::string& picture, LocID name) {
    const auto* looks = _configService->GetDynamicConfig<UIMetaWumbleSettings>(CampaignId());
    magicWumbleContainer->setActive(true);
    if (looks) backgroundImage->SetSprite(looks->GetRarityGroup(rarity).RarityBGSpriteId);
    wumbleImage->SetSprite(picture);
    wumbleLabel->Set(name);
}

void GeneralRewardUI::ShowWumble(const RewardSpecificMetaWumble& copies) {
    const MetaWumbleInstance* wumble =
        ServiceUtilities::GetServiceItem<MetaWumbleService>().GetWumbleInstance(copies.MetaWumbleID, CampaignId());
    if (!wumble) return;
    ShowPortrait(wumble->Data.RarityType, wumble->Data.IconAddress, wumble->Data.DisplayName);
    if (countLabel) countLabel->Set({LocID("Pass_Copies"), {std::to_string(copies.Amount)}});
}
