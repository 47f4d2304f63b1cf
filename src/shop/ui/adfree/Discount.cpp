#include "shop/ui/adfree/Discount.h"

#include <cmath>

#include "core/text/NumberText.h"

float Discount::ShareOf(std::optional<float> price, std::optional<float> basePrice) {
    if (!price || !basePrice) return 0;
    return std::abs(*basePrice) < 1e-6f ? 1 : 1 - *price / *basePrice;
}

void DiscountDisplay::Show(const Discount& discount) const {
    const bool isCheaper = discount.Share > 0, ends = isCheaper && discount.Expiration;
    for (const Ref<SceneObject>& part : WithDiscount) part->setActive(isCheaper);
    for (const Ref<SceneObject>& part : WithExpiration) part->setActive(ends);
    Share->SetTextDirectly("-" + ForPlayers(ToPatternString(discount.Share, ShareFormat)));
    BasePrice->SetTextDirectly("<s>" + discount.BasePrice + "</s>");
    if (ends)
        Timer->CountTo(*discount.Expiration);
    else
        Timer->Stop();
}
