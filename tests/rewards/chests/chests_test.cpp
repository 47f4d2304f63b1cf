#include <algorithm>
#include <map>
#include <set>

#include "collections/api/MetaWumbleMessages.h"
#include "core/util/EnumValues.h"
#include "core/util/Random.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/rewards_game.h"

namespace {
struct Chests : RewardsTest {
    ChestFactory& chests() { return get<ChestFactory>(); }
    // Makes wooden chests contain this many cards and Wumbles, all of the lowest rarity.
    void makeWoodenHold(int cards, int wumbles) {
        auto& wooden = const_cast<ChestSettings&>(chests().GetChestSettings(ChestTypes::Wooden));
        const ContentClass& described = *ContentClass::find("ChestSettings");
        const std::string fields = format(R"({{
            "_individualChestCardRewardSettings": {{"MinPossibleCardsToReceive": {}, "FinalCardsCountMultiplier": 0}},
            "_individualChestMetaWumbleRewardSettings": {{"MinPossibleCardsToReceive": {}}}}})",
                                          cards, wumbles);
        ASSERT_TRUE(readFields(described.type(), described.fields(&wooden), fields, {"test"}));
    }
};

template <class Rarity, class Id>
std::vector<Copies<Id>> entriesOf(const OrderedMap<Rarity, std::vector<Copies<Id>>>& byRarity) {
    std::vector<Copies<Id>> all;
    for (const auto& [rarity, entries] : byRarity) all.insert(all.end(), entries.begin(), entries.end());
    return all;
}

template <class Id>
int copiesIn(const std::vector<Copies<Id>>& entries) {
    int sum = 0;
    for (const Copies<Id>& entry : entries) {
        EXPECT_GE(entry.Amount, 1);
        sum += entry.Amount;
    }
    return sum;
}
}  // namespace

TEST_F(Chests, ShowNoMoreKindsThanTheirSummaryHasRoomFor) {
    begin(30);
    for (int roll = 0; roll < 25; ++roll) {
        const ChestRewardContents rolled =
            chests().RollChestContents({.ChestType = ChestTypes::Royal, .ProgressionLevel = 29});
        std::set<std::string> different;
        for (const CardCopies& entry : entriesOf(rolled.CardRewards)) different.insert(entry.Id);
        EXPECT_EQ(different.size(), 8u);
        EXPECT_EQ(rolled.CardRewards.size(), 5u);
        EXPECT_EQ(copiesIn(entriesOf(rolled.CardRewards)),
                  chests()
                      .GetChestRewardPreview({.ChestType = ChestTypes::Royal, .ProgressionLevel = 29})
                      .TotalCardRewards());
    }
}

TEST_F(Chests, HoldFullCardsOnlyOfARarityThatHasNoOthers) {
    begin(30);
    const ChestParameters royal{.ChestType = ChestTypes::Royal, .ProgressionLevel = 29};
    std::map<CardRarityTypes, std::vector<std::string>> all;
    for (const auto& [rarity, each] : chests().GetChestRewardPreview(royal).CardRewards)
        all[rarity] = cards().GetAllUnlockedCardsOfRarity(rarity);
    const auto fill = [&](const std::string& id) {
        grant(id, 1);
        while (card(id).IncreaseCardLevel()) {
        }
    };
    for (const bool isLastFull : {false, true}) {
        for (const auto& [rarity, ids] : all)
            for (const std::string& id : ids)
                if (isLastFull || id != ids.back()) fill(id);
        const ChestRewardPreview promised = chests().GetChestRewardPreview(royal);
        const ChestRewardContents rolled = chests().RollChestContents(royal);
        EXPECT_EQ(copiesIn(entriesOf(rolled.CardRewards)), promised.TotalCardRewards());
        for (const auto& [rarity, each] : promised.CardRewards) {
            if (each.Total() == 0) continue;
            EXPECT_EQ(each.Odds().size(), isLastFull ? all[rarity].size() : 1) << enumName(rarity);
            for (const CardCopies& entry : *rolled.CardRewards.Find(rarity))
                EXPECT_TRUE(isLastFull || entry.Id == all[rarity].back()) << entry.Id;
        }
    }
}

TEST_F(Chests, GrowWithTheLevelTheirKindAndACard) {
    wumbles.offered = {{1}};
    begin(11);
    const auto holds = [&](ChestTypes type) {
        const ChestRewardPreview preview = chests().GetChestRewardPreview({.ChestType = type, .ProgressionLevel = 10});
        std::string text;
        for (const auto [currency, amount] : preview.CurrencyRewardsRanges)
            text += format("{} {}, ", amount, enumName(currency));
        for (const auto& [rarity, each] : preview.CardRewards)
            text += each.Total() ? format("{} {}, ", each.Total(), enumName(rarity)) : "";
        return text + format("{} Wumbles", preview.TotalMetaWumbleRewards());
    };
    EXPECT_EQ(holds(ChestTypes::Wooden), "2 Gem, 60 Elixir, 14 Common, 0 Wumbles");
    EXPECT_EQ(holds(ChestTypes::Golden), "10 Gem, 300 Elixir, 1 Epic, 3 Rare, 10 Uncommon, 56 Common, 0 Wumbles");
    EXPECT_EQ(holds(ChestTypes::MagicWumbleSmall), "61 Syrup, 4 Wumbles");
    grant("CardChestCard", 1);
    EXPECT_EQ(holds(ChestTypes::Wooden), "2 Gem, 60 Elixir, 15 Common, 0 Wumbles");
}

