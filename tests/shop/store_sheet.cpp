#include "shop/store_sheet.h"

#include "account/api/AccountPanelIds.h"
#include "engine/scene/scene.h"
#include "outside/billing/LocalStore.h"
#include "outside/sheet/PlainSheet.h"
#include "shop/purchases/IAPService.h"
#include "support/driver.h"

void pressOnSheet(Driver& game, int button) {
    const auto& sheet = game.service<PlainSheet>();
    game.waitUntil("the sheet is shown", [&] { return sheet.Shown(); });
    const Ref<SceneObject> page = sheet.Shown();
    game.tap(*page->child("Page/Buttons/" + std::to_string(button)));
    game.waitUntil("the page has gone", [&] { return !page; });
}

static void waitUntilUncovered(Driver& game) {
    game.waitUntil("the purchase has ended", [&] { return !game.service<IAPService>().IsPurchasing(); });
    game.waitUntilGone(TollmarkPanelIds::POPUP_IAPPURCHASE_PROGRESS);
}

void payAtStore(Driver& game) {
    pressOnSheet(game, LocalStore::Pay);
    waitUntilUncovered(game);
}

void cancelAtStore(Driver& game) {
    pressOnSheet(game, LocalStore::Cancel);
    waitUntilUncovered(game);
}

void failAtStore(Driver& game) {
    pressOnSheet(game, LocalStore::LetItFail);
    pressOnSheet(game, 0);
    waitUntilUncovered(game);
}

void buyProduct(Driver& game, std::string_view name) {
    auto& purchases = game.service<IAPService>();
    const IAPData* product = purchases.FindIAPData(name);
    if (!product) game.fail("there is no product " + std::string(name));
    run(purchases.PurchaseItem(*product, {.forceMainGame = true}));
    payAtStore(game);
}
