#pragma once
#include <optional>

#include "core/config/ToggleMapping.h"
#include "core/time/DateTime.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/widgets/CountdownLabel.h"

// The discount of a product compared to the full-price product that it replaces.
struct Discount {
    std::string BasePrice;
    float Share = 0;                     // the discount as a fraction of BasePrice: 0.5 is half price
    std::optional<DateTime> Expiration;  // empty if the discount does not expire

    // Returns the discount as a fraction of `basePrice`, or 0 if a price is missing.
    static float ShareOf(std::optional<float> price, std::optional<float> basePrice);
};

// The UI elements of a discount: "-50%", the old price crossed out, and the remaining time.
struct DiscountDisplay {
    Ref<UILocLabelTextMesh> Share, BasePrice;
    Ref<CountdownLabel> Timer;
    SceneObjects WithDiscount, WithExpiration;
    std::string ShareFormat = "P0";
    FIELDS(Share, BasePrice, Timer, WithDiscount, WithExpiration, ShareFormat)

    void Show(const Discount& discount) const;
};
