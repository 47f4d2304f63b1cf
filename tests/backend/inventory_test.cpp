#include "backend/client/BackendEvents.h"
#include "backend/inventory/OverrideRequirement.h"
#include "backend/server_game.h"
#include "engine/data/content.h"
#include "engine/storage/codecs.h"
#include "support/heard.h"
#include "support/orders.h"

namespace {
std::vector<CatalogItem> catalogOf(const Json& json) {
    std::vector<CatalogItem> items;
    EXPECT_TRUE(fromJson(items, json, {"the catalog"}));
    return items;
}

// Formats an inventory, for example as "Potion:p1x3 | GE=100".
std::string shown(const PlayFabInventory& inventory) {
    std::string text;
    for (const PlayFabInventoryItem& item : inventory.Items)
        text += format("{}:{}x{}{} ", item.ItemId, item.ItemInstanceId, item.Count,
                       item.Expires ? format("@{}", item.Expires->Year()) : "");
    text += "|";
    for (const auto& [code, amount] : inventory.VirtualCurrency) text += format(" {}={}", code, amount);
    return text;
}
}  // namespace

struct Inventories : testing::Test {
    TemporaryFolder data;
    LogRecorder log;

    void serveCatalog(const char* text) {
        ASSERT_TRUE(writeFile(data.path() + "/Catalog.json", text));
        ContentFiles::addDownloaded("backend/Catalog.json", data.path() + "/Catalog.json");
    }
};

TEST_F(Inventories, TakeReportedChanges) {
    ServerGame game(data);
    serveCatalog(
        R"([{"ItemId": "Potion", "IsStackable": true}, {"ItemId": "Sword"}, {"ItemId": "Split", "IsStackable": true},
        {"ItemId": "Pack", "Bundle": {"BundledItems": ["A", "B", "A"], "BundledVirtualCurrencies": {"GE": 10}}},
        {"ItemId": "Day", "Consumable": {"UsagePeriod": 60, "UsagePeriodGroup": "G"}},
        {"ItemId": "Week", "Consumable": {"UsageCount": 1, "UsagePeriodGroup": "G"}}])");
    game.start();
    EXPECT_EQ(ServerService::GetCatalogItem("Pack")->BundleItems, (std::vector<BundledItem>{{"A", 2}, {"B", 1}}));
    const Json held = jsonOf(R"({"VirtualCurrency": {"GE": 100}, "Inventory": [
        {"ItemId": "Potion", "ItemInstanceId": "p", "RemainingUses": 3}, {"ItemId": "Sword", "ItemInstanceId": "s"}, {"ItemId": "Day", "ItemInstanceId": "d"}]})");
    struct Case {
        const char *report, *result;
    };
    for (
        const Case& each :
        {Case{R"({"virtualCurrencyChanges": [{"VirtualCurrency": "GO", "Balance": 5}], "removedItems": ["s", ""]})",
              "Potion:px3 Day:dx1 | GE=100 GO=5"},
         {R"({"itemChanges": [{"ItemId": "Potion", "ItemInstanceId": "new", "RemainingUses": 5, "UnitCurrency": "GE", "UnitPrice": 30}]})",
          "Potion:px5 Sword:sx1 Day:dx1 | GE=70"},
         {R"({"itemChanges": [{"ItemId": "Sword", "ItemInstanceId": "t"}]})",
          "Potion:px3 Sword:sx1 Sword:tx1 Day:dx1 | GE=100"},
         {R"({"itemChanges": [{"ItemInstanceId": "p", "RemainingUses": 0}]})", "Sword:sx1 Day:dx1 | GE=100"},
         {R"({"itemChanges": [{"ItemId": "Split", "ItemInstanceId": "n", "RemainingUses": 2}, {"ItemInstanceId": "n", "RemainingUses": 1}]})",
          "Day:dx1 Split:nx1 |"},
         {R"({"itemChanges": [{"ItemId": "Pack", "ItemInstanceId": "k", "UsesIncrementedBy": 3}]})",
          "Pack:kx1 | GE=130"},
         {R"({"itemChanges": [{"ItemId": "Week", "ItemInstanceId": "w", "Expiration": "2040-01-01T00:00:00Z"}]})",
          "Sword:sx1 Day:dx1@2040 Week:wx1@2040 |"},
         {R"({"itemChanges": [{"ItemInstanceId": "s", "RemainingUses": 0}]})", "Consuming non-stackable item!"},
         {R"({"itemChanges": [{"ItemInstanceId": "p"}], "removedItems": ["p"]})", "Local itemID could not be found"},
         {R"({"itemChanges": [{"ItemId": "Ghost"}]})", "Cannot find catalog item for item: \"Ghost\""},
         {R"({"itemChanges": [{"ItemId": "Sword", "Result": false}]})", "Cloudscript failed to grant item"}}) {
        (*User::CustomUpdaterCallbacks)["Inventory"](held);
        std::string result;
        try {
            (*User::CustomUpdaterCallbacks)["InventoryChanges"](jsonOf(each.report));
            result = shown(*game.user().Inventory);
        } catch (const Error& error) {
            result = error.what();
            game.game.run(0.5);
            EXPECT_EQ(shown(*game.user().Inventory), "|") << "the backend's is fetched";
        }
        EXPECT_NE(result.find(each.result), result.npos) << each.report << " gave " << result;
    }
}

