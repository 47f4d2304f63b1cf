#pragma once

class Scope;

// Installs what both levels and mini-games need to give rewards: cards, chests and the inventory. Before this call the
// scope needs SystemUnlockingService and IMetaWumbleInfo, and after it a granting service. In a mini-game:
//     scope.eager<SystemUnlockingService>();
//     scope.eager<MetaWumbleService, IMetaWumbleInfo>();
//     InstallRewards(scope);
//     scope.eager<RewardGrantingService, IRewardGrantingService>();
void InstallRewards(Scope& scope);
