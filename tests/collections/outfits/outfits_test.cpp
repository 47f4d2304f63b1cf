#include <gtest/gtest.h>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/PetOutfitMessages.h"
#include "collections/outfits/PetOutfitsService.h"
#include "core/save/data/AccountData.h"
#include "engine/draw/sprites.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/pet/PetWumbleModel.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/StatMessages.h"
#include "rewards/ui/card_player.h"
#include "support/gallery.h"

namespace {
using namespace TollmarkPanelIds;

std::string wornIn(const Driver& game) { return game.service<PetOutfitsService>().SelectedPetOutfit()->ID; }
bool ownsOutfit(const Driver& game, std::string_view id) {
    return game.service<PetOutfitsService>().FindOutfit(id)->IsUnlocked();
}

const GallerySample wardrobe({.panel = POPUP_PET_OUTFITS, .player = {.level = 8}, .show = [](Driver& game) {
                                  for (const char* id : {"SprinklesMint", "BakerVanilla"})
                                      publish(GrantNewPetOutfitEvent{id});
                                  game.tap(HUD, "Outfits");
                                  game.tap(POPUP_PET_OUTFITS, "Variant3");
                              }});
const GallerySample lockedOutfit(
    {.panel = POPUP_PET_OUTFITS, .state = "Locked", .player = {.level = 8}, .show = [](Driver& game) {
         game.tap(HUD, "Outfits");
         game.tap(POPUP_PET_OUTFITS, "Explorer");
     }});
const GallerySample earnedOutfit(
    {.panel = POPUP_CARD_UPGRADE, .state = "Outfit", .player = {.level = 8}, .show = [](Driver& game) {
         makeUpgradable(game, "PickCard");
         publish(UIShowCardUpgradePopupEvent{.CardID = "PickCard"});
         game.tap(POPUP_CARD_UPGRADE, "Skip");
         game.wait(2);
     }});
}  // namespace

TEST(OutfitContent, EachHasItsPicturesAndAPlaceInTheWardrobe) {
    Game game;
    SpriteLibrary sprites;
    std::set<std::string> listed;
    for (const auto& group : Asset<PetOutfitSettings>("settings/collections/PetOutfits")->AllPetGroups) {
        ASSERT_FALSE(group->AllPetOutfits.empty()) << group.name() << " has no outfits";
        EXPECT_LE(group->AllPetOutfits.size(), 4u)
            << group.name() << " has more outfits than the wardrobe has room for";
        EXPECT_FALSE(group->AllPetOutfits.front()->hideUntilUnlocked) << group.name() << ": its first outfit is hidden";
        for (const Asset<PetOutfitData>& outfit : group->AllPetOutfits) listed.insert(outfit.name());
    }
    for (const std::string& address : ContentFiles::addresses("GameData/collections/outfits/")) {
        const Asset<PetOutfitData> outfit(address);
        if (!outfit) continue;
        SCOPED_TRACE(outfit.name());
        EXPECT_TRUE(listed.contains(outfit.name())) << "no group lists it";
        EXPECT_TRUE(outfit->UnlockByDefault || outfit->CardRequiredToUnlock || outfit->MetaWumbleRequiredToUnlock ||
                    outfit->hideUntilUnlocked)
            << "the wardrobe cannot say how to unlock it";
        for (const std::string& picture : {outfit->OutfitIconAddress, outfit->BackgroundIconAddress,
                                           outfit->RenderBackgroundIconAddress, outfit->PanelBackgroundIconAddress})
            EXPECT_FALSE(sprites.find(picture).path.empty()) << "there is no picture '" << picture << "'";
    }
}

TEST(Outfits, ALockedOneLeadsToItsCardWhoseUpgradeDressesThePet) {
    Driver game({.level = 8});
    EXPECT_EQ(wornIn(game), "SprinklesLilac");
    game.tap(HUD, "Outfits");
    game.tap(POPUP_PET_OUTFITS, "Baker");
    EXPECT_EQ(wornIn(game), "SprinklesLilac");
    EXPECT_TRUE(game.sees(POPUP_PET_OUTFITS, "Needs"));

    makeUpgradable(game, "PickCard");
    game.tap(POPUP_PET_OUTFITS, "ToCard");
    game.tap(POPUP_CARD_INFO, "Buy");
    game.tap(POPUP_CARD_UPGRADE, "Skip");  // must not skip the new outfit
    game.tap(POPUP_CARD_UPGRADE, "Equip");
    EXPECT_EQ(game.text(POPUP_CARD_UPGRADE, "Equip"), "Wearing it");
    EXPECT_FALSE(game.canTap(POPUP_CARD_UPGRADE, "Equip"));
    game.tap(POPUP_CARD_UPGRADE, "Skip");
    game.waitUntilGone(POPUP_CARD_UPGRADE, 2);
    game.backToLevel();
    EXPECT_EQ(wornIn(game), "BakerVanilla");

    game.restart();
    game.wait(1);
    EXPECT_EQ(findAll<PetWumbleModel>().at(0)->SelectedStyleID(), "BakerVanilla");
    EXPECT_EQ(game.service<PetOutfitsService>().TotalOutfitsOwned(), 2);
}

