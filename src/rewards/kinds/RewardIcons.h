#pragma once
#include "core/config/ConfigService.h"
#include "localisation/LocStruct.h"
#include "rewards/api/RewardData.h"
#include "ui/widgets/tiles/RewardTile.h"

struct UISettings;

// Looks up the icons of rewards, mostly in the settings of the given campaign. An empty campaign means the current one.
class RewardIcons {
public:
    explicit RewardIcons(std::string_view campaign = "");

    std::string OfKind(const std::string& name) const;
    std::string OfCurrency(CurrencyTypes currency, double amount) const;
    std::string OfRarity(CardRarityTypes rarity) const;
    std::string OfCard(std::string_view id) const;
    std::string OfChest(ChestTypes chest) const;
    const UISettings& Shared() const;
    LocID NameOf(CurrencyTypes currency) const;

    RewardLook CurrencyLook(CurrencyTypes currency, double amount) const;

private:
    template <class Settings>
    const Settings& Own() const;

    ConfigService& _config;
    std::string_view _campaign;
};

// These functions format the amounts that are shown beside the icons.

std::string CountText(int count);                       // "x3"
std::string MinutesText(double minutes);                // "2h"
std::string RangeText(const RewardAmountRange& range);  // "4-8", at the player's current stage
LocStruct CountOf(const char* several, int count);      // "5 cards", or "x1"
double AtPresentStage(const RewardStageScaling& scaling);
