/*
 * Drives the pages of the debug console as a user would and checks what each button or field does
 * to the running game. Most tests start a Tester on a chosen level, write fields and press buttons
 * by page and name, let game time pass, then compare services, save data or the page's own text.
 * Several restart or reload in between, since a change must also survive in the save or clear away
 * properly. Two need less: the amount codes are plain functions, and the runner analysis only
 * loads a track through a Driver.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "ads/api/AdsPanelIds.h"
#include "app/api/AppPanelIds.h"
#include "collections/outfits/PetOutfitsService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/DerizurodoruLevelData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/WorkforceData.h"
#include "debug/console/ConsoleView.h"
#include "debug/pages/minigames/RunnerAnalysis.h"
#include "debug/pages/rewards/AmountCodes.h"
#include "debug/pages/rewards/CardSaveEditor.h"
#include "debug/tester.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/boxes/BoxFactory.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerInstanceBase.h"
#include "minigames/revuvoduzu/RevUvoduzuSettings.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardService.h"
#include "shop/store_dialog.h"
#include "support/log_recorder.h"
#include "tutorial/FTUEService.h"
#include "ui/api/UiPanelIds.h"

using namespace TollmarkPanelIds;

namespace {

bool holds(const std::string& text, std::string_view part) { return text.find(part) != text.npos; }

// Follows a level reload from start to end. The splash has to be seen first: a reload begins a
// little after the button press, and waiting only for the splash to be gone could succeed before
// it had appeared.
void untilReloaded(Driver& game) {
    game.waitFor(SPLASH_SCREEN);
    game.waitUntilGone(SPLASH_SCREEN);
    game.backToLevel();
}

// Puts one worker of the given level on the grid and returns it. It is found as the last entry of
// the factory, so the boxes must have opened by then; with no active worker the index would be -1.
// The reference points at the factory's worker, which a merge or reload can remove, so callers
// copy Pos() at once instead of keeping it.
WorkerInstanceBase& spawnWorker(Tester& game, int level) {
    game.write("Wumble Options", "WumbleLevel", std::to_string(level));
    game.press("Wumble Options", "SpawnWumble");
    game.wait(1);
    // Opens every box on the level, not just the new one, so a test that wants to keep a box
    // closed cannot use this helper.
    game.press("Wumble Options", "OpenAllBoxedWumbles");
    game.wait(1);
    auto& workers = game.service<WorkerFactory>();
    return workers[workers.TotalActiveWorkers() - 1];
}

}  // namespace

// Checks the short amount format in both directions, without starting a game. Reading ignores case
// and joins digits on either side of the suffix, so 1K5 is 15 times 1000. Text without a number,
// an unknown suffix and a result too large for a double all give 0: 999DT would be 9.99e308, above
// the limit of about 1.8e308.
TEST(AmountCodes, AreReadAndWritten) {
    const LogRecorder log;
    const std::pair<const char*, double> read[] = {{"7", 7},          {"5k", 5000},  {"1K5", 15'000}, {"-5K", -5000},
                                                   {"2.5AB", 2.5e18}, {"3BB", 3e96}, {"1DT", 1e306},  {"", 0},
                                                   {"abc", 0},        {"5X", 0},     {"999DT", 0}};
    for (const auto& [text, amount] : read) EXPECT_DOUBLE_EQ(GetScientificNotationValue(text), amount) << text;
    // The suffix is picked before rounding, so 999,999 is still divided by 1000 and its 999.999 is
    // shown as 1000.00K instead of moving up to 1.00M. Amounts below 1000 carry neither a suffix
    // nor padded decimals.
    const std::pair<double, const char*> written[] = {{999, "999"},          {12.5, "12.5"}, {1000, "1.00K"},
                                                      {999'999, "1000.00K"}, {1e6, "1.00M"}, {2.5e18, "2.50AB"},
                                                      {1e308, "100.00DT"}};
    for (const auto& [amount, text] : written) EXPECT_EQ(FormatWithSuffix(amount), text);
}

// The one test here that works the console by real taps and typing, so it also covers the tray,
// the category list and the back button. It never picks a currency, so it relies on gems being the
// one selected at the start.
TEST(LevelPages, GemsAndALevelChosenByTouchOutliveARestart) {
    Tester game;
    const double gems = game.wallet(CurrencyTypes::Gem);
    // Expects the console open on its category list and leaves it there again through Back, which
    // lets calls follow one another. As typing adds to the 0 already present, 5k arrives as 05k
    // and must still be read as 5000.
    const auto fill = [&](std::string category, std::string field, std::string text, std::string button) {
        const std::string rows = "Tray/Options/Page/Rows/Content/";
        game.tap(inConsole("Tray/Options/Categories/Content/" + category));
        game.tap(inConsole(rows + field + "/Field"));
        game.type(text);  // appended to the 0 in the field
        game.tap(inConsole(rows + button));
        game.tap(inConsole("Tray/Options/Page/Back"));
    };
    game.tap(inConsole("Open"));
    fill("Currency Options", "CurrencyAmount", "5k", "GiveCurrency");
    fill("Level Options", "LevelToLoad", "3", "LoadLevel");
    game.back();
    // Gives the chosen level time to load and be stored, because the restart that follows is what
    // proves both values are in the save.
    game.wait(3);
    game.restart();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 5000);
    EXPECT_EQ(game.level(), 3);
}

// A cutscene takes the level away from the player for a while; afterwards a worker must still
// accept a drag and break an obstacle.
TEST(LevelPages, AfterTheCutsceneWorkersDigAgain) {
    // The o stands in column 2 of the third of six rows. Counted from 0 at the bottom that is row
    // 3, which gives the {2, 3} used for the drag and the check below, so a change to the map must
    // change those too.
    Tester game({.content = oneLevel(R"("#EEEEE#", "#EEEEE#", "..o....", ".......", ".......", ".......")")});
    const GridVector worker = spawnWorker(game, 10).Pos();
    game.press("Common", "PlayCutscene");
    // The HUD disappears for the cutscene and returns after it. Both waits are needed, since the
    // HUD is still up right after the press.
    game.waitUntilGone(HUD);
    game.waitFor(HUD);
    game.wait(1);
    game.picture("after");
    auto& obstacles = game.service<ObstacleFactory>();
    game.drag(worker, {2, 3});
    game.waitUntil("the obstacle breaks", [&] { return !obstacles.IsObstacleActive({2, 3}); });
}

// Here the cutscene is asked for a second time one second after the first, and merging must still
// work afterwards. The two workers share level 9 because equal levels merge, and nobody drags
// them: a count of one can only come from an automatic merge.
TEST(LevelPages, AfterTheCutsceneVizeDozidMergesAgain) {
    Tester game({.level = 10});
    game.press("Common", "PlayCutscene");
    game.wait(1);
    game.press("Common", "PlayCutscene");
    game.waitFor(HUD);
    // The added hour is set up before the workers spawn, so they arrive while it is running.
    game.write("Vize Dozid Options", "AmountOfTimeToChange", "1h");
    game.press("Vize Dozid Options", "AddTime");
    for (int i = 0; i < 2; ++i) spawnWorker(game, 9);
    game.waitUntil("they merge", [&] { return game.service<WorkerFactory>().TotalActiveWorkers() == 1; });
}

// Reloads the level one second into the cutscene, while it may have the fader up.
TEST(LevelPages, AReloadDuringTheCutsceneLeavesNoWhiteScreen) {
    Tester game({.level = 3});
    game.press("Common", "PlayCutscene");
    game.wait(1);
    game.press("Level Options", "ReloadLevel");
    untilReloaded(game);
    // Leaves time for any remaining step of the interrupted cutscene to run, so that a fader
    // raised late would be noticed as well.
    game.wait(8);
    EXPECT_FALSE(game.shows(POPUP_SCREENFADER));
}

// Extreme input must end as a value the save can store and load again.
TEST(LevelPages, TypedNumbersStayWithinWhatASaveHolds) {
    Tester game({.level = 8});
    // Removing a negative amount adds it. Two presses of 1e308 add up to 2e308, more than a double
    // can hold, yet after the restart the wallet must still load with more than 1e308.
    game.write("Currency Options", "CurrencyAmount", "-100DT");
    for (int i = 0; i < 2; ++i) game.press("Currency Options", "RemoveCurrency");
    game.write("Wumble Options", "WumbleLevel", "500");
    game.press("Wumble Options", "SetWumblePurchaseLevel");
    EXPECT_EQ(game.account().MainCampaignData->CurrentLevelState->WorkforceData->SpawnerLevelIndex,
              WorkerInstanceBase::HighestNewLevel);
    // A negative count is stored as 0. The row with 2 comes last on purpose, as that is the value
    // looked for after the restart. Only the first pair names its type; the others take it over.
    for (const auto& [typed, count] : {std::pair{"5", "5"}, {"-5", "0"}, {"2", "2"}}) {
        game.write("Inventory Options", "TimeSkip10m", typed);
        EXPECT_EQ(game.read("Inventory Options", "TimeSkip10m"), count);
    }
    game.restart();
    EXPECT_GT(game.wallet(CurrencyTypes::Gem), 1e308);
    EXPECT_EQ(game.read("Inventory Options", "TimeSkip10m"), "2");
}

// Forces the kind of the next bonus box, opens it and checks that its popup offers gems.
TEST(BonusBoxPage, TheNextBoxHoldsWhatIsForced) {
    Tester game({.level = 8});
    const std::string page = "Bonus Box Options";
    game.write(page, "ForceReward", "True");
    // Steps through the box types until the wanted one is selected. The limit of 20 presses keeps
    // the test from looping forever should the type no longer be in the list; the popup check at
    // the end would then fail.
    for (int i = 0; i < 20 && game.read(page, "SelectedBoxType") != "GemPurchase"; ++i) game.press(page, "NextReward");
    game.press(page, "SpawnBonusBox");
    game.wait(1.5);
    game.press("Wumble Options", "OpenAllBoxedWumbles");
    game.waitFor(POPUP_BONUSBOX_ADWATCH);
    EXPECT_TRUE(game.sees(POPUP_BONUSBOX_ADWATCH, "Gems"));
}

// The pet can only be started within a bone cycle, which is why one is begun first. The typed
// count is held between 0 and the last index of the reward track: 999 becomes the number of
// rewards minus one, and -1 becomes 0.
TEST(PetPage, StartsAndEndsThePetAndKeepsItsCountsInRange) {
    Tester game({.level = 12});
    const std::string page = "Pet Wumble Options";
    auto& race = game.service<JubbleBoneRaceService>();
    beginBoneCycle(game);
    game.press(page, "StartPetWumble");
    EXPECT_TRUE(race.PetActive());
    game.write(page, "BonesCollected", "999");
    EXPECT_EQ(race.Race().JubbleBonesCollected, int(game.service<BoneRaceRewardTrack>().Rewards().size()) - 1);
    game.write(page, "BonesCollected", "-1");
    EXPECT_EQ(race.Race().JubbleBonesCollected, 0);
    game.press(page, "EndPetWumble");
    EXPECT_FALSE(race.PetActive());
}

// Completes the whole tutorial, then starts a section that already counts as done. Writing False
// and then True shows that the flag can be changed both ways and leaves the section marked
// complete before StartFTUE runs it.
TEST(TutorialPage, RunsACompletedSectionAgainAndCompletingAllEndsIt) {
    Tester game({.isGuided = true});
    const std::string page = "FTUE Options";
    const auto& tutorial = game.service<FTUEService>();
    game.press(page, "CompleteAllFTUEs");
    game.write(page, "OnNewGameStart", "False");
    EXPECT_EQ(game.read(page, "OnNewGameStart"), "False");
    game.write(page, "OnNewGameStart", "True");
    game.backToLevel();
    game.press(page, "StartFTUE");
    game.wait(1);
    EXPECT_TRUE(tutorial.ActiveFTUESection());
    // Completing everything must also stop the section in progress, not only set the flags.
    game.press(page, "CompleteAllFTUEs");
    game.wait(1);
    EXPECT_FALSE(tutorial.ActiveFTUESection());
}

// Sends a broken gift and then the whole one, and compares the wallet once at the end. A gain of
// exactly 50 shows that the first paid nothing and the second paid once.
TEST(GiftPage, GrantsATypedGiftAndNothingForHalfOfOne) {
    Tester game({.level = 3});
    const double gems = game.wallet(CurrencyTypes::Gem);
    const std::string gift = R"({"ShowPopup": "False", "GiftMessage": "Gift_Welcome", "RemoteRewardData": [
        {"RewardType": "DirectCurrency", "RewardData": {"CurrencyType": "Gem", "Amount": "50"}}]})";
    // Has to be announced before the broken text is sent, because the failure to read it is logged
    // as an error.
    game.expectError("GiftJSON");
    // The first 90 characters end inside the RewardType key of the only reward, so the text is cut
    // off in the middle of the list and is not valid JSON.
    for (const std::string& text : {gift.substr(0, 90), gift}) {
        game.write("Gifting Debugs", "GiftJSON", text);
        game.press("Gifting Debugs", "GrantGiftJSON");
        game.wait(1);
        game.backToLevel();
    }
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 50);
}

// Provokes an error popup, then loads the main game from there. The splash must go away again,
// which shows that the provoked error does not carry over into the next start.
TEST(LevelPages, TheProvokedErrorBreaksOneStartOnly) {
    Tester game;
    game.expectError("");
    game.press("Common", "TriggerErrorPopup");
    game.waitFor(POPUP_ERROR, 90);
    game.press("MiniGame Options", "LoadMainGame");
    game.waitUntilGone(SPLASH_SCREEN);
}

// Clearing workers must remove the boxes that hold them, but leave boxes with other content alone,
// and the same goes for the second kind. The final counts are taken after a restart, so the boxes
// must be gone from the save too.
TEST(LevelPages, RemovedWorkersAndBombsTakeTheirBoxesAlong) {
    Tester game({.level = 8});
    game.press("Wumble Options", "SpawnWumble");
    game.press("Dare Diri Options", "SpawnDareDiri");
    // Looks the factory up on every call, because the restart in this test starts the game anew
    // and a kept reference could point at the old one.
    const auto boxesOf = [&](RewardTypes content) {
        return std::ranges::count(game.service<BoxFactory>().Boxes(), content, &BoxInstance::RewardType);
    };
    // The product is above 0 only if both kinds have a box. Without this the later checks for zero
    // would pass with nothing to remove.
    ASSERT_GT(boxesOf(RewardTypes::Worker) * boxesOf(RewardTypes::DareDiri), 0);
    game.press("Wumble Options", "DestroyAllWumbles");
    EXPECT_EQ(boxesOf(RewardTypes::DareDiri), 1);
    game.press("Dare Diri Options", "ClearAllDareDiris");
    game.restart();
    EXPECT_EQ(boxesOf(RewardTypes::Worker) + boxesOf(RewardTypes::DareDiri), 0);
    EXPECT_TRUE(game.service<WorkerFactory>().GetWorkforce().empty());
}

// Takes all buildings through several states and finally back to Locked, where their obstacles
// must cover them again.
TEST(LevelPages, BuildingsTakeAnyStateAndAreCoveredAgain) {
    Tester game({.level = 3});
    // Skips starter buildings, which do not follow the page. In each state but Locked the obstacle
    // over the building has to count as destroyed. The factory is fetched anew on each call, since
    // the last check comes after a reload.
    const auto expectAll = [&](IncomeGeneratorStates state, int levelIndex) {
        auto& buildings = game.service<IncomeGeneratorFactory>();
        for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) {
            if (buildings[i].IsStarterBuilding) continue;
            EXPECT_EQ(buildings[i].GeneratorState(), state);
            EXPECT_EQ(buildings[i].LevelIndex(), levelIndex);
            EXPECT_EQ(buildings.IsObstacleDestroyed(buildings[i].IdPos()), state != IncomeGeneratorStates::Locked);
        }
    };
    // Moves the state selector by a number of steps and applies the result to all buildings. With
    // 0 steps it applies the state already selected; steps must not be negative, as the loop
    // counts down to 0.
    const auto applyNext = [&](int direction, int steps) {
        while (steps--) game.step("Factory Options", "FactoryState", direction);
        game.press("Factory Options", "ApplyToAllFactories");
        game.wait(0.5);
    };
    // The typed level counts from 1 and the stored index from 0, so 5 is expected as 4. A building
    // that is merely Available has no level yet and reports -1.
    game.write("Factory Options", "AutomationLevel", "5");
    applyNext(0, 0);
    expectAll(IncomeGeneratorStates::Automated, 4);
    applyNext(-1, 3);
    expectAll(IncomeGeneratorStates::Available, -1);
    game.press("Factory Options", "ActivateAllClearedFactories");
    expectAll(IncomeGeneratorStates::Active, 0);
    applyNext(-1, 1);
    // Locking is the one state that reloads the level, so the check has to wait for the reload to
    // finish.
    untilReloaded(game);
    expectAll(IncomeGeneratorStates::Locked, -1);
}

// Clears the grid and collects everything that dropped. The elixir is noted after the clearing, so
// the gain can only come from collecting. The final gate has to survive, as clearing it is not
// part of the button's job.
TEST(LevelPages, WhatClearingLeavesIsCollected) {
    Tester game({.level = 6});
    game.press("Obstacle Options", "ClearAllGridObstacles");
    // Gives the cleared obstacles time to leave their chests and currencies on the grid before
    // these are counted.
    game.wait(12);
    auto& chests = game.service<LevelChestFactory>();
    auto& currencies = game.service<LevelCurrencyFactory>();
    ASSERT_GT(chests.Instances().size() * currencies.Instances().size(), 0u);
    const double elixir = game.wallet(CurrencyTypes::Elixir);
    game.press("Common", "CollectAllUnlockedUnclaimed");
    EXPECT_EQ(chests.Instances().size() + currencies.Instances().size(), 0u);
    EXPECT_GT(game.wallet(CurrencyTypes::Elixir), elixir);
    EXPECT_TRUE(game.service<ObstacleFactory>().IsFinalGateObstacleAlive());
}

// Walks the inspection page through one long session: select a worker, follow it through a merge,
// move on to obstacles, lose the selected obstacle, then search by name. Each step starts from the
// selection the previous one left, so their order matters.
TEST(Inspection, FollowsAWorkerThroughAMergeAndLetsGoOfABrokenObstacle) {
    Tester game({.content = oneLevel(R"("#EEEEE#", "#EEEEE#", "..o....", ".......", ".......", ".......")")});
    const std::string page = "Object Info";
    const GridVector first = spawnWorker(game, 3).Pos(), second = spawnWorker(game, 3).Pos();
    game.write(page, "AllowTracking", "True");
    game.step(page, "CurrentGroup");
    // Presses Next until the info shows the position of the first worker. Two tries are enough for
    // two workers, whatever order they are listed in.
    for (int i = 0; i < 2 && !holds(game.read(page, "ObjectInfo"), "Pos: " + first.ToString()); ++i)
        game.press(page, "Next");
    game.wait(2);
    game.picture("marker");
    // The second worker is dropped on the selected one, so the result stands where the selection
    // was. Two of level 3 make one of level 4, and the page must now describe that one.
    game.drag(second, first);
    game.wait(2);
    EXPECT_TRUE(game.read(page, "ActiveSelection").ends_with(" Lv. 4 Davuridu"));
    EXPECT_TRUE(holds(game.read(page, "ObjectInfo"),
                      "\nLevel: 4\nIs Working: False\nMultipliers:\n\tTreat Box Worker DPS: x1.00\n"));

    game.press(page, "Next");  // skips the bombs, because there are none
    EXPECT_EQ(game.read(page, "CurrentGroup"), "Obstacles");
    game.press("Obstacle Options", "ClearAllGridObstacles");
    game.wait(1);
    // The selected obstacle has just been cleared, so the page must let go of it instead of
    // reading an object that no longer exists.
    EXPECT_EQ(game.read(page, "ActiveSelection"), "Invalid Selection");
    EXPECT_EQ(game.read(page, "ObjectInfo"), "No Selection");

    // The search ignores case, so GATE finds GateInstance. Typing alone selects nothing; NextItem
    // takes the first match. The gate is still there to be found because clearing the grid spares
    // it, and it is listed with both its own info and that of an obstacle.
    game.write("Object Search", "SearchItem", "GATE");
    EXPECT_EQ(game.read("Object Search", "SelectedItem"), "Not Selected");
    game.press("Object Search", "NextItem");
    EXPECT_TRUE(game.read("Object Search", "SelectedItem").starts_with("1 / 1__GateInstance__"));
    const std::string both = game.read("Object Search", "ObjectInfo");
    EXPECT_TRUE(both.starts_with("GateInfo:\n") && holds(both, "\nObstacleInfo:\n")) << both;
}

// Spawns a blossom through the page and has the path to it drawn. The worker is moved to the
// corner first, which gives the picture a fixed starting point.
TEST(BlossomPage, SpawnsOneAndDrawsTheWayToIt) {
    Tester game({.level = 15});
    game.drag(spawnWorker(game, 3).Pos(), {0, 0});
    game.wait(1);
    // Replaces the settings directly in the save data, so the attempt below runs with known values
    // instead of those of the level.
    game.account().MainCampaignData->CurrentLevelState->DerizurodoruLevelData->SpawnSettings = SpawnSettings{99, 1};
    game.press("Derizurodorus", "TrySpawnDerizurodoru");
    EXPECT_TRUE(game.read("Derizurodorus", "PreviewBlossom").starts_with("0. ("));
    game.wait(6);
    game.backToLevel();
    EXPECT_TRUE(holds(game.printed("Derizurodorus", "DrawPathToBlossom"), "Completing path from"));
    game.wait(0.2);
    game.picture("path");
}

// While a search is active, the buttons for all cards act only on its matches. The card at index 5
// is the control: its level must not change when the found card is unlocked. The list therefore
// needs more than six cards, or both names would mean the same one.
TEST(CardPage, ActsOnWhatTheSearchFindsAndKeepsLevelsInRange) {
    Tester game({.level = 2});
    const std::string page = "Card Options";
    CardInstance &card = *game.service<CardService>().GetAllCards().back(),
                 &other = *game.service<CardService>().GetAllCards()[5];
    const int otherLevel = other.CardLevel();
    game.write(page, "SearchForCard", card.CardID());
    EXPECT_EQ(game.read(page, "SelectedCard"), "1 / 1__" + card.CardID());
    // A card that is not owned shows level -1.
    EXPECT_EQ(game.read(page, "SelectedCardLevel"), "-1");
    game.write(page, "AllCardsLevel", "20");
    game.press(page, "UnlockAllCards");
    EXPECT_TRUE(card.IsMaxLevel());
    EXPECT_EQ(other.CardLevel(), otherLevel);
    game.write(page, "SelectedCardLevel", "999");
    EXPECT_EQ(card.CardLevel(), card.MaxLevel());
    game.press(page, "RemoveSelectedCard");
    EXPECT_FALSE(card.OwnsCard());
    // Repeats the range check on the editor itself, without the page. Setting a level on a card
    // that was just removed makes it owned again, and 999 is cut to the highest level.
    CardSaveEditor{*game.account().MainCampaignData->AllCardData, game.service<CardService>()}.SetCardLevel(
        card.CardData(), 999);
    EXPECT_TRUE(card.OwnsCard() && card.IsMaxLevel());
    EXPECT_TRUE(holds(game.printed(page, "PrintAllCardUpgradeData"),
                      "Rarity Upgrade Costs: Common\n" + std::string(54, '-') + "\nLevel 2: "));
}

// Buys one outfit, grants the rest, puts one on and removes them all. After the restart only the
// outfits unlocked by default may remain.
TEST(OutfitPages, SellGrantAndRemoveOutfits) {
    Tester game({.level = 12});
    game.press("Pet Wumble Options", "GrantPirateOutfit");
    // The button opens a purchase instead of handing the outfit over, so it stays locked until the
    // store has been paid.
    payAtStore(game);
    game.backToLevel();
    EXPECT_TRUE(game.service<PetOutfitsService>().FindOutfit("BakerCocoa")->IsUnlocked());
    game.press("Pet Outfit Options", "GrantAllOutfits");
    game.press("Pet Outfit Options", "PreviousOutfitItem");
    // Wears an outfit before everything is removed, so the removal also has to deal with the one
    // in use and fall back to a default one.
    game.press("Pet Outfit Options", "ChangeOutfit");
    game.press("Pet Outfit Options", "RemoveAllOutfitsAndLinkedCards");
    game.restart();
    const auto& outfits = game.service<PetOutfitsService>();
    for (const PetOutfitInstance& each : outfits.AllOutfits())
        EXPECT_EQ(each.IsUnlocked(), each.Data.UnlockByDefault) << each.ID;
    EXPECT_TRUE(outfits.SelectedPetOutfit()->Data.UnlockByDefault);
}

// Computes the outcomes of a small track by hand. The runner starts with 1, so the gate gives 1 +
// 2 = 3 or 1 + 9 = 10. The group of 4 leaves 10 - 4 = 6 on the right; on the left 3 - 4 would be
// below zero, but this manager keeps the last one alive, so the minimum is 1 and nobody dies. The
// empty tile gets no line but keeps its index, hence the jump from Tile[1] to Tile[3].
TEST(MiniGamePage, TellsTheWaysThroughATrack) {
    Driver game({.content = {{"minigames/tracks/Small.json", R"({
        "type": "RevUvoduzuSettings", "MiniGameManager": "minigames/revuvoduzu/RunnerManagerGentle", "RewardProfile": "GameData/minigames/profiles/TrackPrizes1",
        "LevelTiles": [
          {"type": "RevUvoduzuLevelTileSettings_Start"},
          {"type": "RevUvoduzuLevelTileSettings_Gate",
           "DebugParameters": {"leftOperator": "Add", "leftValue": 2, "rightOperator": "Add", "rightValue": 9}},
          {"type": "RevUvoduzuLevelTileSettings_Empty"},
          {"type": "RevUvoduzuLevelTileSettings_JubbleGroup", "JubbleCount": 4},
          {"type": "RevUvoduzuLevelTileSettings_End"}]})"}}});
    EXPECT_EQ(AnalyseRunnerPaths(*Asset<RevUvoduzuSettings>("minigames/tracks/Small")),
              "Rev Uvoduzu Debug Data Small\n\n"
              "Tile[1]_Gate: Min=3, Max=10, Possible Win Combinations: 2, Possible Deaths: 0\n"
              "Tile[3]_Fight: Min=1, Max=6, Possible Win Combinations: 2, Possible Deaths: 0\n"
              "Tile[4]_End: Min=1, Max=6, Possible Win Combinations: 2, Possible Deaths: 0\n\n"
              "Best Path: Start -> RightGate -> Fight\nWorst Path: Start -> LeftGate -> Fight\n\nAll Death Paths: \n");
}
