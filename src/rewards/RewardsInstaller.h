#pragma once

class Scope;

// What levels and mini-games alike need to give rewards: cards, chests and the inventory. The scope brings
// SystemUnlockingService and IMetaWumbleInfo before this call, and its granting after it. A mini-game:
//     scope.eager<SystemUnlockingService>();
//     scope.eager<MetaWumbleService, IMetaWumbleInfo>();
//     InstallRewards(scope);
//     scope.eager<RewardGrantingService, IRewardGrantingService>();
void InstallRewards(Scope& scope);