TEST_F(Inventories, TellOfCurrenciesAndStatistics) {
    giveOrders(data.path(), R"({"VirtualCurrency": {"GE": 100, "GO": 1}, "Statistics": {"isDev": 1, "Wins": 5}})");
    ServerGame game(data);
    game.start();
    const Heard<CurrencySpentEvent> spent;
    const Heard<CurrencyReceivedEvent> received;
    (*User::CustomUpdaterCallbacks)["CurrencyInventory"](jsonOf(R"({"VirtualCurrency": {"GE": 80, "NEW": 3}})"));
    ASSERT_EQ(spent.all.size(), 1u);
    EXPECT_EQ(spent.all[0].Amount, 20);
    EXPECT_TRUE(received.all.empty());
    game.wait(game.user().FetchInventory(true));
    EXPECT_EQ(received.all.at(0).Amount, 20);

    EXPECT_TRUE(game.user().IsDevUser());
    game.user().UpdateStatisticChanges(jsonOf(R"({"Wins": 3, "Losses": 2})"));
    EXPECT_EQ(game.user().Statistics, (std::map<std::string, int>{{"isDev", 1}, {"Wins", 8}, {"Losses", 2}}));
}

TEST_F(Inventories, SayWhichItemsWereNotConsumed) {
    giveOrders(
        data.path(),
        R"({"Inventory": [{"ItemId": "A"}, {"ItemId": "B"}, {"ItemId": "C", "RemainingUses": 3, "CustomData": {"Key": "Value"}},
                                              {"ItemId": "Old", "Expiration": "2001-01-01T00:00:00Z"}]})");
    ServerGame game(data);
    game.start();
    std::vector<ItemInventoryQuantity> all;
    for (const PlayFabInventoryItem& item : game.user().Inventory->Items) all.push_back({2, item});
    ASSERT_EQ(all.size(), 3u);
    EXPECT_EQ(all[2].Item.CustomData.at("Key"), "Value");
    EXPECT_TRUE(all[2].Item.CreationDate);

    game.game.frame(3600.0 * 25);  // long enough for the login to be renewed
    game.backend().FailNext("ConsumeItem", {});
    game.backend().DropNext("ConsumeItem");
    const std::vector<ItemInventoryQuantity> left = game.wait(game.user().RevokeItemsAsync(all));
    ASSERT_EQ(left.size(), 2u);
    EXPECT_EQ(left[0].Item.ItemId + left[1].Item.ItemId, "AB");
    game.wait(game.user().FetchInventory(true));
    EXPECT_EQ(game.user().Inventory->Items.at(2).Count, 2);
}

