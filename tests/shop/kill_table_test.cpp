// Simulates a crash at each step of a purchase. Goods that were paid for must arrive once and completely; unpaid goods
// must not arrive.
#include <gtest/gtest.h>

#include <filesystem>

#include "backend/client/ServerService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CohortingTrackingSaveData.h"
#include "core/save/data/InventorySaveData.h"
#include "engine/storage/disk.h"
#include "outside/LocalBackend.h"
#include "outside/billing/LocalBilling.h"
#include "outside/billing/LocalWebShop.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "rewards/inventory/InventoryService.h"
#include "shop/api/ShopMessages.h"
#include "shop/offers/offers.h"
#include "shop/purchases/IAPService.h"
#include "shop/store_dialog.h"
#include "shop/test_products.h"
#include "shop/web/XsollaService.h"

namespace kill_table {
namespace fs = std::filesystem;

ENUM(Way, GemPack, Bundle, ChainStep, Subscription, WebItem)
ENUM(Step, EntryWritten, DialogOpen, Paid, Granted, Saved, Confirmed, EntryDropped)
ENUM(Trouble, None, DoubledReceipt, FailingDisk)
using Case = std::tuple<Way, Step, Trouble>;

// Makes a purchase during which the game crashes at a given step. Most steps happen within a single frame, so the data
// folder is copied at that step, and restored after the crash.
class Purchase : public LivingObject {
public:
    explicit Purchase(Case chosen) : _way(get<0>(chosen)), _kill(get<1>(chosen)), _trouble(get<2>(chosen)) {}
    ~Purchase() override {
        end();
        diskCalls = _workingDisk;
    }

    void Run() {
        _game.start();
        const Goods before = Owned();
        on([this](const IAPPurchasedEvent&) {
            Reach(Step::Granted);
            if (_trouble == Trouble::FailingDisk) diskCalls.flush = [](int) { return -1; };
        });
        if (_trouble == Trouble::FailingDisk) _game.expectError("");
        _way == Way::WebItem ? BuyOnTheWeb() : BuyInTheStore();
        Reach(Step::EntryDropped);
        if (_trouble == Trouble::FailingDisk) {
            EXPECT_TRUE(_way == Way::Subscription || !IsSettled()) << "the seller must not hear of it";
            Reach(_kill);  // in case the purchase did not get that far
        }
        _game.kill();
        end();
        diskCalls = _workingDisk;
        fs::remove_all(_game.dataFolder());
        fs::rename(_game.dataFolder() + ".killed", _game.dataFolder());

        for (int start = 0; start < 2; ++start) {
            _game.start();
            _game.wait(1);
            if (_way == Way::WebItem) _game.service<XsollaService>().ClaimAnyPendingPurchases();
            _game.wait(1);
            const int times = _kill >= Step::Paid;
            const Goods now = Owned();
            EXPECT_EQ(now.Purchases - before.Purchases, times);
            if (_way == Way::Subscription) {
                EXPECT_EQ(_game.account().HasRemovedAds, times);
            } else if (_way == Way::ChainStep) {
                EXPECT_EQ(now.Gems - before.Gems, times * (450 + 16)) << "some lie in its chest";
                EXPECT_EQ(Chain()->GetLatestOfferIndex(), PaidStep + times);
            } else {
                const int isBundle = _way != Way::GemPack;
                EXPECT_EQ(now.Gems - before.Gems, times * (isBundle ? 400 : 100));
                EXPECT_EQ(now.Elixir - before.Elixir, times * isBundle * 70);
                EXPECT_EQ(now.Skips - before.Skips, times * isBundle);
            }
            EXPECT_TRUE(IsSettled());
            EXPECT_TRUE(!times || _game.service<PendingPurchaseQueue>().Entries().empty());
            _game.kill();
        }
    }

private:
    struct Goods {
        double Gems, Elixir;
        int Skips, Purchases;
    };
    struct WatchedStore : LocalBilling {
        Purchase* Watcher = nullptr;
        void Confirm(const std::string& orderId) override {
            if (Watcher) Watcher->Reach(Step::Saved);
            LocalBilling::Confirm(orderId);
            if (Watcher) Watcher->Reach(Step::Confirmed);
        }
    };

