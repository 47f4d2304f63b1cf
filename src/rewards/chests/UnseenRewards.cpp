#include "rewards/chests/UnseenRewards.h"

#include <algorithm>
#include <iterator>

#include "collections/api/IMetaWumbleInfo.h"
#include "collections/api/MetaWumbleRewards.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/RefillSaveData.h"
#include "engine/base/log.h"
#include "level/api/LevelMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/kinds/RewardKind.h"

static std::vector<SerializedRewardData> writtenDown(const ChestLoot& loot) {
    std::vector<SerializedRewardData> contents;
    for (const auto& [currency, amount] : loot.CurrencyRewards) {
        if (amount > 0) contents.push_back(SerializeReward(RewardCurrency(currency, amount)));
    }
    for (const CardCopies& card : loot.AllCards())
        contents.push_back(SerializeReward(RewardSpecificCard(card.Id, card.Amount)));
    for (const MetaWumbleCopies& wumble : loot.AllMetaWumbles())
        contents.push_back(SerializeReward(RewardSpecificMetaWumble(wumble.Id, wumble.Amount)));
    return contents;
}

// Adds a saved reward to the contents of a chest. Skips unknown cards and Wumbles.
static void readInto(ChestLoot& loot, const SerializedRewardData& content) {
    const InjectFromLevel<IRewardGrantingService> granting;
    const std::shared_ptr<RewardData> reward = granting->CreateRewardInstance(content);
    const InjectFromLevel<CardService> cards;
    const InjectFromLevel<IMetaWumbleInfo> wumbles;
    if (const auto* currency = dynamic_cast<const RewardCurrency*>(reward.get())) {
        loot.CurrencyRewards[currency->CurrencyType] = currency->Amount;
    } else if (const auto* copies = dynamic_cast<const RewardSpecificCard*>(reward.get())) {
        if (const CardInstance* card = cards->GetCardInstance(copies->CardID))
            loot.CardRewards[card->CardRarity()].push_back({copies->CardID, copies->CardAmount});
    } else if (const auto* shards = dynamic_cast<const RewardSpecificMetaWumble*>(reward.get())) {
        if (const auto held = wumbles->TryGetHolding(shards->MetaWumbleID, ""))
            loot.MetaWumbleRewards[held->Rarity].push_back({shards->MetaWumbleID, shards->Amount});
    }
}

// Returns the save records for a reward that still has to be shown, with the amounts that were actually granted.
// Returns none for rewards that the player can see elsewhere, such as workers and outfits.
static std::vector<UnseenRewardData> recordsOf(const RewardResults& reward) {
    if (const auto* chest = dynamic_cast<const ChestRewardResults*>(&reward))
        return {{chest->ChestType, writtenDown(*chest)}};
    if (const auto news = SerializeNews(reward)) return {{.Contents = {*news}}};
    std::vector<UnseenRewardData> records;
    const auto add = [&](const RewardData& given) { records.push_back({.Contents = {SerializeReward(given)}}); };
    const RewardKind& kind = RewardKind::Of(*reward.RewardGiven);
    if (const auto earned = kind.CurrencyIn(reward)) add(RewardCurrency(earned->Type, earned->Amount));
    const RewardedCopies copies = kind.CopiesIn(reward);
    for (const CardCopies& card : copies.Cards) add(RewardSpecificCard(card.Id, card.Amount));
    for (const MetaWumbleCopies& wumble : copies.MetaWumbles) add(RewardSpecificMetaWumble(wumble.Id, wumble.Amount));
    if (const auto* items = dynamic_cast<const ConsumableRewardResults*>(&reward)) {
        for (size_t i = 0; i < items->VariantIds.size(); ++i)
            add(RewardConsumable(items->VariantIds[i], items->Quantities.at(i)));
    }
    if (kind.IsSeenOnlyOnScreen()) add(*reward.RewardGiven);
    return records;
}

// When a level loads, forgets which rewards the previous level still had to show. They remain in the save, so
// ToShowAgain returns them.
UnseenRewards::UnseenRewards() {
    on([this](const LevelLoadedEvent&) { _entries.clear(); });
}

void UnseenRewards::Remember(const RewardResultsList& rewards, bool forceMainGame) {
    for (const auto& reward : rewards) {
        if (reward) Remember(*reward, forceMainGame);
    }
}

