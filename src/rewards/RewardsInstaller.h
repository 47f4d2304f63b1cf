#pragma once

class Scope;

// Registers the services that levels and mini-games need to grant rewards: cards, chests and the inventory. Register
// SystemUnlockingService and IMetaWumbleInfo before this call, and a granting service after it. In a mini-game:
//     scope.eager<SystemUnlockingService>();
//     scope.eager<MetaWumbleService, IMetaWumbleInfo>();
//     InstallRewards(scope);
//     scope.eager<RewardGrantingService, IRewardGrantingService>();
void InstallRewards(Scope& scope);
