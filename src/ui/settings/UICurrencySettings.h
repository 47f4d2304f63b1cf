#pragma once
#include "core/config/IDynamicConfig.h"
#include "presentation/visuals/UILooks.h"

// How the currencies of a campaign look.
struct UICurrencySettings : AssetObject, IDynamicConfig {
    std::vector<UICurrency> Currencies;
    std::vector<ElixirUIIcons> AllElixirIcons, AllSyrupIcons;  // in ascending order

    void PreLoad() override;
    const UICurrency& GetCurrency(CurrencyTypes type) const;  // an empty one, and a line in the log, if it is missing
    std::string GetElixirIcon(double amount) const;
    std::string GetSyrupIcon(double amount) const;
};
