#include <algorithm>
#include <filesystem>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/application/ServiceUtilities.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveHolds.h"
#include "core/save/SaveReplacedEvent.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/save/data/RaceSaveData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/save/data/SaveVersion.h"
#include "core/save/data/WorkforceData.h"
#include "core/services_game.h"
#include "engine/platform/events.h"
#include "engine/storage/data_folder.h"
#include "engine/storage/disk.h"
#include "level/api/LevelLayoutSet.h"
#include "support/content_folder.h"

static SaveData saveOf(double gems, int day, std::string player = "") {
    SaveData save{.PlayerAccountData = Record<AccountData>()};
    save.PlayerAccountData->Currencies[CurrencyTypes::Gem] = gems;
    save.PlayerAccountData->SaveVersion->FirstPlayerId = std::move(player);
    save.PlayerAccountData->SaveVersion->LastSaved = DateTime::Of(2026, 1, 1) + TimeSpan::FromDays(day - 1);
    return save;
}
static double gemsOf(const AccountData& account) {
    const auto gems = account.Currencies.find(CurrencyTypes::Gem);
    return gems == account.Currencies.end() ? 0 : gems->second;
}

// At startup, the game chooses between the local save and the cloud's. The newer one usually wins.
TEST(PlayerData, TheNewerSaveIsChosen) {
    struct Case {
        const char* name;
        int localDay, cloudDay;  // the day of each save; 0: no save, -1: a damaged one
        double gems;
        const char *source, *localPlayer = "one";  // the cloud save always belongs to "one"
    };
    const Case cases[] = {
        {"newer cloud", 1, 2, 20, "Playfab_Latest"},
        {"older cloud", 2, 1, 10, "LocalSaveFile"},
        {"equally old", 3, 3, 10, "LocalSaveFile"},
        {"cloud from a clock that was ahead", 1, 9999, 10, "LocalSaveFile"},
        {"another player's older cloud", 2, 1, 20, "Playfab_Latest", "other"},
        {"no cloud", 1, 0, 10, "LocalSaveFile"},
        {"no local one", 0, 1, 20, "Playfab_NoLocal"},
        {"damaged local one", -1, 1, 20, "Playfab_LocalCorrupted"},
        {"none", 0, 0, 0, "NewSaveFile"},
        {"only a damaged one", -1, 0, 0, "NewSaveFile"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        TemporaryFolder data;
        {
            ServicesGame game(data);
            if (each.cloudDay) {
                const SaveData save = saveOf(20, each.cloudDay, "one");
                game.wait(game.scope.get<CloudSave>().TriggerSyncData(save, game.time().Now(), "", true, false));
            }
            const Scope::Injecting here(game.scope);
            SaveFile file;
            if (each.localDay > 0) file.Write(saveOf(10, each.localDay, each.localPlayer), "");
            if (each.localDay < 0) ASSERT_TRUE(writeFile(file.Path, "damaged"));
        }
        ServicesGame game(data);
        const AccountData& account = game.loadSave();
        EXPECT_EQ(gemsOf(account), each.gems);
        EXPECT_EQ(account.SaveVersion->SaveGameSource, each.source);
        EXPECT_EQ(account.SaveVersion->LoadedGameCount, 1u);
        EXPECT_EQ(account.SaveVersion->UniqueGameId.size(), 36u);
    }
}

// The backend responds only after the game has continued with the local save.
TEST(PlayerData, MeetsALateCloudAsAtTheStart) {
    struct Case {
        const char *name, *localPlayer;
        int cloudDay;
        double gems;
        uint64_t deedsADay = 0;  // how much SaveNumber grows per day; 0 in very old saves, which do not have it
    };
    for (const Case& each :
         {Case{"older cloud", "", 1, 11}, Case{"newer cloud", "", 3, 20},
          Case{"another player's cloud", "other", 1, 20}, Case{"less played cloud", "", 1, 11, 10},
          Case{"cloud that was looked at since", "", 2, 11, 10}, Case{"more played cloud", "", 3, 20, 10}}) {
        SCOPED_TRACE(each.name);
        const TemporaryFolder data;
        const bool takesCloud = each.gems == 20;
        {
            ServicesGame game(data);
            const SaveData cloud = saveOf(20, each.cloudDay, "one"), local = saveOf(10, 2, each.localPlayer);
            cloud.PlayerAccountData->SaveVersion->SaveNumber = each.deedsADay * uint64_t(each.cloudDay);
            local.PlayerAccountData->SaveVersion->SaveNumber = each.deedsADay * 2;
            cloud.PlayerAccountData->SaveVersion->LoadedGameCount = 5;
            game.wait(game.scope.get<CloudSave>().TriggerSyncData(cloud, game.time().Now(), "", true, false));
            const Scope::Injecting here(game.scope);
            SaveFile().Write(local, "");
        }
        {
            ServicesGame game(data);
            ServiceUtilities::SetupScopedProvider(game.scope);
            game.backend().Delay = 5;
            int reopens = 0;
            auto reopen = [&](const SaveReplacedEvent&) { ++reopens; };
            const MessageListener<SaveReplacedEvent, decltype(reopen)> listening(reopen);
            game.wait(game.player().LoadLocalSaveFile());
            ASSERT_TRUE(game.player().DoWithoutCloud());
            ASSERT_TRUE(game.wait(game.player().SetNewOrGetSaveDataIfNull()));
            game.account().Currencies[CurrencyTypes::Gem] = 11;
            publish(SaveGameEvent{.ForceSave = true});
            game.game.run(60);
            EXPECT_EQ(reopens, takesCloud);
            const Result<std::vector<std::string>> files = listFolder(data.path());
            EXPECT_EQ(std::ranges::count_if(*files, [](auto& name) { return name.find("replaced") != name.npos; }),
                      takesCloud)
                << "what was played here is kept";
            if (!takesCloud) ASSERT_TRUE(removeFile(game.player().SaveFilePath()));
        }
        ServicesGame game(data);
        EXPECT_EQ(gemsOf(game.loadSave()), each.gems);
    }
}

TEST(PlayerData, ALateCloudBringsNothingBackThatIsDeleted) {
    const TemporaryFolder data;
    {
        ServicesGame game(data);
        game.wait(game.scope.get<CloudSave>().TriggerSyncData(saveOf(20, 3), game.time().Now(), "", true, false));
        const Scope::Injecting here(game.scope);
        SaveFile().Write(saveOf(10, 2), "");
    }
    ServicesGame game(data);
    ServiceUtilities::SetupScopedProvider(game.scope);
    game.backend().Delay = 5;
    game.wait(game.player().LoadLocalSaveFile());
    ASSERT_TRUE(game.player().DoWithoutCloud());
    ASSERT_TRUE(game.wait(game.player().SetNewOrGetSaveDataIfNull()));
    Task<> clearing = game.player().LocalClearData();
    game.game.run(60);
    EXPECT_FALSE(fileExists(game.player().SaveFilePath()));
}

// A whole section of the local save is unreadable here. The cloud's save may be complete, so the game does not start
// before the backend has responded.
TEST(PlayerData, ADamagedSaveWaitsForTheCloud) {
    const TemporaryFolder data;
    ServicesGame game(data);
    ASSERT_TRUE(writeFile(game.player().SaveFilePath(), R"({"PlayerAccountData": {"MainCampaignData": "lost"}})"));
    game.wait(game.player().LoadLocalSaveFile());
    EXPECT_FALSE(game.player().DoWithoutCloud());
}

namespace {
struct PlayerDataTest : testing::Test, LivingObject {
    TemporaryFolder data;
    LogRecorder log;
    std::optional<ServicesGame> game{std::in_place, data};
    PlayerDataService& player = game->player();
    AccountData& account = game->loadSave();
    ~PlayerDataTest() override { end(); }

    int saves() { return int(account.SaveVersion->SaveCount); }
    void frame() { game->game.frame(0.1); }
    void lock(LockStateTypes state) { publish(SaveGameLockStateChangeEvent{state}); }
};
using SaveRequests = PlayerDataTest;
using Currencies = PlayerDataTest;
using Levels = PlayerDataTest;
}  // namespace

TEST_F(SaveRequests, OfOneFrameAreOneSave) {
    for (const char* source : {"first", "second", "third"})
        publish(SaveGameEvent{.EndOfFrame = true, .Source = source});
    EXPECT_EQ(saves(), 0);
    const DiskCalls working = diskCalls;
    diskCalls.flush = [](int) { return -1; };
    frame();
    diskCalls = working;
    EXPECT_TRUE(log.has("Nolberg Error saving file: first Cannot write")) << "there was no other save";
    publish(SaveGameEvent{.EndOfFrame = true});
    frame();
    frame();
    EXPECT_EQ(saves(), 1);

    publish(SaveGameEvent{.EndOfFrame = true});
    publish(SaveGameEvent{});
    EXPECT_EQ(saves(), 2);
    frame();
    EXPECT_EQ(saves(), 2) << "the direct save has covered it";
    EXPECT_EQ(account.SaveVersion->LastSaved.Kind(), DateTimeKind::Utc);
}

TEST_F(SaveRequests, WaitForNobodyWhileSavingIsLocked) {
    publish(SaveGameEvent{.EndOfFrame = true});
    lock(LockStateTypes::LockSaveData);
    frame();
    publish(SaveGameEvent{});
    EXPECT_EQ(saves(), 0);
    publish(SaveGameEvent{.ForceSave = true, .EndOfFrame = true});
    EXPECT_EQ(saves(), 1);

    for (int i = 0; i < 2; ++i) lock(LockStateTypes::UnlockSaveData);
    lock(LockStateTypes::LockSaveData);
    publish(SaveGameEvent{});
    EXPECT_EQ(saves(), 1) << "one unlock too many counts for nothing";
    player.ResetSaveDataLock();
    publish(SaveGameEvent{});
    EXPECT_EQ(saves(), 2);
    player.SetBlockSaving(true);
    publish(SaveGameEvent{.ForceSave = true});
    EXPECT_EQ(saves(), 2);
}

TEST_F(SaveRequests, ThatALockHasDroppedStillMakeTheGameNewer) {
    const uint64_t before = account.SaveVersion->SaveNumber;
    {
        const SaveLock lesson = SaveLock::Take();
        publish(SaveGameEvent{.HasPlayed = true});
    }
    publish(SaveGameEvent{});
    EXPECT_EQ(account.SaveVersion->SaveNumber, before + 1);
}

TEST_F(SaveRequests, ALockFromBeforeTheLevelGivesNothingBack) {
    SaveLock old = SaveLock::Take();
    player.ResetSaveDataLock();
    SaveLock recent = SaveLock::Take();
    old = {};
    publish(SaveGameEvent{});
    EXPECT_EQ(saves(), 0);
    recent = {};
    publish(SaveGameEvent{});
    EXPECT_EQ(saves(), 1);
}

TEST_F(SaveRequests, OfATradeAreOneSaveAtItsEnd) {
    {
        const SaveTransaction trade("Trade");
        {
            const SaveTransaction part("Part");
        }
        publish(SaveGameEvent{.ForceSave = true});
        publish(SaveGameEvent{.EndOfFrame = true});
        frame();
        EXPECT_EQ(saves(), 0);
    }
    frame();
    EXPECT_EQ(saves(), 1);

    SaveLock lock = SaveLock::Take();
    {
        const SaveTransaction trade("Trade");
    }
    EXPECT_EQ(saves(), 1);
    lock = {};
    EXPECT_EQ(saves(), 2) << "it was owed";

    lock = SaveLock::Take();
    {
        const SaveTransaction trade("Trade");
        publish(SaveGameEvent{.ForceSave = true});
    }
    EXPECT_EQ(saves(), 3) << "a forced save that has waited passes the lock";
}

TEST_F(SaveRequests, WhoWaitsForATradeHearsWhetherItIsOnTheDisk) {
    const SaveLock lock = SaveLock::Take();
    SaveTransaction trade("Trade");
    Task<bool> saved = player.WaitUntilSaved();
    frame();
    EXPECT_FALSE(saved.done());
    trade = {};
    frame();
    ASSERT_TRUE(saved.done());
    EXPECT_TRUE(saved.result());
    EXPECT_EQ(saves(), 1);

    const DiskCalls working = diskCalls;
    diskCalls.flush = [](int) { return -1; };
    {
        const SaveTransaction failing("Trade");
    }
    EXPECT_FALSE(game->wait(player.WaitUntilSaved()));
    diskCalls = working;
}

TEST_F(SaveRequests, AreTriedAgainUntilTheDiskWorks) {
    ASSERT_TRUE(removeFolder(data.path()));
    publish(DataFolderMadeAnew{});
    EXPECT_TRUE(fileExists(player.SaveFilePath())) << "nobody has to ask";

    const uint64_t before = account.SaveVersion->SaveNumber;
    const DiskCalls working = diskCalls;
    diskCalls.flush = [](int) { return -1; };
    publish(SaveGameEvent{.HasPlayed = true});
    game->game.run(12);
    EXPECT_EQ(saves(), 1);
    diskCalls = working;
    game->game.run(6);
    EXPECT_EQ(saves(), 2) << "though nobody has asked again";
    EXPECT_EQ(account.SaveVersion->SaveNumber, before + 1) << "a new attempt is no play";
}

// A failed save is not retried during a trade. Otherwise, the save might contain the payment without the goods.
TEST_F(SaveRequests, ThatHaveFailedAreTriedAgainLikeAnyOther) {
    const DiskCalls working = diskCalls;
    diskCalls.flush = [](int) { return -1; };
    publish(SaveGameEvent{});
    diskCalls = working;
    SaveLock lock = SaveLock::Take();
    game->game.run(8);
    EXPECT_EQ(saves(), 0);
    {
        const SaveTransaction trade("Trade");
        lock = {};
        game->game.run(8);
        EXPECT_EQ(saves(), 0);
    }
    EXPECT_EQ(saves(), 1);
}

TEST_F(SaveRequests, ThatHaveFailedAreNotTriedAgainAfterADeletion) {
    const DiskCalls working = diskCalls;
    diskCalls.flush = [](int) { return -1; };
    publish(SaveGameEvent{});
    game->game.run(4.8);
    diskCalls = working;
    Task<> clearing = player.LocalClearData();
    game->game.run(6);
    EXPECT_FALSE(fileExists(player.SaveFilePath()));
}

TEST_F(SaveRequests, AreNotNeededAtTheEnd) {
    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gold, .Amount = 12});
    publish(ProgramEnding{});
    frame();
    game.reset();
    ServicesGame next(data);
    next.loadSave();
    EXPECT_EQ(next.purse().GetCurrency(CurrencyTypes::Gold), 12);
}

