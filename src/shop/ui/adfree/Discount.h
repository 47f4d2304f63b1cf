#pragma once
#include <optional>

#include "core/config/ToggleMapping.h"
#include "core/time/DateTime.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/widgets/CountdownLabel.h"

// How much cheaper a product is than the full-price product in whose place it is sold.
struct Discount {
    std::string BasePrice;
    float Share = 0;                     // the share of BasePrice that is taken off
    std::optional<DateTime> Expiration;  // none when the discount does not end

    // Returns 0 when the store lacks one of the prices.
    static float ShareOf(std::optional<float> price, std::optional<float> basePrice);
};

// The parts that show a discount: "-50%", the old price crossed out, and the time that is left.
struct DiscountDisplay {
    Ref<UILocLabelTextMesh> Share, BasePrice;
    Ref<CountdownLabel> Timer;
    SceneObjects WithDiscount, WithExpiration;
    std::string ShareFormat = "P0";
    FIELDS(Share, BasePrice, Timer, WithDiscount, WithExpiration, ShareFormat)

    void Show(const Discount& discount) const;
};
