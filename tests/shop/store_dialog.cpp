#include "shop/store_dialog.h"

#include "account/api/AccountPanelIds.h"
#include "engine/scene/scene.h"
#include "outside/billing/LocalBilling.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "shop/purchases/IAPService.h"
#include "support/driver.h"

void pressOnDialog(Driver& game, int button) {
    const auto& dialog = game.service<MockPlatformDialog>();
    game.waitUntil("the dialog is shown", [&] { return dialog.Shown(); });
    const Ref<SceneObject> shown = dialog.Shown();
    game.tap(*shown->child("Page/Buttons/" + std::to_string(button)));
    game.waitUntil("the dialog has gone", [&] { return !shown; });
}

static void waitUntilUncovered(Driver& game) {
    game.waitUntil("the purchase has ended", [&] { return !game.service<IAPService>().IsPurchasing(); });
    game.waitUntilGone(TollmarkPanelIds::POPUP_IAPPURCHASE_PROGRESS);
}

void payAtStore(Driver& game) {
    pressOnDialog(game, LocalBilling::Pay);
    waitUntilUncovered(game);
}

void cancelAtStore(Driver& game) {
    pressOnDialog(game, LocalBilling::Cancel);
    waitUntilUncovered(game);
}

void failAtStore(Driver& game) {
    pressOnDialog(game, LocalBilling::LetItFail);
    pressOnDialog(game, 0);
    waitUntilUncovered(game);
}

void buyProduct(Driver& game, std::string_view name) {
    auto& purchases = game.service<IAPService>();
    const IAPData* product = purchases.FindIAPData(name);
    if (!product) game.fail("there is no product " + std::string(name));
    run(purchases.PurchaseItem(*product, {.forceMainGame = true}));
    payAtStore(game);
}