TEST_F(SaveRequests, DoNothingBeforeThereIsASave) {
    game.reset();
    ServicesGame next(data);
    next.wait(next.player().LoadLocalSaveFile());
    publish(SaveGameEvent{.ForceSave = true});
    EXPECT_FALSE(fileExists(next.player().SaveFilePath()));
    EXPECT_EQ(next.purse().GetCurrency(CurrencyTypes::Gem), 0);
    EXPECT_TRUE(log.has("Tried to get currency before save data was loaded!"));
    publish(GrantCurrencyEvent{});
    EXPECT_TRUE(log.has("Tried to add currency before save data was loaded!"));
    EXPECT_THROW(next.purse().Purchase(CurrencyTypes::Gem, 1, {}), Error);
}

TEST_F(PlayerDataTest, EveryServiceGetsItsSections) {
    std::vector<std::string> told;
    on([&](const GetSaveDataEvent& message) {
        told.push_back("sections");
        EXPECT_EQ(message.GetSaveData<WorkforceData>(), account.MainCampaignData->CurrentLevelState->WorkforceData);
        EXPECT_EQ(message.GetSaveData<StoreSaveData>(), account.StoreData);
        EXPECT_FALSE(message.GetSaveData<CoOpRaceSaveData>());
        EXPECT_EQ(message.GetSaveData<AccountData>(), player.GetSaveData()->PlayerAccountData);
        EXPECT_THROW(message.GetSaveData<SaveData>(), Error);
    });
    on([&](const SaveDataLoadedEvent&) { told.push_back("loaded"); });
    on([&](const CurrencyUpdatedEvent&) { told.push_back("balances"); });
    player.LoadLevelData();
    EXPECT_EQ(told, std::vector<std::string>({"sections", "loaded", "balances"}));
}

