#include "rewards/chests/UnseenChests.h"

#include <algorithm>

#include "collections/api/IMetaWumbleInfo.h"
#include "collections/api/MetaWumbleRewards.h"
#include "core/application/FromLevel.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/RefillSaveData.h"
#include "engine/base/log.h"
#include "engine/base/need.h"
#include "rewards/cards/CardService.h"
#include "rewards/granting/SerializedRewards.h"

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

// What this build does not know is left out.
static void readInto(ChestLoot& loot, const SerializedRewardData& content) {
    const std::shared_ptr<RewardData> reward = DeserializeReward(content);
    const FromLevel<CardService> cards;
    const FromLevel<IMetaWumbleInfo> wumbles;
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

static const ChestRewardResults* asChest(const RewardResults* reward) {
    return dynamic_cast<const ChestRewardResults*>(reward);
}

static bool holdsChest(const RewardResultsList& pack) {
    return std::ranges::any_of(pack, [](const auto& reward) { return asChest(reward.get()); });
}

void UnseenChests::Remember(const RewardResultsList& pack, bool forceMainGame) {
    if (!holdsChest(pack)) return;
    for (const auto& reward : pack) {
        if (!reward || std::ranges::count(_entries, reward.get(), &Entry::Results)) continue;
        if (auto entry = WriteDown(*reward, forceMainGame)) _entries.push_back(std::move(*entry));
    }
}

void UnseenChests::KeepForNextLevel(const RewardResultsList& pack, bool forceMainGame) {
    if (!holdsChest(pack)) return;
    for (const auto& reward : pack) WriteDown(*reward, forceMainGame);
}

std::optional<UnseenChests::Entry> UnseenChests::WriteDown(const RewardResults& reward, bool forceMainGame) {
    UnseenChestData data;
    if (const ChestRewardResults* chest = asChest(&reward)) {
        data = {chest->ChestType, writtenDown(*chest)};
    } else if (const auto* amount = dynamic_cast<const CurrencyRewardResults*>(&reward)) {
        const auto* currency = amount->GetRewardType<RewardCurrency>();
        if (currency) data.Contents = {SerializeReward(RewardCurrency(currency->CurrencyType, amount->Amount))};
    }
    const auto campaign = forceMainGame ? _playerDataService->MainSection<FreeChestSaveData>()
                                        : _playerDataService->Section<FreeChestSaveData>();
    if (data.Contents.empty() || !campaign) return {};
    const Saved<UnseenChestData> record = campaign->UnseenChests.emplace_back(std::move(data));
    publish(SaveGameEvent{.EndOfFrame = true, .Source = "UnseenChest"});
    return Entry{&reward, campaign, record};
}

void UnseenChests::Forget(const RewardResults& shown) {
    const auto entry = std::ranges::find(_entries, &shown, &Entry::Results);
    if (entry == _entries.end()) return;
    std::erase_if(entry->Campaign->UnseenChests, [&](const auto& each) { return each.get() == entry->Record.get(); });
    _entries.erase(entry);
    publish(SaveGameEvent{.EndOfFrame = true, .Source = "SeenChest"});
}

static std::shared_ptr<RewardResults> summaryOf(const UnseenChestData& record) {
    const auto chest = MakeResults<ChestSummaryResults>(std::make_shared<RewardChest>(record.ChestType));
    chest->ChestType = record.ChestType;
    try {
        for (const SerializedRewardData& content : record.Contents) readInto(*chest, content);
    } catch (const std::exception& error) {
        logException(error, "UnseenChests");
    }
    return chest;
}

static std::shared_ptr<RewardResults> amountIn(const UnseenChestData& record) {
    const std::shared_ptr<RewardData> reward = DeserializeReward(record.Contents.at(0));
    const auto amount = MakeResults<CurrencyRewardResults>(reward);
    amount->Amount = need(amount->GetRewardType<RewardCurrency>()).Amount;
    return amount;
}

// The last ones are enough: all have been paid, and nobody wants to tap through a hundred.
RewardResultsList UnseenChests::Summaries() {
    static constexpr size_t Most = 5;
    _entries.clear();
    RewardResultsList all;
    const auto campaign = _playerDataService->Section<FreeChestSaveData>();
    auto& unseen = campaign->UnseenChests;
    if (unseen.size() > Most) unseen.erase(unseen.begin(), unseen.end() - Most);
    for (const auto& record : campaign->UnseenChests) {
        try {
            const auto seen = record->ChestType == ChestTypes{} ? amountIn(*record) : summaryOf(*record);
            _entries.push_back({seen.get(), campaign, record});
            all.push_back(seen);
        } catch (const std::exception& error) {
            logException(error, "UnseenChests");
        }
    }
    return all;
}
