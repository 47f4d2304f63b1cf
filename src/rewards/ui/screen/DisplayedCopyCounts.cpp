#include "rewards/ui/screen/DisplayedCopyCounts.h"

#include "collections/api/IMetaWumbleInfo.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "engine/base/error.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/kinds/RewardKind.h"

DisplayedCopyCounts::DisplayedCopyCounts(const UIShowMultiRewardPopupEvent& request)
    : _forceMainGame(request.ForceMainGame) {
    for (const auto& result : request.AllResults) {
        const RewardKind* kind =
            result && result->RewardGiven ? RewardKind::Find(result->RewardGiven->RewardType()) : nullptr;
        if (!kind) continue;
        const RewardedCopies collected = kind->CopiesIn(*result);
        for (const CardCopies& copies : collected.Cards) TakeBack(copies);
        for (const MetaWumbleCopies& copies : collected.MetaWumbles) TakeBack(copies);
    }
}

std::string DisplayedCopyCounts::CampaignId() const { return _forceMainGame ? ConfigService::DEFAULT_ID : ""; }

CardInstance* DisplayedCopyCounts::FindCard(const std::string& id) const {
    const InjectFromLevel<CardService> cards;
    return cards ? cards->GetCardInstance(id, _forceMainGame) : nullptr;
}

void DisplayedCopyCounts::TakeBack(const CardCopies& copies) {
    if (const CardInstance* card = FindCard(copies.Id))
        _cards.try_emplace(copies.Id, card->CardAmount()).first->second -= copies.Amount;
}

void DisplayedCopyCounts::TakeBack(const MetaWumbleCopies& copies) {
    const InjectFromLevel<IMetaWumbleInfo> wumbles;
    if (const auto held = wumbles ? wumbles->TryGetHolding(copies.Id, CampaignId()) : std::nullopt)
        _wumbles.try_emplace(copies.Id, Wumble{held->Rarity, held->Amount}).first->second.Amount -= copies.Amount;
}

DisplayedCopyCounts::CardGain DisplayedCopyCounts::Add(const CardCopies& copies) {
    CardInstance* card = FindCard(copies.Id);
    const auto held = _cards.find(copies.Id);
    if (!card || held == _cards.end()) throw Error(format("There is no card '{}' to show", copies.Id));
    return {*card, held->second += copies.Amount};
}

DisplayedCopyCounts::WumbleGain DisplayedCopyCounts::Add(const MetaWumbleCopies& copies) {
    const auto found = _wumbles.find(copies.Id);
    if (found == _wumbles.end()) throw Error(format("There is no Wumble {} to show", copies.Id.ToString()));
    Wumble& held = found->second;
    const bool wasUnowned = held.Amount < 0;
    return {held.Rarity, held.Amount += copies.Amount, wasUnowned};
}

void DisplayedCopyCounts::AddUnseen(const ChestLoot& loot) {
    for (const CardCopies& copies : loot.AllCards()) {
        if (const auto held = _cards.find(copies.Id); held != _cards.end()) held->second += copies.Amount;
    }
    for (const MetaWumbleCopies& copies : loot.AllMetaWumbles()) {
        if (const auto held = _wumbles.find(copies.Id); held != _wumbles.end()) held->second.Amount += copies.Amount;
    }
}