TEST_F(PlayerDataTest, AnEventHasItsOwnSectionsAndSharesTheRest) {
    account.ActiveLTEData = Record<ActiveLTEData>();
    game->enter("Fair");
    const ActiveLTEData& event = *account.ActiveLTEData;
    EXPECT_EQ(player.Section<CampaignData>(), event.LTECampaignData);
    EXPECT_EQ(player.Section<LevelState>(), event.LTECampaignData->CurrentLevelState);
    EXPECT_EQ(player.Section<AnalyticsSaveDataStruct>(), event.AnalyticsSaveData);
    EXPECT_EQ(player.Section<StoreSaveData>(), account.StoreData);
    EXPECT_EQ(player.MainSection<CampaignData>(), account.MainCampaignData);
    EXPECT_EQ(player.MainSection<AnalyticsSaveDataStruct>(), account.AnalyticsSaveData);
}

// Saves the game with the first balance, then with the second. Only the first save reaches the cloud.
static void saveTwoBalances(ServicesGame& game, double first, double second) {
    AccountData& account = game.loadSave();
    for (const double gems : {first, second}) {
        account.Currencies[CurrencyTypes::Gem] = gems;
        if (gems == second) game.backend().FailNext("UpdateUserData", {});
        publish(SaveGameEvent{.ForceSave = true});
        game.game.run(3);
    }
}