TEST_F(Inventories, FilterTheCatalogAtEveryLoad) {
    ServerGame game(data);
    serveCatalog(
        R"([{"ItemId": "Second", "CustomData": {"hidden": "TRUE", "OV_": {"req": "BH_First==true", "hidden": null}}},
        {"ItemId": "First_B", "CustomData": "{\"OV_\": {\"req\": \"B_First==true\", \"hidden\": true}}"},
        {"ItemId": "Price", "CustomData": {"expires": "2030-01-02 03:04", "OV_A": {"req": "", "ovpri": 2, "p": "high"}, "OV_B": {"req": [], "p": "low"}, "OV_C": {"ovpri": 3, "p": "never"}}}])");
    game.start();
    const auto ids = [] {
        std::string text;
        for (const PlayFabCatalogItem* item : ServerService::CatalogItems()) text += item->ItemId + " ";
        return text;
    };
    EXPECT_EQ(ids(), "First_B Price ");
    EXPECT_EQ(ServerService::GetCatalogItem("Price")->CustomData()["p"].asText(), "high");
    EXPECT_EQ(ServerService::Catalog().GetOrAddItemData("Price").ExpiryTime, DateTime::Of(2030, 1, 2, 3, 4));
    EXPECT_FALSE(ServerService::GetCatalogItem("First"));
    EXPECT_TRUE(ServerService::GetCatalogItem("First", {.IncludeABVariants = true}));

    giveOrders(data.path(), R"({"Inventory": [{"ItemId": "First_B"}]})");
    game.wait(game.service().ReloginUser());
    EXPECT_EQ(ids(), "Second Price ");
}

TEST(CatalogFilters, KnowTheirRequirements) {
    Game game;
    LogRecorder log;
    const PlayFabInventory inventory = PlayFabInventory::Parse(jsonOf(
        R"({"Inventory": [{"ItemId": "Starter_B", "ItemClass": "bundle", "PurchaseDate": "2030-01-01T11:58:20Z"}]})"));
    struct Case {
        const char *requirement, *result;
    };
    for (const Case& each : {Case{R"("B_Starter==true")", "holds"},
                             {R"("B_Starter===true")", "fails"},
                             {R"("b_Other!=TRUE")", "holds"},
                             {R"("BAnything=true")", "holds"},
                             {R"("BT_Starter==100")", "holds"},
                             {R"("BT_Starter%30==10")", "holds"},
                             {R"("BT_Starter%0>=101")", "fails"},
                             {R"("BT_Other<0")", "holds"},
                             {R"("BT_==-1")", "holds"},
                             {R"("BVT_==3600")", "holds"},
                             {R"("SV<0")", "holds"},
                             {R"("DEV==true")", "fails"},
                             {R"("DEV==true||Test_5<=5")", "holds"},
                             {R"(["DEV==true", "Test_5<=5"])", "fails"},
                             {R"("TestBool_True!==false")", "holds"},
                             {R"("Time>2030-01-01")", "holds"},
                             {R"("Time>2030-01-01T11:30:00-01:00")", "fails"},
                             {R"("Time<soon")", "fails"},
                             {R"("AB_Test==")", "holds"},
                             {R"("AB_Test==A")", "fails"},
                             {R"("BH_Missing==true")", "holds"},
                             {R"("DEV")", "fails"},
                             {R"("Unknown==1")", "fails"},
                             {R"([5])", "holds"},
                             {"5", "Invalid requirement token type"},
                             {R"("DEV=>1")", "Invalid operator string '=>'"},
                             {R"("DEV>true")", "must use =="},
                             {R"("Test_x==1")", "Unable to parse int x"},
                             {R"("Test_1==one")", "Unable to parse requirement number one"},
                             {R"("BT_%x==1")", "Failed to parse modulo"},
                             {R"("BH_Item==true")", "Circular reference"}}) {
        CatalogFilterService filter;
        filter.SetOriginalCatalog(catalogOf(jsonOf(format(
            R"([{{"ItemId": "Item", "CustomData": {{"OV_": {{"req": {}, "hidden": true}}}}}}])", each.requirement))));
        filter.ImportBundleViewTimes(jsonOf(R"({"Item": "2030-01-01T11:00:00Z"})"));
        std::string result;
        try {
            filter.OverrideCatalog({.Inventory = &inventory, .Now = DateTime::Of(2030, 1, 1, 12)});
            result = filter.Items().empty() ? "holds" : "fails";
        } catch (const Error& error) {
            result = error.what();
        }
        EXPECT_NE(result.find(each.result), result.npos) << each.requirement << " gave " << result;
    }
}

