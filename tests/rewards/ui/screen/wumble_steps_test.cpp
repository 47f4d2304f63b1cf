// The reward screen with the pieces that the Wumbles' room brings, played by doubles.
#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "collections/api/IMetaWumbleInfo.h"
#include "engine/canvas/rectangle.h"
#include "engine/data/content.h"
#include "engine/scene/template.h"
#include "rewards/api/RewardPieces.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/screen/reward_screen.h"
#include "ui/TollmarkPanelIds.h"

static PerGame<std::string> wumbleSteps;

struct WumbleTileDouble : Component, IMetaWumbleRewardTile {
    void SetMetaWumbleData(ElementId, bool isUnowned, const std::string&) override {
        *wumbleSteps += isUnowned ? "unowned " : "owned ";
    }
    void SetFakeCardRewardAmount(int heldAfter, int) override { *wumbleSteps += format("{}, ", heldAfter); }
    void ShowRewardAmounts() override {}
    void SetFaceUp(bool) override {}
    Task<> PlayRewardAmount() override { co_return; }
    void ResetCardGranting() override {}
    void TriggerCardReveal(float, float) override {}
    void ResetForcedUnowned() override {}
};
CONTENT(WumbleTileDouble)

struct WumbleActivationDouble : Component, IRewardPiece {
    void Setup(const RewardResults& results, bool) override {
        const ElementId wumble = dynamic_cast<const RewardMetaWumbleActivationResults&>(results).MetaWumbleActivated;
        *wumbleSteps += format("{} wakes, ", wumble.ToString());
    }
};
CONTENT(WumbleActivationDouble)

namespace {
struct OneSpareCopy : Living, IMetaWumbleInfo {
    ~OneSpareCopy() override { end(); }
    std::vector<MetaWumbleCopies> GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes, int,
                                                                std::string_view) const override {
        return {};
    }
    bool CanGetNewWumblesFromNextLevel() const override { return false; }
    std::optional<MetaWumbleHolding> TryGetHolding(ElementId, std::string_view) const override {
        return MetaWumbleHolding{.Amount = 1};
    }
};

// A file of content/, with something put in behind the first place where each of some texts stands.
ContentTexts::value_type contentWith(const std::string& address, const std::map<std::string, std::string>& additions) {
    std::string problem;
    std::stringstream file;
    file << std::ifstream(ContentFiles::find(address, ".json", problem)).rdbuf();
    std::string text = file.str();
    for (const auto& [place, more] : additions) text.insert(text.find(place) + place.size(), more);
    return {address + ".json", text};
}

ContentTexts screenWithWumbleDoubles() {
    const Game game;
    return {
        {"WumbleTile.json", R"({"use": "rewards/screen/Fading", "components": {"WumbleTileDouble": {},
            "Rectangle": {"size": [324, 446]}, "Image": {"sprite": "card_back"}}})"},
        contentWith("widgets/rewards/screen/ChestOpening",
                    {{R"("ChestRewardTiles": {)", R"("metaWumbles": {"item": "WumbleTile", "count": 8},)"}}),
        contentWith("panels/Popups/MultiRewards",
                    {{R"("MultiRewardFlowPopup": {)", R"("metaWumbleUIReward": "WumbleStage/Tile",)"},
                     {R"("pieces": {)", R"("MetaWumbleActivationUI": "Activation",)"},
                     {R"("children": [)", R"({"name": "Activation", "components": {"WumbleActivationDouble": {}}},
                        {"name": "WumbleStage", "use": "rewards/screen/Stage", "children": [{"name": "Tile", "use": "WumbleTile"}]},)"}}),
    };
}
}  // namespace

TEST(RewardScreenWumbles, OneWakesRightAfterTheCopyThatPaysForIt) {
    OneSpareCopy wumbles;
    Driver game({.content = screenWithWumbleDoubles()});
    game.service<Scope>().existing<OneSpareCopy, IMetaWumbleInfo>(wumbles);
    ChestLoot loot;
    loot.MetaWumbleRewards[MetaWumbleRarityTypes::Rare] = {{7, 1}};
    const auto alone = MakeResults<SpecificMetaWumbleRewardResults>(std::make_shared<RewardSpecificMetaWumble>(7, 1));
    for (const auto& copy : {std::shared_ptr<RewardResults>(alone), chestResult(loot, ChestTypes::MagicWumbleSmall)}) {
        wumbleSteps->clear();
        publish(UIShowMultiRewardPopupEvent{.AllResults = {copy, copy, copy}});
        tapThroughRewards(game);
        EXPECT_EQ(*wumbleSteps, "unowned -1, unowned 0, 7 wakes, owned 1, ");
    }
}

TEST(RewardScreenWumbles, TheFullestSummaryHasRoomForItsTiles) {
    OneSpareCopy wumbles;
    Driver game({.level = 25, .content = screenWithWumbleDoubles()});
    std::vector<CardCopies> cards;
    for (const CardInstance* card : game.service<CardService>().GetAllCards()) {
        if (card->OwnsCard() && cards.size() < 9) cards.push_back({card->CardID(), 1234});  // one too many
    }
    using enum CurrencyTypes;
    ChestLoot loot = lootOf({{Gem, 1}, {Elixir, 20}, {Gold, 300}, {Syrup, 4000}, {Trophy, 5}}, cards);
    for (int id = 1; id <= 8; ++id) loot.MetaWumbleRewards[MetaWumbleRarityTypes::Rare].push_back({id, 1});
    game.service<Scope>().existing<OneSpareCopy, IMetaWumbleInfo>(wumbles);
    publish(UIShowMultiRewardPopupEvent{.AllResults = {chestResult(loot, ChestTypes::Royal)}});
    game.waitFor(TollmarkPanelIds::POPUP_MULTIREWARDS);
    const SceneObject& grid = game.find(TollmarkPanelIds::POPUP_MULTIREWARDS, "Summary/Tiles");
    for (int taps = 0; taps < 100 && grid.children().empty(); ++taps) {
        tapRewardScreen(game);
        game.wait(0.1);
    }
    game.wait(2.5);
    game.picture("summary");

    ASSERT_EQ(grid.children().size(), 21u);
    const Vec2 room = grid.rectangle()->size();
    for (const SceneObject* tile : grid.children()) {
        const Vec2 place = tile->rectangle()->anchoredPosition();
        const Vec2 size = tile->rectangle()->size() * tile->localScale().x;
        EXPECT_GT(size.x, 150);
        EXPECT_LE(2 * std::abs(place.x) + size.x, room.x);
        EXPECT_LE(2 * std::abs(place.y) + size.y, room.y);
        for (const SceneObject* other : grid.children()) {
            const Vec2 apart = other->rectangle()->anchoredPosition() - place;
            EXPECT_TRUE(other == tile || std::abs(apart.x) >= size.x || std::abs(apart.y) >= size.y);
        }
    }
    tapThroughRewards(game);
}