    Goods Owned() {
        return {_game.wallet(CurrencyTypes::Gem), _game.wallet(CurrencyTypes::Elixir),
                _game.service<InventoryService>().CountOf(41010),
                _game.account().CohortingTrackingSaveData->LifetimePurchaseCount};
    }

    bool IsSettled() {
        auto inventory = _game.service<LocalBackend>().GetUserInventory();
        _game.waitUntil("the inventory", [&] { return inventory.done(); });
        return _game.service<LocalBilling>().OpenOrderCount() == 0 && inventory.result().Result.Inventory.empty();
    }

    void Reach(Step step) {
        const std::string copy = _game.dataFolder() + ".killed";
        if (step == _kill && !fs::exists(copy)) fs::copy(_game.dataFolder(), copy, fs::copy_options::recursive);
    }

    void PayInTheDialog() {
        Reach(Step::EntryWritten);
        auto& dialog = _game.service<MockPlatformDialog>();
        _game.waitUntil("the dialog", [&] { return dialog.Shown(); });
        Reach(Step::DialogOpen);
        dialog.Press(LocalBilling::Pay);
    }

    void BuyInTheStore() {
        auto& store = _game.service<WatchedStore>();
        store.Watcher = this;
        store.Faults.DoublesReceipts = _trouble == Trouble::DoubledReceipt;
        auto& purchases = _game.service<IAPService>();
        const IAPData& product = *purchases.FindIAPData(_way == Way::GemPack  ? "GemsPinch"
                                                        : _way == Way::Bundle ? "TestBundle"
                                                                              : "RemoveAdsWeekly");
        _way == Way::ChainStep ? BuyThePaidStep() : run(purchases.PurchaseItem(product, {}));
        PayInTheDialog();
        _game.frame();
        Reach(Step::Paid);
        _game.wait(2);
    }

    static constexpr int PaidStep = 5;
    SharedOffer Chain() { return offersOf(_game).AllActiveOffers.Find(OfferTypes::ChainOffer); }
    void BuyThePaidStep() {
        for (int step = 0; step < PaidStep; ++step) Chain()->IncrementOfferPurchased(step);
        publish(SaveGameEvent{.ForceSave = true});
        _game.wait(1);
        buy(_game, {.Offer = Chain(), .Index = PaidStep});
    }

    void BuyOnTheWeb() {
        if (_trouble == Trouble::DoubledReceipt)
            _game.service<LocalWebShop>().NextFault = LocalWebShop::Fault::DoubledItem;
        auto& webShop = _game.service<XsollaService>();
        run(webShop.BuyOnXsolla(*_game.service<IAPService>().FindIAPData("TestBundle"), "test"));
        PayInTheDialog();
        _game.frame();
        Reach(Step::Paid);
        _game.wait(1);
        webShop.ClaimAnyPendingPurchases();
        Reach(Step::Saved);
        _game.wait(1);
        Reach(Step::Confirmed);
    }

    Way _way;
    Step _kill;
    Trouble _trouble;
    const DiskCalls _workingDisk = diskCalls;
    Driver _game{{.level = _way == Way::ChainStep ? 7 : 2,
                  .date = chainDay(),
                  .content = testBundle(),
                  .prepare = [](Scope& program) { program.service<WatchedStore, LocalBilling, IBilling>(); },
                  .startsByHand = true}};
};

struct PurchaseKilled : testing::TestWithParam<Case> {};
TEST_P(PurchaseKilled, LeavesWhatWasPaidOnce) { Purchase(GetParam()).Run(); }

std::vector<Case> cases() {
    std::vector<Case> all;
    for (const Way way : {Way::GemPack, Way::Bundle, Way::ChainStep, Way::Subscription, Way::WebItem}) {
        for (int step = 0; step <= int(Step::EntryDropped); ++step) all.push_back({way, Step(step), Trouble::None});
        for (const Step step : {Step::Saved, Step::EntryDropped}) all.push_back({way, step, Trouble::DoubledReceipt});
        all.push_back({way, Step::EntryDropped, Trouble::FailingDisk});
    }
    return all;
}

INSTANTIATE_TEST_SUITE_P(Purchases, PurchaseKilled, testing::ValuesIn(cases()), [](const auto& row) {
    return enumName(get<0>(row.param)) + "_" + enumName(get<1>(row.param)) + "_" + enumName(get<2>(row.param));
});

}  // namespace kill_table