TEST(Outfits, TheWardrobeMarksWhatIsNewAndRemembersEachGroupsChoice) {
    Driver game({.level = 8});
    EXPECT_FALSE(game.sees(HUD, "Outfits/Unlocked/Badge/Call"));
    for (const char* id : {"SprinklesMint", "BakerVanilla"}) publish(GrantNewPetOutfitEvent{id});
    EXPECT_TRUE(game.sees(HUD, "Outfits/Unlocked/Badge/Call"));
    game.restart();
    game.wait(1);
    EXPECT_TRUE(game.sees(HUD, "Outfits/Unlocked/Badge/Call"));
    game.tap(HUD, "Outfits");
    game.waitFor(POPUP_PET_OUTFITS);
    EXPECT_FALSE(game.find(HUD, "Outfits/Unlocked/Badge/Call").active());
    EXPECT_TRUE(game.sees(POPUP_PET_OUTFITS, "Baker/New"));
    EXPECT_TRUE(game.sees(POPUP_PET_OUTFITS, "Variant2/New"));
    EXPECT_FALSE(game.sees(POPUP_PET_OUTFITS, "Variant4"));

    game.tap(POPUP_PET_OUTFITS, "Variant2");
    game.tap(POPUP_PET_OUTFITS, "Baker");
    EXPECT_EQ(wornIn(game), "BakerVanilla");
    EXPECT_FALSE(game.sees(POPUP_PET_OUTFITS, "Baker/New"));
    game.tap(POPUP_PET_OUTFITS, "Sprinkles");
    EXPECT_EQ(wornIn(game), "SprinklesMint");

    game.tap(POPUP_PET_OUTFITS, "Variant3");
    game.wait(2.5);
    EXPECT_TRUE(game.sees(POPUP_PET_OUTFITS, "Tip"));
    game.wait(1);
    EXPECT_FALSE(game.sees(POPUP_PET_OUTFITS, "Tip"));
    EXPECT_EQ(wornIn(game), "SprinklesMint");
}

TEST(Outfits, WhatIsNotOwnedIsNeverWorn) {
    Driver game({.level = 8, .save = [](AccountData& account) {
                     account.PetOutfitSaveData->SelectedOutfitID = "BakerBerry";
                     account.PetOutfitSaveData->UnlockedOutfits.emplace_back(
                         PetOutfitGroupSave{.LastSelectOutfit = -1, .OutfitGroupID = "Baker"});
                 }});
    const auto& changes = game.record<NewPetOutfitSelectedEvent>();
    for (const char* id : {"BakerBerry", "Unknown"}) publish(SelectNewOutfitEvent{id});
    EXPECT_TRUE(changes.empty());
    EXPECT_EQ(wornIn(game), "SprinklesLilac");
    game.tap(HUD, "Outfits");
    EXPECT_EQ(game.account().PetOutfitSaveData->UnlockedOutfits.at(0)->LastSelectOutfit, 0);
}