// Deleted data must be gone at the next start, even if the cloud failed or the game was killed.
TEST(PlayerDataDeletion, IsFinishedByTheNextStartIfItHasTo) {
    struct Case {
        const char* name;
        bool cloudFails, killed, onlyLocal;
        double gems;
    };
    for (const Case& each : {Case{"all", false, false, false, 0}, Case{"the cloud fails", true, false, false, 0},
                             Case{"killed", true, true, false, 0}, Case{"only here", false, false, true, 7}}) {
        SCOPED_TRACE(each.name);
        TemporaryFolder data;
        LogRecorder log;
        {
            ServicesGame game(data);
            saveTwoBalances(game, 7, 12);
            int quits = 0;
            auto quit = [&](const QuitProgram&) { ++quits; };
            const MessageListener<QuitProgram, decltype(quit)> listening(quit);
            if (each.cloudFails) game.backend().FailNext("UpdateUserData", {});
            Task<> clearing = each.onlyLocal ? game.player().LocalClearData() : game.player().ClearData();
            publish(SaveGameEvent{.ForceSave = true});
            if (!each.killed) {
                game.game.run(0.9);
                EXPECT_EQ(quits, 0);
                game.game.run(0.2);
                EXPECT_EQ(quits, 1);
                EXPECT_EQ(log.has("The data in the cloud could not be deleted"), each.cloudFails);
            }
        }
        for (int start = 0; start < 2; ++start) {
            ServicesGame game(data);
            EXPECT_EQ(gemsOf(game.loadSave()), each.gems) << "start " << start;
            game.game.run(3);
            ASSERT_TRUE(removeFile(game.player().SaveFilePath()));
        }
    }
}

