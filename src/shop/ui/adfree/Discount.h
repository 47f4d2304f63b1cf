#pragma once
#include <optional>

#include "core/config/ToggleMapping.h"
#include "core/time/DateTime.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/widgets/CountdownLabel.h"

// What a product costs beside the one whose place it takes.
struct Discount {
    std::string BasePrice;
    float Share = 0;                     // that is taken off
    std::optional<DateTime> Expiration;  // of one that does not last

    // 0 when the store lacks one of the prices.
    static float ShareOf(std::optional<float> price, std::optional<float> basePrice);
};

// The parts that show one: "-50%", the old price crossed out, and the time that is left.
struct DiscountDisplay {
    Ref<UILocLabelTextMesh> Share, BasePrice;
    Ref<CountdownLabel> Timer;
    SceneObjects WithDiscount, WithExpiration;
    std::string ShareFormat = "P0";
    FIELDS(Share, BasePrice, Timer, WithDiscount, WithExpiration, ShareFormat)

    void Show(const Discount& discount) const;
};