void UnseenRewards::Remember(const RewardResults& reward, bool forceMainGame) {
    if (const auto* haul = dynamic_cast<const HaulResults*>(&reward)) return Remember(haul->All, forceMainGame);
    if (std::ranges::count(_entries, &reward, &Entry::Results)) return;
    std::ranges::move(WriteDown(reward, forceMainGame), std::back_inserter(_entries));
}

void UnseenRewards::Double(const ChestRewardResults& chest) {
    ChestLoot twice = chest;
    for (auto& [currency, amount] : twice.CurrencyRewards) amount *= 2;
    for (auto& [rarity, cards] : twice.CardRewards) {
        for (CardCopies& card : cards) card.Amount *= 2;
    }
    for (auto& [rarity, wumbles] : twice.MetaWumbleRewards) {
        for (MetaWumbleCopies& wumble : wumbles) wumble.Amount *= 2;
    }
    for (const Entry& entry : _entries) {
        if (entry.Results == &chest) entry.Record->Contents = writtenDown(twice);
    }
}

void UnseenRewards::KeepForNextLevel(const RewardResultsList& rewards, bool forceMainGame) {
    for (const auto& reward : rewards) WriteDown(*reward, forceMainGame);
}

std::vector<UnseenRewards::Entry> UnseenRewards::WriteDown(const RewardResults& reward, bool forceMainGame) {
    std::vector<Entry> entries;
    const auto campaign = forceMainGame ? _playerDataService->MainSection<UnseenRewardsSaveData>()
                                        : _playerDataService->Section<UnseenRewardsSaveData>();
    if (!campaign) return entries;
    for (UnseenRewardData& record : recordsOf(reward)) {
        if (!record.Contents.empty())
            entries.push_back({&reward, campaign, campaign->Rewards.emplace_back(std::move(record))});
    }
    if (!entries.empty()) publish(SaveGameEvent{.EndOfFrame = true, .Source = "UnseenReward"});
    return entries;
}

void UnseenRewards::Forget(const RewardResults& shown) {
    if (const auto* haul = dynamic_cast<const HaulResults*>(&shown)) {
        for (const auto& each : haul->All) Forget(*each);
    }
    const auto wasShown = [&](const Entry& entry) {
        if (entry.Results != &shown) return false;
        std::erase_if(entry.Campaign->Rewards, [&](const auto& each) { return each.get() == entry.Record.get(); });
        return true;
    };
    if (std::erase_if(_entries, wasShown)) publish(SaveGameEvent{.EndOfFrame = true, .Source = "SeenReward"});
}

RewardResultsList UnseenRewards::StillUnseen(RewardResultsList rewards) const {
    std::erase_if(rewards, [this](const auto& reward) {
        return !recordsOf(*reward).empty() && !std::ranges::count(_entries, reward.get(), &Entry::Results);
    });
    return rewards;
}

static std::shared_ptr<RewardResults> chestOf(const UnseenRewardData& record) {
    const auto chest = MakeResults<ChestRewardResults>(std::make_shared<RewardChest>(record.ChestType));
    chest->ChestType = record.ChestType;
    try {
        for (const SerializedRewardData& content : record.Contents) readInto(*chest, content);
    } catch (const std::exception& error) {
        logException(error, "UnseenRewards");
    }
    return chest;
}

RewardResultsList UnseenRewards::ResultsOf(const UnseenRewardData& record) {
    if (record.ChestType != ChestTypes{}) return {chestOf(record)};
    const SerializedRewardData& reward = record.Contents.at(0);
    if (auto news = DeserializeNews(reward)) return {std::move(news)};
    return _granting->GetRewardResults(reward);
}

RewardResultsList UnseenRewards::ToShowAgain() {
    RewardResultsList all;
    const auto campaign = _playerDataService->Section<UnseenRewardsSaveData>();
    auto& old = _playerDataService->Section<FreeChestSaveData>()->OldUnseenRewards;
    std::ranges::move(old, std::back_inserter(campaign->Rewards));
    old.clear();
    const auto isOnItsWay = [this](const auto& record) {
        return std::ranges::any_of(_entries, [&](const Entry& each) { return each.Record.get() == record.get(); });
    };
    for (const auto& record : campaign->Rewards) {
        if (isOnItsWay(record)) continue;
        try {
            for (const auto& each : ResultsOf(*record)) {
                _entries.push_back({each.get(), campaign, record});
                all.push_back(each);
            }
        } catch (const std::exception& error) {
            logException(error, "UnseenRewards");
        }
    }
    return HaulResults::CombineMany(std::move(all));
}