TEST(PlayerDataDeletion, HasTakenNothingWhenItIsKilledBeforeItIsNoted) {
    const TemporaryFolder data, left;
    static std::string from, to;
    from = data.path();
    to = left.path() + "/data";
    const DiskCalls working = diskCalls;
    {
        ServicesGame game(data);
        saveTwoBalances(game, 7, 12);
        diskCalls.flush = [](int) {
            if (!fileExists(to)) std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
            return 0;
        };
        game.wait(game.player().ClearData());
        diskCalls = working;
    }
    std::filesystem::remove_all(from);
    std::filesystem::rename(to, from);
    ServicesGame game(data);
    EXPECT_EQ(gemsOf(game.loadSave()), 12);
}

TEST(PlayerDataDeletion, LeavesNoCopyAnywhere) {
    for (const bool isFinishedByTheNextStart : {false, true}) {
        SCOPED_TRACE(isFinishedByTheNextStart);
        const TemporaryFolder data, synchronised;
        const std::string save = synchronised.path() + "/save";
        std::filesystem::create_symlink(save, SaveFile::PathIn(data.path()));
        const std::string files[] = {save + ".replaced-2026-01-02", data.path() + "/backend/players.db.damaged"};
        const TextMap copies{{"Zendesk_SaveData", "1"}, {"UnreadableSaveData", "1"}};
        {
            ServicesGame game(data);
            game.loadSave();
            publish(SaveGameEvent{.ForceSave = true});
            game.game.run(1);
            ASSERT_TRUE(fileExists(save));
            game.wait(game.backend().UpdateUserData(copies));
            const std::string old = *readFile(save);
            for (const std::string& file : files) ASSERT_TRUE(writeFile(file, old));
            if (isFinishedByTheNextStart) game.backend().FailNext("UpdateUserData", {});
            game.wait(game.player().ClearData());
            if (isFinishedByTheNextStart) ASSERT_TRUE(writeFile(files[0], old)) << "as if killed before it was removed";
            EXPECT_FALSE(SaveFile::IsOfAPlayer(data.path())) << "what lies there is a game that nobody has played";
        }
        ServicesGame game(data);
        if (isFinishedByTheNextStart) {
            game.loadSave();
            game.game.run(3);
        } else {
            game.wait(game.scope.get<CloudSave>().GetServerSaveData());
        }
        for (const std::string& file : files) EXPECT_FALSE(fileExists(file)) << file;
        const TextMap left = game.wait(game.backend().GetUserData({})).Result;
        for (const auto& [name, value] : copies) EXPECT_FALSE(left.contains(name)) << name;
    }
}