TEST(Outfits, UpgradesEarnThemOnceAlsoBeforeTheWardrobeOpens) {
    Driver game({.level = 2,
                 .content = {{"GameData/Fake.json", R"({"type": "MetaWumbleData", "Id": 9071})"},
                             {"GameData/collections/outfits/ExplorerGold.json", R"({"type": "PetOutfitData",
                                "MetaWumbleRequiredToUnlock": "GameData/Fake", "LevelOfCardToUnlock": 3})"}}});
    EXPECT_FALSE(game.sees(HUD, "Outfits"));
    const auto& claims = game.record<ClaimAnalyticEvent>();
    publish(CardUpgradedEvent{"BellCard", 1, 2});
    publish(MetaWumbleUpgradedEvent{ElementId(9071), 2});
    publish(MetaWumbleUpgradedEvent{ElementId(9072), 3});
    EXPECT_TRUE(claims.empty());

    for (const int level : {5, 6}) {
        publish(CardUpgradedEvent{"BellCard", level - 1, level});
        publish(MetaWumbleUpgradedEvent{ElementId(9071), level});
    }
    EXPECT_TRUE(ownsOutfit(game, "SprinklesPeach"));
    EXPECT_TRUE(ownsOutfit(game, "ExplorerGold"));
    ASSERT_EQ(claims.size(), 2u);
    EXPECT_EQ(claims[0].ClaimSource, "PetOutfit|CardUpgrading");
    EXPECT_EQ(claims[0].ClaimSourceParameters["cardLevel"].asText(), "5");
    EXPECT_EQ(claims[1].ClaimSourceParameters["MetaWumbleID"].asText(), "9071");
    EXPECT_EQ(claims[1].Rewards["r1"].asText(), "ExplorerGold");
}

TEST(Outfits, OneThatAnUpdateGivesToAFullCardNeedsNoUpgrade) {
    Driver game({.level = 8, .content = {{"GameData/collections/outfits/BakerBerry.json", R"({"type": "PetOutfitData",
                                "CardRequiredToUnlock": "GameData/rewards/cards/PickCard", "LevelOfCardToUnlock": 11})"}}});
    game.expectError("'BakerBerry' asks for a level that 'PickCard' does not have");
    // Level up the card without publishing CardUpgradedEvent, as if the outfits had only been added by a later update.
    while (cardOf(game, "PickCard").IncreaseCardLevel()) {
    }
    game.restart();
    EXPECT_TRUE(ownsOutfit(game, "BakerVanilla"));
    EXPECT_FALSE(ownsOutfit(game, "BakerBerry"));
}

TEST(Outfits, AChoiceDressesThePetAtOnceAndSurvivesAKill) {
    Driver game({.level = 8});
    publish(GrantNewPetOutfitEvent{"SprinklesMint"});
    game.tap(HUD, "Outfits");
    game.tap(POPUP_PET_OUTFITS, "Variant2");
    game.frame();
    EXPECT_EQ(findAll<PetWumbleModel>().at(0)->SelectedStyleID(), "SprinklesMint");
    game.kill();
    game.start();
    EXPECT_EQ(wornIn(game), "SprinklesMint");
}

TEST(Outfits, AnUpgradePresentsOnlyWhatItEarnsAndWhatTheWardrobeCanShow) {
    const struct {
        int level;
        const char* card;
        size_t presented;
    } cases[] = {{8, "GummyCard", 0}, {8, "PickCard", 1}, {7, "PickCard", 0}};
    for (const auto& each : cases) {
        SCOPED_TRACE(format("{} {}", each.level, each.card));
        Driver game({.level = each.level});
        publish(GrantNewPetOutfitEvent{"SprinklesMint"});
        makeUpgradable(game, each.card);
        const auto& presented = game.record<PetUnlockAudioEvent>();
        publish(UIShowCardUpgradePopupEvent{.CardID = each.card});
        game.waitFor(POPUP_CARD_UPGRADE);
        game.backToLevel();
        EXPECT_EQ(presented.size(), each.presented);
        EXPECT_EQ(ownsOutfit(game, "BakerVanilla"), std::string_view(each.card) == "PickCard");
    }
}

TEST(Outfits, AnEventPresentsNoneBeforeTheWardrobeOfHomeIsOpen) {
    for (const int level : {7, 8}) {
        Player player = eventPlayer();
        player.level = level;
        Driver game(std::move(player));
        enterEvent(game);
        publish(GrantNewPetOutfitEvent{"SprinklesMint"});
        EXPECT_EQ(game.service<PetOutfitsService>().HasOutfitRewarded(), level == 8);
    }
}

TEST(Outfits, ALockedOneCountsTheCardsThatAreMissing) {
    Driver game({.level = 8});
    const auto missing = [&] {
        game.tap(HUD, "Outfits");
        game.tap(POPUP_PET_OUTFITS, "Explorer");
        const std::string text = game.text(POPUP_PET_OUTFITS, "Needs");
        game.backToLevel();
        const size_t lastLine = text.find("\nCards to find: ");
        return lastLine == text.npos ? 0 : std::stoi(text.substr(text.rfind(' ')));
    };
    giveCards("WreckingBallCard", 1);
    const int before = missing();
    giveCards("WreckingBallCard", 2);
    EXPECT_EQ(missing(), before - 2);
    giveCards("WreckingBallCard", before);
    EXPECT_EQ(missing(), 0);
}

TEST(Outfits, AGroupShowsOneThatThePlayerHas) {
    Driver game({.level = 8});
    publish(GrantNewPetOutfitEvent{"BakerCocoa"});
    game.tap(HUD, "Outfits");
    game.waitFor(POPUP_PET_OUTFITS);
    EXPECT_TRUE(game.sees(POPUP_PET_OUTFITS, "Baker/New"));
    EXPECT_FALSE(game.sees(POPUP_PET_OUTFITS, "Baker/Lock"));
    game.tap(POPUP_PET_OUTFITS, "Baker");
    EXPECT_EQ(wornIn(game), "BakerCocoa");

    publish(GrantNewPetOutfitEvent{"BakerVanilla"});  // comes before BakerCocoa in the group
    game.tap(POPUP_PET_OUTFITS, "Baker");
    EXPECT_EQ(wornIn(game), "BakerCocoa");
}

TEST(Outfits, OneThatIsEarnedInTheWardrobeIsNotNewOutside) {
    Driver game({.level = 8});
    game.tap(HUD, "Outfits");
    game.waitFor(POPUP_PET_OUTFITS);
    publish(GrantNewPetOutfitEvent{"SprinklesMint"});
    EXPECT_TRUE(game.sees(POPUP_PET_OUTFITS, "Variant2/New"));
    game.backToLevel();
    EXPECT_FALSE(game.account().PetOutfitSaveData->ShowBadging);
    EXPECT_FALSE(game.find(HUD, "Outfits/Unlocked/Badge/Call").active());
}
