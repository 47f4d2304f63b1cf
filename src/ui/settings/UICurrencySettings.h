#pragma once
#include "core/config/IDynamicConfig.h"
#include "presentation/visuals/UILooks.h"

// Says how the currencies of a campaign look.
struct UICurrencySettings : AssetObject, IDynamicConfig {
    std::vector<UICurrency> Currencies;
    std::vector<ElixirUIIcons> AllElixirIcons, AllSyrupIcons;  // in ascending order

    void PreLoad() override;
    // Returns the look of a currency. If the settings have none, the returned look is empty, and the log says so.
    const UICurrency& GetCurrency(CurrencyTypes type) const;
    std::string GetElixirIcon(double amount) const;
    std::string GetSyrupIcon(double amount) const;
};
