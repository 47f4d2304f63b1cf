#include "rewards/kinds/FlyingCurrency.h"

#include "core/save/CurrencyMessages.h"
#include "engine/base/message.h"
#include "hud/api/HudMessages.h"
#include "rewards/kinds/RewardIcons.h"

void SetCurrency(CurrencyRewardResults& results, CurrencyTypes type, double amount, const RewardOrigin& origin) {
    results.Currency = type;
    results.Amount = amount;
    results.UseScreenSpace = dot(origin.pos, origin.pos) >= 1e-10f;
    results.Pos = results.UseScreenSpace ? origin.pos : origin.gridVector.ToVec3XZ();
}

void GrantCurrency(const CurrencyRewardResults& results, const RewardGrant& grant) {
    if (grant.holdReward) publish(SetUICurrencyReserveEvent{results.Currency, results.Amount});
    publish(GrantCurrencyEvent{.Type = results.Currency,
                               .Amount = results.Amount,
                               .ShowFlyout = !grant.holdReward && !grant.ignoreVisuals,
                               .Pos = results.Pos,
                               .ScreenSpace = results.UseScreenSpace,
                               .CollectionMethod = CollectionMethodTypes::FromCrate,
                               .ForceMainGame = grant.forceMainGame});
}

void ReleaseCurrency(const CurrencyRewardResults& results) {
    publish(ReleaseReserveHudCurrencyEvent{.CurrencyType = results.Currency,
                                           .Amount = results.Amount,
                                           .ShowFlyout = true,
                                           .Pos = results.Pos,
                                           .UseWorldSpace = !results.UseScreenSpace});
}

RewardLook LookOfCurrency(const CurrencyRewardResults& results) {
    return RewardIcons().CurrencyLook(results.Currency, results.Amount);
}