TEST(PlayerDataDeletion, HoldsForTheOtherDevicesOfThePlayer) {
    for (const bool isFinishedByTheNextStart : {false, true}) {
        SCOPED_TRACE(isFinishedByTheNextStart);
        const TemporaryFolder data;
        const std::string save = SaveFile::PathIn(data.path());
        std::string ofAnotherDevice;
        {
            ServicesGame game(data);
            AccountData& account = game.loadSave();
            account.Currencies[CurrencyTypes::Gem] = 7;
            account.IAPData->PaidOrders = {{"STORE.1", "gems"}};
            account.IAPData->DeliveredOrders = {"STORE.1"};
            publish(SaveGameEvent{.ForceSave = true});
            game.game.run(3);
            ofAnotherDevice = *readFile(save);
            if (isFinishedByTheNextStart) game.backend().FailNext("UpdateUserData", {});
            game.wait(game.player().ClearData());
        }
        if (isFinishedByTheNextStart) {
            ServicesGame game(data);
            game.loadSave();
            game.game.run(3);
        }
        ASSERT_TRUE(writeFile(save, ofAnotherDevice));
        ServicesGame game(data);
        const AccountData& begunAnew = game.loadSave();
        EXPECT_EQ(gemsOf(begunAnew), 0);
        EXPECT_TRUE(begunAnew.IAPData->PaidOrders.empty()) << "what was bought in the deleted game would come again";
    }
}

