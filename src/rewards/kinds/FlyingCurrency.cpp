#include "rewards/kinds/FlyingCurrency.h"

#include "core/save/CurrencyMessages.h"
#include "engine/base/message.h"
#include "hud/api/HudMessages.h"

void PlaceFlight(FlyingCurrencyResults& results, const RewardSourcePosition& origin) {
    results.UseScreenSpace = dot(origin.pos, origin.pos) >= 1e-10f;
    results.Pos = results.UseScreenSpace ? origin.pos : origin.gridVector.ToVec3XZ();
}

void GrantCurrency(CurrencyTypes type, double amount, const FlyingCurrencyResults& from,
                   const RewardGrantOptions& grant) {
    if (grant.holdReward) publish(SetUICurrencyReserveEvent{type, amount});
    publish(GrantCurrencyEvent{.Type = type,
                               .Amount = amount,
                               .ShowFlyout = !grant.holdReward && !grant.ignoreVisuals,
                               .Pos = from.Pos,
                               .ScreenSpace = from.UseScreenSpace,
                               .CollectionMethod = CollectionMethodTypes::FromCrate,
                               .ForceMainGame = grant.forceMainGame});
}

void ReleaseCurrency(CurrencyTypes type, double amount, const FlyingCurrencyResults& from) {
    publish(ReleaseReserveHudCurrencyEvent{.CurrencyType = type,
                                           .Amount = amount,
                                           .ShowFlyout = true,
                                           .Pos = from.Pos,
                                           .UseWorldSpace = !from.UseScreenSpace});
}
