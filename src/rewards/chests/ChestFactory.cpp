#include "rewards/chests/ChestFactory.h"

#include <algorithm>
#include <utility>

#include "analytics/api/GrantChestAnalyticEvent.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "collections/api/IMetaWumbleInfo.h"
#include "collections/api/MetaWumbleMessages.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/SaveMessages.h"
#include "core/util/EnumValues.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "presentation/assets/AddressableFactory.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/cards/CardService.h"

namespace {
template <class Rarity, class Id>
std::vector<Copies<Id>> ofAllRarities(const OrderedMap<Rarity, std::vector<Copies<Id>>>& byRarity) {
    std::vector<Copies<Id>> all;
    for (const auto& [rarity, entries] : byRarity) all.insert(all.end(), entries.begin(), entries.end());
    return all;
}

template <class Rarity, class Id>
std::string describeTotals(const char* title, const OrderedMap<Rarity, std::vector<Copies<Id>>>& byRarity) {
    int total = 0;
    std::string lines;
    for (const Rarity rarity : enumValues<Rarity>()) {
        const auto* entries = byRarity.Find(rarity);
        if (!entries) continue;
        int copies = 0;
        for (const Copies<Id>& entry : *entries) copies += entry.Amount;
        total += copies;
        lines += format("Total {}: {} \n", enumName(rarity), copies);
    }
    return format("{}: {} \n{}", title, total, lines);
}

void printContents(const ChestRewardContents& contents) {
    std::string text = format("Chest Type: {} \n", enumName(contents.ChestType));
    for (const auto [currency, amount] : contents.CurrencyRewards) {
        if (amount > 0) text += format("{}: {} \n", enumName(currency), amount);
    }
    logInfo("{}{}{}", text, describeTotals("TotalCards", contents.CardRewards),
            describeTotals("TotalMetaWumbles", contents.MetaWumbleRewards));
}

void grantContents(const std::shared_ptr<const ChestRewardContents>& contents, bool forceMainGame) {
    publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromChest,
                                     .ProductDetails = {.ProductRef = contents}});
    ChestFactory::GrantLoot(*contents, forceMainGame, false);
    publish(GrantChestAnalyticEvent{.ChestRewardContentsArgs = contents, .ForceMainCampaign = forceMainGame});
}
}  // namespace

std::string ChestParameters::ConfigID() const { return ForceMainGame ? ConfigService::DEFAULT_ID : ""; }
std::vector<CardCopies> ChestLoot::AllCards() const { return ofAllRarities(CardRewards); }
std::vector<MetaWumbleCopies> ChestLoot::AllMetaWumbles() const { return ofAllRarities(MetaWumbleRewards); }

ChestFactory::ChestFactory() {
    on(&ChestFactory::OnChestGranted);
    PreLoadChestVisuals();
}

ChestRewardContents ChestFactory::GrantChestContents(const ChestParameters& chest) {
    const auto contents = std::make_shared<ChestRewardContents>(RollChestContents(chest));
    contents->CollectionMethod = chest.CollectionMethod;
    contents->CollectionMapPos = chest.GridPos;
    contents->ClaimSourceParameters = chest.ClaimSourceParameters;
    grantContents(contents, chest.ForceMainGame);
    publish(SaveGameEvent{.Source = "GrantChestContents"});
    printContents(*contents);
    return *contents;
}

void ChestFactory::GrantLoot(const ChestLoot& loot, bool forceMainGame, bool showFlyout) {
    for (const auto [currency, amount] : loot.CurrencyRewards) {
        if (amount <= 0) continue;
        publish(GrantCurrencyEvent{.Type = currency,
                                   .Amount = amount,
                                   .ShowFlyout = showFlyout,
                                   .CollectionMethod = CollectionMethodTypes::FromChest,
                                   .ForceMainGame = forceMainGame});
    }
    if (const auto cards = loot.AllCards(); !cards.empty())
        publish(GrantCardsEvent{.AllCardsToGrant = cards, .ForceMainGame = forceMainGame});
    if (const auto wumbles = loot.AllMetaWumbles(); !wumbles.empty()) {
        publish(GrantMetaWumbleEvent{.CampaignID = forceMainGame ? ConfigService::DEFAULT_ID : "",
                                     .AllMetaWumblesToGrant = wumbles});
    }
}

void ChestFactory::OnChestGranted(const GrantChestEvent& grant) {
    UIShowMultiRewardPopupEvent show{.ForceMainGame = grant.ForceMainGame, .OnFinished = grant.OnFinished};
    for (int i = 0; i < grant.Amount; ++i) {
        show.AllResults.push_back(ChestRewardResults::Of(GrantChestContents(grant)));
        if (!grant.ForceUnlockCardID.empty())
            show.AllResults.push_back(CardUnlockingRewardResults::Of(grant.ForceUnlockCardID));
    }
    publish(show);
    grant.OnGranted();
}

const ChestSettings& ChestFactory::GetChestSettings(ChestTypes chestType, std::string_view configID) const {
    return GetAllChestSetting(configID).GetChestSettings(chestType);
}

const AllChestSettings& ChestFactory::GetAllChestSetting(std::string_view configID) const {
    if (const auto* chests = _configService->GetDynamicConfig<AllChestSettings>(configID)) return *chests;
    throw Error("The campaign has no chests");
}

DynamicMonoManager* ChestFactory::GetChestVisual(ChestTypes chestType) {
    return AddressableFactory::GetPooledAsset(GetChestSettings(chestType).GetChestVisualPrefabAddress().Address,
                                              *_scope);
}

// Looks up all chest sprites, and spawns one pooled instance of each prefab, so that chests appear without a delay.
void ChestFactory::PreLoadChestVisuals() {
    std::vector<AssetReference> spawned;
    for (const ChestSettings* chest :
         _configService->GetDynamicConfigOrEmpty<AllChestSettings>().GetAllChestSettings()) {
        for (const std::string& picture : {chest->GetChestIconAddress(), chest->ChestOpenIconAddress(),
                                           chest->ChestOpenFrontIconAddress(), chest->ChestOpenPFXIconAddress()})
            AddressableFactory::PreLoadSprite(picture);
        for (const AssetReference& look : {chest->LevelChestModelPrefab(), chest->GetLevelChestRewardPrefabAddress(),
                                           chest->GetChestVisualPrefabAddress()}) {
            if (!look.IsSet() || std::ranges::count(spawned, look)) continue;
            spawned.push_back(look);
            AddressableFactory::PreSpawnAsset(look.Address, *_scope);
        }
    }
}