TEST_F(Currencies, BelongToTheLevelTheCampaignOrTheAccount) {
    struct Case {
        CurrencyTypes type;
        // balances after grants of 5 to the main campaign, 2 to the event and 1 more to the main campaign
        double inEvent, afterEvent;
        int saves;
    };
    account.ActiveLTEData = Record<ActiveLTEData>();
    for (const Case& each :
         {Case{CurrencyTypes::Gold, 2, 6, 0}, Case{CurrencyTypes::Gem, 8, 8, 1}, Case{CurrencyTypes::Elixir, 2, 6, 1},
          Case{CurrencyTypes::Flag, 2, 6, 1}, Case{CurrencyTypes::Trophy, 2, 6, 1}, Case{CurrencyTypes::Syrup, 2, 6, 1},
          Case{CurrencyTypes::BattlePassPoints, 8, 8, 0}}) {
        SCOPED_TRACE(enumName(each.type));
        const auto grant = [&](double amount, bool mainGame) {
            publish(GrantCurrencyEvent{.Type = each.type, .Amount = amount, .ForceMainGame = mainGame});
        };
        grant(5, false);
        game->enter("Fair");
        grant(2, false);
        grant(1, true);
        EXPECT_EQ(game->purse().GetCurrency(each.type), each.inEvent);
        EXPECT_EQ(game->purse().GetCurrency(each.type, true), each.afterEvent);
        game->enter(ConfigService::DEFAULT_ID);
        EXPECT_EQ(game->purse().GetCurrency(each.type), each.afterEvent);
        const int before = saves();
        frame();
        EXPECT_EQ(saves() - before, each.saves);
    }
    EXPECT_THROW(game->purse().GetCurrency(CurrencyTypes(7), false), Error);
}

TEST_F(Currencies, AreWholeAndNeverBelowNothing) {
    const auto grant = [&](double amount) {
        publish(GrantCurrencyEvent{.Amount = amount});
        return game->purse().GetCurrency(CurrencyTypes::Gold);
    };
    EXPECT_EQ(grant(2.5), 2);
    EXPECT_EQ(grant(3.5), 6);
    EXPECT_EQ(grant(-2.5), 4);
    EXPECT_EQ(grant(-10), 0);
    for (double amount : {1.0 / 0.0, 0.0 / 0.0}) EXPECT_EQ(grant(amount), 0);
    EXPECT_TRUE(log.has("Tried to add inf Gold!"));
    EXPECT_LT(grant(1.7e308) + 1, grant(1.7e308)) << "still a number";
}

TEST_F(Currencies, AreReportedWithWhatTheyWereClaimedFor) {
    std::string told;
    on([&](const ClaimAnalyticEvent& message) { told = message.ClaimSource + " " + message.Rewards.write(); });
    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gem, .Amount = 2.5});
    EXPECT_EQ(told, "");
    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gem, .Amount = 2.5, .AnalyticsClaimSourceParameters = "chest"});
    EXPECT_EQ(told, R"(grantCurrency {"r1":{"value":2.5,"currency":"gem"}})");
}

TEST_F(Currencies, PayForThings) {
    std::vector<std::string> story;
    const auto balance = [&] { return game->purse().GetCurrency(CurrencyTypes::Gem); };
    const auto buy = [&](double cost) {
        story.clear();
        game->purse().Purchase(CurrencyTypes::Gem, cost,
                               callback([&] { story.push_back(format("bought, {} saves", saves())); }));
    };
    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gem, .Amount = 5});
    frame();
    on([&](const UIGemPurchaseEvent& message) {
        story.push_back(format("{} spent, {} left", message.AmountSpent, balance()));
    });
    on([&](const CurrencyUpdatedEvent&) { story.push_back("updated"); });
    buy(1.5);
    EXPECT_EQ(story, std::vector<std::string>({"1.5 spent, 3.5 left", "updated", "bought, 1 saves"}));
    EXPECT_EQ(saves(), 2);
    for (double cost : {4.0, 0.0 / 0.0, -1.0 / 0.0}) EXPECT_THROW(buy(cost), Error) << cost;
    EXPECT_FALSE(game->purse().CanAfford(CurrencyTypes::Gem, 4));

    publish(DebugCurrencyValueChangedEvent{.FreeCoinPurchaseMode = true});
    publish(DebugCurrencyValueChangedEvent{});
    EXPECT_TRUE(game->purse().CanAfford(CurrencyTypes::Gem, 4));
    buy(4);
    EXPECT_EQ(story.size(), 3u);
    EXPECT_EQ(balance(), 3.5);
}

