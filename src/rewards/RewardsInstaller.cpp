#include "rewards/RewardsInstaller.h"

#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/inventory/InventoryLimitTestService.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/inventory/ItemMigrationService.h"
#include "rewards/inventory/TestGroupVariantScalerService.h"

void InstallRewards(Scope& scope) {
    scope.eager<CardService, ICardInfo>();
    scope.eager<ChestFactory>();

    scope.eager<ActiveCatalogProvider, IActiveCatalogProvider>();
    scope.eager<ItemMigrationService>();
    scope.eager<TestGroupVariantScalerService>();
    scope.eager<ItemDisplayService>();
    scope.eager<InventoryService>();
    scope.eager<InventoryLimitTestService>();
}
