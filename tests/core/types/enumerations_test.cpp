#include <gtest/gtest.h>

#include <algorithm>

#include "core/types/CohortTypes.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/EventTypes.h"
#include "core/types/GameStateTypes.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/OfferTypes.h"
#include "core/types/Rarities.h"
#include "core/types/RewardTypes.h"
#include "core/types/StatTypes.h"
#include "core/types/TutorialTypes.h"
#include "hud/api/FlyoutTypes.h"

// Saves contain enum values as numbers, so inserting or removing a value could corrupt existing saves. Add new values
// at the end.
TEST(Enumerations, KeepTheirNumbers) {
    struct Case {
        const Type& type;
        const char* known;
    };
    const Case cases[] = {
        {typeOf<CurrencyTypes>(), "BattlePassPoints = 6"},
        {typeOf<GameStateTypes>(), "RemoveAdsPopup = 27"},
        {typeOf<SystemUnlockingTypes>(), "BattlePass = 26"},
        {typeOf<CardRarityTypes>(), "Special = 5"},
        {typeOf<CardStatTypes>(), "GlobalBonusLuckyWheelGoldProfit = 27"},
        {typeOf<CheckPointStatTypes>(), "CheckPointWumbleCriticalChanceMultiplier = 10"},
        {typeOf<TreatBoxStatTypes>(), "TreatBoxWumbleCriticalChanceMultiplier = 10"},
        {typeOf<RewardTypes>(), "DareDiriReduction = 31"},
        {typeOf<ChestTypes>(), "DerizUrodoru = 8192"},
        {typeOf<ObstacleRewardTypes>(), "ChestMagicLarge = 19"},
        {typeOf<FlyoutTypes>(), "BattlePass = 6"},
        {typeOf<BuildingResourceTypes>(), "unknown = 65536"},
        {typeOf<WorldSpaceTouchableTypes>(), "MagicChests = 4096"},
        {typeOf<OfferTypes>(), "GemBridging_5 = 15"},
        {typeOf<OfferPurchaseTypes>(), "IAPOrXsolla = 5"},
        {typeOf<ShopGroups>(), "DareDiri = 7"},
        {typeOf<LeaderboardBracketTypes>(), "Last = 10"},
        {typeOf<CohortingTrackedParamaterTypes>(), "OwnsADFree = 10"},
        {typeOf<CohortingBackfillTypes>(), "OWNSADFREE = 10"},
        {typeOf<FTUESectionId>(), "FirstMiniGame = 46"},
        {typeOf<FTUESoftReminderId>(), "OpenChest = 16"},
    };
    for (const auto& [type, known] : cases) {
        const auto isKnown = [&](const EnumName& each) { return format("{} = {}", each.name, each.value) == known; };
        EXPECT_TRUE(std::ranges::any_of(type.values, isKnown)) << type.name << " has no more " << known;
    }
}

TEST(Enumerations, SetsHoldTheirParts) {
    using Marker = MovableMarkerTypes;
    EXPECT_TRUE(Contains(Marker::WorkerTypes, Marker::Worker | Marker::PetWumble));
    EXPECT_FALSE(Contains(Marker::WorkerTypes, Marker::DareDiri));
    EXPECT_TRUE(Contains(Marker::NonWorkerTypes, Marker::DareDiri));
    EXPECT_FALSE(Contains(Marker::NonWorkerTypes, Marker::Worker));
    EXPECT_FALSE(Contains(Marker::NonWorkerTypes, Marker::PetWumble));
}
