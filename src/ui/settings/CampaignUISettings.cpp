// UI settings that each campaign or event can override.
#include <set>

#include "collections/api/MetaWumbleSettings.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "presentation/assets/AddressableFactory.h"
#include "ui/settings/IconTiers.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UIMetaWumbleSettings.h"
#include "ui/settings/UIScreensSettings.h"

CONTENT(UICardsSettings, CardsRarityVarients, GenericCardIconAddress, GenericCardAtlasID)
CONTENT(UICurrencySettings, Currencies, AllElixirIcons, AllSyrupIcons)
CONTENT(UIMetaWumbleSettings, RarityVarients, GenericWumbleIconAddress, GenericShardAtlasID, RotationSpeed,
        InertiaDamping)
CONTENT(UIScreensSettings, ScreenHeaderBackgroundColor, ScreenBackgroundGradientId, ScreenBackgroundGradientCoverColor,
        ScreenForgroundGradientColor, TitlePanelTextMaterial, SubtitlePanelTextMaterial,
        SplashScreen_GradientColor_Top_SpriteID, SplashScreen_GradientColor_Top,
        SplashScreen_GradientColor_Mid_SpriteID, SplashScreen_GradientColor_Mid,
        SplashScreen_GradientColor_Bot_SpriteID, SplashScreen_GradientColor_Bot, LeaderboardFlagRewardTextMaterial,
        LeaderboardFlagRewardBannerColor, LeaderboardRewardTextMaterial, LeaderboardRewardBannerColor, ShopScreen_Title,
        Shop_SubheadersBackgroundImageId, Xsolla_SubheadersBackgroundImageId, Xsolla_SubtitlePanelTextMaterial,
        ShopScreen_SectionHeadings, CardsScreen_Title, CardsScreen_Subtitle, MagicWumblesScreen_Title,
        MagicWumblesScreen_Subtitle, WheelScreen_Title, previewSpriteId, lteBigRewardSpriteId, inLTE_HUDButtonSpriteId,
        outLTE_HUDButtonSpriteId, LTE_MoreRewardsButtonSpriteId, LTE_MoreRewardsButtonPressedSpriteId,
        RewardFlagBackgroundColor, LTE_ExclusiveTagSpriteId, ClaimableRewardFlagBackgroundColor, LTE_GradientColor_Top,
        LTE_GradientColor_Mid, LTE_GradientColor_Bot, LTE_GradientColor_Joiner, LTE_GradientColor_Sky,
        LTE_BackgroundColor)

static void PreLoadSprites(std::initializer_list<std::string> addresses) {
    for (const std::string& address : addresses) AddressableFactory::PreLoadSprite(address);
}

template <class Look, class Type>
static const Look& Find(const AssetObject& settings, const std::vector<Look>& looks, Type Look::* type, Type wanted) {
    for (const Look& look : looks) {
        if (look.*type == wanted) return look;
    }
    logError("{} has nothing for {}", settings.name(), enumName(wanted));
    static const Look none;
    return none;
}

void UICardsSettings::PreLoad() {
    for (const CardRarityGroup& group : CardsRarityVarients) {
        PreLoadSprites({group.RarityBackgroundSpriteId, group.RarityBoarderSpriteId, group.RarityMarkerSpriteId,
                        group.CardIconSpriteId});
    }
}

const CardRarityGroup& UICardsSettings::GetCardRarity(CardRarityTypes type) const {
    return Find(*this, CardsRarityVarients, &CardRarityGroup::Rarity, type);
}

void UICurrencySettings::PreLoad() {
    for (const UICurrency& currency : Currencies) PreLoadSprites({currency.CurrencySpriteId});
}

const UICurrency& UICurrencySettings::GetCurrency(CurrencyTypes type) const {
    return Find(*this, Currencies, &UICurrency::CurrencyType, type);
}

std::string UICurrencySettings::GetElixirIcon(double amount) const {
    return IconOfTier(AllElixirIcons, &ElixirUIIcons::Amount, amount);
}

std::string UICurrencySettings::GetSyrupIcon(double amount) const {
    return IconOfTier(AllSyrupIcons, &ElixirUIIcons::Amount, amount);
}

void UIMetaWumbleSettings::PreLoad() {
    const auto* collection = ServiceUtilities::GetServiceItem<ConfigService>().GetDynamicConfig<MetaWumbleSettings>();
    if (!collection) return;
    std::set<MetaWumbleRarityTypes> rarities;
    for (const Asset<MetaWumbleData>& wumble : collection->AllMetaWumbles) {
        if (wumble) rarities.insert(wumble->RarityType);
    }
    for (const MetaWumbleRarityTypes rarity : rarities) {
        const MetaWumbleRarityGroup& group = GetRarityGroup(rarity);
        PreLoadSprites({group.RarityBackBGSpriteId, group.BigLTERewardSpriteId, group.RarityMarkerSpriteId,
                        group.TitleBGSpriteId, group.RarityFrameSpriteId, group.RarityBGSpriteId});
    }
}

const MetaWumbleRarityGroup& UIMetaWumbleSettings::GetRarityGroup(MetaWumbleRarityTypes type) const {
    return Find(*this, RarityVarients, &MetaWumbleRarityGroup::Rarity, type);
}
