#include "rewards/cards/CampaignCardInstances.h"

#include "engine/base/error.h"

CampaignCardInstances::CampaignCardInstances(const CardSettings& settings) : _settings(settings) {
    for (const Asset<CardData>& data : settings.AllCardsData) {
        if (!data->Enabled) continue;
        CardInstance& card = _cards.emplace_back(*data, *settings.CardCostData, int(_all.size()));
        if (!_byId.emplace(card.CardID(), &card).second)
            throw Error("{} lists the card {} twice", settings.name(), card.CardID());
        _all.push_back(&card);
        _byStat[card.CardStatType()].push_back(&card);
    }
}

CardInstance* CampaignCardInstances::Find(std::string_view cardId) const {
    const auto found = _byId.find(cardId);
    return found == _byId.end() ? nullptr : found->second;
}

const CardInstance* CampaignCardInstances::FirstOwned(CardStatTypes stat) const {
    const auto cards = _byStat.find(stat);
    if (cards == _byStat.end()) return nullptr;
    for (const CardInstance* card : cards->second) {
        if (card->OwnsCard()) return card;
    }
    return nullptr;
}
