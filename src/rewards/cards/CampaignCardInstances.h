#pragma once
#include <deque>
#include <map>
#include <unordered_map>

#include "rewards/cards/CardInstance.h"

// The enabled cards of one campaign, in the order of its settings, with lookup by ID and by stat.
class CampaignCardInstances {
public:
    // Throws if a card is listed twice, or if its rarity has no costs.
    explicit CampaignCardInstances(const CardSettings& settings);

    const CardSettings& Settings() const { return _settings; }
    const std::vector<CardInstance*>& All() const { return _all; }
    CardInstance* Find(std::string_view cardId) const;
    const CardInstance* FirstOwned(CardStatTypes stat) const;  // the first owned card with this stat, or null

private:
    const CardSettings& _settings;
    std::deque<CardInstance> _cards;
    std::vector<CardInstance*> _all;
    std::unordered_map<std::string_view, CardInstance*> _byId;
    std::map<CardStatTypes, std::vector<CardInstance*>> _byStat;
};
