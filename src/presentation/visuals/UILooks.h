#pragma once
#include "core/config/GenericMapping.h"
#include "core/text/LocID.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/OfferTypes.h"
#include "core/types/Rarities.h"
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"

// These structs define the appearance of cards, currencies and headings. IDs are sprite addresses.

struct CardRarityGroup {
    CardRarityTypes Rarity{};
    std::string RarityBackgroundSpriteId, RarityBoarderSpriteId, RarityMarkerSpriteId, CardIconSpriteId,
        RarityTextAtlasName;
    Color RarityColor, LayoutGroupColor, CardTopTitleColor, CardbgOutlineColor, TreatBoxCardScrollingBackgroundColor;
    FIELDS(Rarity, RarityBackgroundSpriteId, RarityBoarderSpriteId, RarityMarkerSpriteId, CardIconSpriteId,
           RarityTextAtlasName, RarityColor, LayoutGroupColor, CardTopTitleColor, CardbgOutlineColor,
           TreatBoxCardScrollingBackgroundColor)
};

struct UICurrency {
    CurrencyTypes CurrencyType{};
    LocID CurrencyDisplayName;
    std::string CurrencySpriteId, CurrencySpriteIdNoOutline, CurrencyTextAtlasName;
    AssetReference HudParticle;
    FIELDS(CurrencyType, CurrencyDisplayName, CurrencySpriteId, CurrencySpriteIdNoOutline, CurrencyTextAtlasName,
           HudParticle)
};

struct ElixirUIIcons {
    int Amount = 0;  // the maximum amount for this icon; the last icon has no limit
    std::string IconAddress;
    FIELDS(Amount, IconAddress)
};

struct UpgradeJubbleImages {
    std::string UpgradeJubbleImage;
    FIELDS(UpgradeJubbleImage)
};

struct MetaWumbleRarityGroup {
    MetaWumbleRarityTypes Rarity{};
    std::string RarityBackBGSpriteId, BigLTERewardSpriteId, RarityMarkerSpriteId, TitleBGSpriteId, RarityFrameSpriteId,
        RarityBGSpriteId;
    Color TitleTextColor, LevelTextColor;
    std::string IconSpriteId, IconSpriteIdNoOutline, RarityTextAtlasName, GradientBackgroundImage, SpeedLinesImage;
    Color glowColor;
    std::vector<UpgradeJubbleImages> AllUpgradeJubbleImages;
    FIELDS(Rarity, RarityBackBGSpriteId, BigLTERewardSpriteId, RarityMarkerSpriteId, TitleBGSpriteId,
           RarityFrameSpriteId, RarityBGSpriteId, TitleTextColor, LevelTextColor, IconSpriteId, IconSpriteIdNoOutline,
           RarityTextAtlasName, GradientBackgroundImage, SpeedLinesImage, glowColor, AllUpgradeJubbleImages)
};

struct UIScreenStoreHeadingSettings {
    LocID Title, Info;
    FIELDS(Title, Info)
};
using StoreHeadingSettingsMapping = GenericMapping<ShopGroups, UIScreenStoreHeadingSettings>;
