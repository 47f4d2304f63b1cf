#pragma once
#include "core/config/IDynamicConfig.h"
#include "presentation/visuals/UILooks.h"

// The appearance of a campaign's currencies.
struct UICurrencySettings : AssetObject, IDynamicConfig {
    std::vector<UICurrency> Currencies;
    std::vector<ElixirUIIcons> AllElixirIcons, AllSyrupIcons;  // in ascending order

    void PreLoad() override;
    // Returns the appearance of a currency. If the settings have none, logs an error and returns an empty one.
    const UICurrency& GetCurrency(CurrencyTypes type) const;
    std::string GetElixirIcon(double amount) const;
    std::string GetSyrupIcon(double amount) const;
};