TEST_F(Levels, ANewLevelBeginsWithWhatAMiniGameStillOwes) {
    EXPECT_TRUE(game->progress().SetLevelId("Truffle Town", 0));
    player.LoadLevelData();
    EXPECT_FALSE(game->progress().SetLevelId("Truffle Town", 0));
    publish(GrantCurrencyEvent{.Amount = 9});
    account.MainCampaignData->CurrentLevelState->MissingRewardsFromMiniGame.push_back({.RewardType = "GemReward"});
    game->progress().MarkCurrentLevelCompleted();

    EXPECT_TRUE(game->progress().SetLevelId("Fudge Falls", 1));
    EXPECT_TRUE(game->progress().SetLevelId("Fudge Falls", 1)) << "it was never handed out";
    const LevelState& level = *account.MainCampaignData->CurrentLevelState;
    EXPECT_FALSE(level.LevelCompleted);
    EXPECT_EQ(game->purse().GetCurrency(CurrencyTypes::Gold), 0);
    ASSERT_EQ(level.MissingRewardsFromMiniGame.size(), 1u);
    EXPECT_EQ(level.MissingRewardsFromMiniGame[0].RewardType, "GemReward");
    EXPECT_EQ(game->progress().CurrentDisplayLevelName(), "2");
}

TEST_F(Levels, CountForRewards) {
    ContentFolder content{
        {"Levels.json", R"({"type": "LevelLayoutSet", "levels": ["levels/Town", "levels/Falls"]})"},
        {"levels/Town.json", R"({"type": "LevelLayout"})"},
        {"levels/Falls.json", R"({"type": "LevelLayout", "ReplacementLevelID": "Brook"})"},
        {"Fair.json", R"({"type": "LevelLayoutSet", "levels": ["levels/Stall", "levels/Wheel"]})"},
        {"levels/Stall.json", R"({"type": "LevelLayout", "Map": ["GGGGGGG", "GGGGGGG", "BB.BB.."], "Legend": {
                                "B": {"IncomeGenerator": {"Size": {"x": 2, "z": 1}}},
                                "G": {"Gate": {"Size": {"x": 7, "z": 2}}}}})"},
        {"levels/Wheel.json", R"({"type": "LevelLayout"})"}};
    game->scope.get<ConfigService>().AddDynamicScriptables({Asset<LevelLayoutSet>("Levels")}, "Default");
    account.ActiveLTEData = Record<ActiveLTEData>();
    EXPECT_EQ(game->progress().MainGameRewardProgressionLevel(), -1);
    game->progress().SetLevelId("FALLS", 1);
    game->scope.get<ConfigService>().AddDynamicScriptables({Asset<LevelLayoutSet>("Fair")}, "Fair");
    game->enter("Fair");
    game->progress().SetLevelId("Wheel", 1);
    LevelState& wheel = *account.ActiveLTEData->LTECampaignData->CurrentLevelState;
    for (const auto& [cell, level] : {std::pair{IncomeGeneratorData::StarterIdPos, 4}, {{2, 3}, 0}, {{5, 3}, -1}})
        wheel.AllIncomeGeneratorData->IncomeGeneratorDataList.emplace_back(
            IncomeGeneratorData{.IdPos = cell, .LevelIndex = level});
    wheel.GateData->AddActivatedGate({1, 8});
    EXPECT_EQ(game->progress().CurrentRewardProgressionLevel(), 5) << "three earlier ones, a building and a gate";
    EXPECT_EQ(game->progress().CurrentRewardProgressionIncrementedLevel(), 6);
    EXPECT_EQ(game->progress().CurrentMainLevelId(), "Wheel");
    EXPECT_EQ(game->progress().CurrentMainLevelIndex(), 1);
    for (const char* saved : {"FALLS", "Brook"}) {
        account.MainCampaignData->CurrentMainLevelId = saved;
        EXPECT_EQ(game->progress().MainGameRewardProgressionLevel(), 1) << saved;
    }
    game->enter(ConfigService::DEFAULT_ID);
    EXPECT_EQ(game->progress().CurrentRewardProgressionLevel(), 1);
    EXPECT_EQ(game->progress().CurrentRewardProgressionIncrementedLevel(), 1);
}
