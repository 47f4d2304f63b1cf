#pragma once
#include <deque>
#include <map>
#include <unordered_map>

#include "rewards/cards/CardInstance.h"

// The enabled cards of one campaign, in the order of its settings, and the ways to find one.
class CampaignCardInstances {
public:
    explicit CampaignCardInstances(const CardSettings& settings);  // throws when an id repeats

    const CardSettings& Settings() const { return _settings; }
    const std::vector<CardInstance*>& All() const { return _all; }
    CardInstance* Find(std::string_view cardId) const;
    const CardInstance* FirstOwned(CardStatTypes stat) const;  // the card that TryGetStatCardValue reads

private:
    const CardSettings& _settings;
    std::deque<CardInstance> _cards;
    std::vector<CardInstance*> _all;
    std::unordered_map<std::string_view, CardInstance*> _byId;
    std::map<CardStatTypes, std::vector<CardInstance*>> _byStat;
};