TEST_F(Chests, LoseNoCopiesOfARarityThatNobodyCanFindYet) {
    begin();
    const ChestRewardContents rolled = chests().RollChestContents({.ChestType = ChestTypes::Rare});
    EXPECT_EQ(copiesIn(entriesOf(rolled.CardRewards)), 8);
}

TEST_F(Chests, NeverSplitAFewCopiesIntoMore) {
    wumbles.offered = {{1}, {2}, {3}};
    begin(10);
    const auto& all = settings<AllChestSettings>();
    const_cast<CardRaritySplitSettings&>(all.GetCardRaritySplitSettings(CardRarityTypes::Common)) = {};
    const_cast<CardRaritySplitSettings&>(all.GetMetaWumbleRaritySplitSettings(MetaWumbleRarityTypes::Rare)) = {};
    for (int copies = 1; copies <= 4; ++copies) {
        makeWoodenHold(copies, copies);
        for (int roll = 0; roll < 30; ++roll) {
            const ChestRewardContents rolled = chests().RollChestContents({.ChestType = ChestTypes::Wooden});
            ASSERT_EQ(int(entriesOf(rolled.CardRewards).size()), std::min(copies, 3));
            ASSERT_EQ(copiesIn(entriesOf(rolled.CardRewards)), copies);
            ASSERT_EQ(copiesIn(entriesOf(rolled.MetaWumbleRewards)), copies);
        }
    }
}

TEST_F(Chests, GiveAWumbleThatCatchesUpWhatItNeeds) {
    begin();
    makeWoodenHold(0, 5);
    const std::vector<MetaWumbleCopies> cases[][2] = {
        {{{1, 2}, {2, 0}}, {{1, 2}, {2, 3}}}, {{{1, 9}, {2, 0}}, {{1, 9}}}, {{{1, 2}}, {{1, 5}}}, {{}, {}}};
    for (const auto& [offered, given] : cases) {
        wumbles.offered = offered;
        EXPECT_EQ(entriesOf(chests().RollChestContents({.ChestType = ChestTypes::Wooden}).MetaWumbleRewards), given);
    }
}

TEST_F(Chests, HoldTheirGuaranteedCardsAsFarAsTheyAreUnlocked) {
    begin(12);
    makeWoodenHold(2, 0);
    int withoutFudge = 0;
    for (int roll = 0; roll < 20; ++roll) {
        const auto both = chests().RollChestContents(
            {.ChestType = ChestTypes::Wooden, .GuaranteedCards = {"FudgeCard", "MintsCard"}});
        EXPECT_EQ(entriesOf(both.CardRewards), (std::vector<CardCopies>{{"MintsCard", 1}, {"FudgeCard", 1}}));
        const auto behindALockedOne = chests().RollChestContents(
            {.ChestType = ChestTypes::Wooden, .GuaranteedCards = {"FudgeCard", "LollipopCard"}});
        withoutFudge += std::ranges::count(entriesOf(behindALockedOne.CardRewards), "FudgeCard", &CardCopies::Id) == 0;
    }
    EXPECT_GT(withoutFudge, 0);
}

TEST_F(Chests, GrantWhatTheRewardScreenIsShown) {
    wumbles.offered = {{1}, {2}};
    begin(8);
    makeWoodenHold(6, 6);
    const Heard<UIShowMultiRewardPopupEvent> screens;
    const Heard<GrantMetaWumbleEvent> found;
    publish(GrantChestEvent{{.ChestType = ChestTypes::Wooden, .ProgressionLevel = 7}, 2, "TreatCoinsCard"});
    ASSERT_EQ(screens.all.size(), 1u);
    const RewardResultsList& shown = screens.all[0].AllResults;
    ASSERT_EQ(shown.size(), 4u);
    EXPECT_EQ(dynamic_cast<CardUnlockingRewardResults&>(*shown[1]).CardID, "TreatCoinsCard");
    OrderedMap<std::string, int> copies;
    double elixir = 0;
    for (const size_t i : {0, 1}) {
        auto& chest = dynamic_cast<ChestRewardResults&>(*shown[2 * i]);
        elixir += chest.CurrencyRewards[CurrencyTypes::Elixir];
        for (const CardCopies& entry : entriesOf(chest.CardRewards)) copies[entry.Id] += entry.Amount;
        EXPECT_EQ(found.all.at(i).AllMetaWumblesToGrant, entriesOf(chest.MetaWumbleRewards));
    }
    EXPECT_TRUE(elixir > 0 && !copies.empty());
    EXPECT_EQ(wallet(CurrencyTypes::Elixir), elixir);
    for (const CardInstance* each : cards().GetAllCards()) EXPECT_EQ(each->CardAmount(), copies[each->CardID()]);
}

TEST_F(Chests, OfTheMainCampaignStayItsOwnDuringAnEvent) {
    wumbles.offered = {{1}};
    begin();
    makeWoodenHold(0, 5);
    AllChestSettings ofTheEvent;
    game.scope.get<ConfigService>().AddDynamicScriptables({ofTheEvent}, "Fair");
    beginEvent();
    const Heard<GrantMetaWumbleEvent> found;
    chests().GrantChestContents({.ChestType = ChestTypes::Wooden, .ForceMainGame = true});
    ASSERT_EQ(found.all.size(), 1u);
    EXPECT_EQ(found.all[0].CampaignID, "Default");
    EXPECT_EQ(found.all[0].AllMetaWumblesToGrant, (std::vector<MetaWumbleCopies>{{1, 5}}));
    EXPECT_EQ(wumbles.askedCampaign, "Default");
}