// An invalid requirement in the catalog can stop the game from connecting to the backend. Alternative requirements are
// only evaluated until one is met, so the error may affect only some players. This test checks them all.
TEST(Content, HasACatalogThatCanBeFiltered) {
    Game game;
    LogRecorder log;
    Json json;
    ASSERT_TRUE(ContentFiles::readJson("backend/Catalog", json));
    const PlayFabInventory nothing;
    CatalogFilterService filter;
    filter.SetOriginalCatalog(catalogOf(json));
    filter.OverrideCatalog({.Inventory = &nothing});
    EXPECT_TRUE(filter.GetCatalogItem("GenericXsollaPurchase"));
    for (const CatalogItem& each : catalogOf(json)) {
        const PlayFabCatalogItem item(each);
        for (const auto& [key, value] : item.CustomData().members()) {
            if (!key.starts_with("OV_")) continue;
            for (const auto& alternatives : GetAndRequirements(value["req"], item.ItemId)) {
                for (const OverrideRequirement& one : alternatives)
                    filter.CheckRequirement(one, {.Inventory = &nothing});
            }
        }
    }
    EXPECT_EQ(log.text(), "");
}

TEST_F(Inventories, KeepTheCatalogOfAVersion) {
    const std::string file = data.path() + "/Caching2/Catalog.cache";
    const auto nameAtAStart = [&](const char* version, const char* served) {
        ServerGame game(data);
        serveCatalog(format(R"([{{"ItemId": "A", "DisplayName": "{}"}}])", served).c_str());
        game.service().PlayFabVersion.CatalogVersion = version;
        game.service().TitleDataLoadOptions().CatalogHash = "Hash";
        game.start();
        return ServerService::GetCatalogItemForce("A").DisplayName;
    };
    EXPECT_EQ(nameAtAStart("", "first"), "first");
    EXPECT_EQ(nameAtAStart("", "second"), "second");
    EXPECT_EQ(nameAtAStart("1", "Süß 🍬"), "Süß 🍬");
    EXPECT_EQ(nameAtAStart("1", "not asked for"), "Süß 🍬");
    giveOrders(data.path(), R"({"TitleData": {"Hash": 258}})");
    EXPECT_EQ(nameAtAStart("1", "new hash"), "new hash");

    using namespace std::string_literals;
    const std::string whole = *readFile(file), bytes = *gunzip(whole), head = "\2\1\0\0\1\0\0\0001"s;
    EXPECT_EQ(bytes.substr(0, head.size()), head);
    for (const std::string& damaged :
         {""s, "no gzip"s, whole.substr(0, whole.size() / 2), gzip(bytes.substr(0, 6)),
          gzip(head + "\xff\xff\xff\x7f[]"), gzip(head + "\xff\xff\xff\xff[]"), gzip(head + "\2\0\0\0[["s)}) {
        ASSERT_TRUE(writeFile(file, damaged));
        log.text().clear();
        EXPECT_EQ(nameAtAStart("1", "afresh"), "afresh");
        EXPECT_TRUE(log.has("Failed to load CachedData"));
    }
}

TEST_F(Inventories, TakeOnlyTheTitleDataThatTheGameNames) {
    ServerGame game(data);
    giveOrders(data.path(), R"({"TitleData": {"Kept": 1, "Old": 2, "Unwanted": 3}})");
    ServerService& service = game.service();
    service.PlayFabVersion.TitleDataVersion = "v2";
    service.TitleDataLoadOptions() = {
        .ProcessDataKeyFunc =
            [](const std::string& key) { return key == "Old" ? std::optional<std::string>("New") : std::nullopt; },
        .LoadKeys = {"Kept", "Old", "v2_Prices_large"}};
    using namespace std::string_literals;
    ASSERT_TRUE(makeFolder(data.path() + "/Caching2"));
    ASSERT_TRUE(writeFile(data.path() + "/Caching2/v2_Prices_large.cache", gzip("\0\0\0\0\0\0\0\0\3\0\0\0[7]"s)));
    game.start();
    EXPECT_EQ(ServerService::TitleData().write(), R"({"Prices":[7]})");
    game.wait(game.server().TitleData.LoadAllAsync());
    EXPECT_EQ(game.server().TitleData.Data().write(), R"({"Kept":1,"New":2})");
}
