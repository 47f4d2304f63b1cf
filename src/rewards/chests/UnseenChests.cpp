#include "rewards/chests/UnseenChests.h"

#include <algorithm>

#include "collections/api/IMetaWumbleInfo.h"
#include "collections/api/MetaWumbleRewards.h"
#include "core/application/FromLevel.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/RefillSaveData.h"
#include "engine/base/log.h"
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

void UnseenChests::Remember(const ChestRewardResults& chest, bool forceMainGame) {
    if (dynamic_cast<const ChestSummaryResults*>(&chest) || std::ranges::count(_entries, &chest, &Entry::Results))
        return;
    if (auto entry = WriteDown(chest, forceMainGame)) _entries.push_back(std::move(*entry));
}

void UnseenChests::KeepForNextLevel(const ChestRewardResults& chest, bool forceMainGame) {
    WriteDown(chest, forceMainGame);
}

std::optional<UnseenChests::Entry> UnseenChests::WriteDown(const ChestRewardResults& chest, bool forceMainGame) {
    std::vector<SerializedRewardData> contents = writtenDown(chest);
    const auto campaign = forceMainGame ? _playerDataService->MainSection<FreeChestSaveData>()
                                        : _playerDataService->Section<FreeChestSaveData>();
    if (contents.empty() || !campaign) return {};
    const Saved<UnseenChestData> record =
        campaign->UnseenChests.emplace_back(UnseenChestData{chest.ChestType, std::move(contents)});
    publish(SaveGameEvent{.EndOfFrame = true, .Source = "UnseenChest"});
    return Entry{&chest, campaign, record};
}

void UnseenChests::Forget(const RewardResults& shown) {
    const auto entry = std::ranges::find(_entries, &shown, &Entry::Results);
    if (entry == _entries.end()) return;
    std::erase_if(entry->Campaign->UnseenChests, [&](const auto& each) { return each.get() == entry->Record.get(); });
    _entries.erase(entry);
    publish(SaveGameEvent{.EndOfFrame = true, .Source = "SeenChest"});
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
        const auto chest = MakeResults<ChestSummaryResults>(std::make_shared<RewardChest>(record->ChestType));
        chest->ChestType = record->ChestType;
        try {
            for (const SerializedRewardData& content : record->Contents) readInto(*chest, content);
        } catch (const std::exception& error) {
            logException(error, "UnseenChests");
        }
        _entries.push_back({chest.get(), campaign, record});
        all.push_back(chest);
    }
    return all;
}
