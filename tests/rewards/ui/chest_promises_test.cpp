// Opens each type of chest a thousand times, and compares the contents with what its info panel and odds page promise.
#include <gtest/gtest.h>

#include "collections/wumbles/wumble_player.h"
#include "core/text/TypeLocIds.h"
#include "core/util/EnumValues.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "localisation/LocManager.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/cards/CardInText.h"
#include "rewards/ui/chests/AllChestProbabilityPopup.h"

using namespace TollmarkPanelIds;

namespace {
constexpr int Openings = 1000;

// What a chest's info panel and odds page promise.
struct Promises {
    std::set<std::string> rarities;      // such as "3 epic"
    std::map<std::string, double> odds;  // chance (0…1) by name, such as "Fudge": 0.25
};

std::string withoutIcon(const std::string& text) { return text.substr(text.find('>') + 2); }

template <class Rarity, class Id>
std::string rarityText(Rarity, LocID text, const std::vector<Copies<Id>>& entries) {
    int total = 0;
    for (const auto& each : entries) total += each.Amount;
    return withoutIcon(LocManager::GetTextViaLocHashID({text, {"icon", std::to_string(total)}}));
}

Promises promisesOf(Driver& game, const ChestParameters& chest) {
    Promises promises;
    publish(UIShowChestInfoPopupEvent{chest});
    game.waitFor(POPUP_CHEST_INFO);
    for (const Label* line : game.find(POPUP_CHEST_INFO, "Rarities").allBelow<Label>(false))
        promises.rarities.insert(withoutIcon(line->text()));
    game.tap(POPUP_CHEST_INFO, "Preview");
    for (const auto* row : game.waitFor(POPUP_CHESTPROBABILITIES).object().allBelow<ChestProbabilityItem>(false)) {
        const std::string chance = row->object().child("Chance")->get<Label>()->text();
        if (chance.ends_with('%'))
            promises.odds[row->object().child("Name")->get<Label>()->text()] = std::stod(chance) / 100;
    }
    game.backToLevel();
    return promises;
}
}  // namespace

TEST(ChestPromises, HoldForAThousandOpenings) {
    using namespace wumbles;
    for (const Player& player :
         {Player{.level = 2}, wumbles::player(12, {{Tuppet, 1}, {Clovie, 0, 2}}),
          wumbles::player(19, {{Dunket, 1}, {Ribbin, 1}, {Sorbie, 1}, {Flosk, 1}}), Player{.level = lastQuarry}}) {
        Driver game(player);
        std::vector<ChestParameters> chests;
        for (const ChestTypes type : enumValues<ChestTypes>())
            chests.push_back({.ChestType = type, .ProgressionLevel = game.level() - 1});
        chests.push_back(chests.front());
        chests.back().GuaranteedCards = {"FudgeCard"};
        for (const ChestParameters& kind : chests) {
            SCOPED_TRACE(format("{} at level {}", enumName(kind.ChestType), game.level()));
            Promises promises = promisesOf(game, kind);
            std::map<std::string, int> found;
            for (int i = 0; i < Openings; ++i) {
                const ChestRewardContents chest = game.service<ChestFactory>().RollChestContents(kind);
                std::set<std::string> rarities;
                for (const auto& [rarity, entries] : chest.CardRewards)
                    rarities.insert(rarityText(rarity, NumCardRarityLocIds(rarity), entries));
                for (const auto& [rarity, entries] : chest.MetaWumbleRewards)
                    rarities.insert(rarityText(rarity, NumMetaWumbleRarityLocIds(rarity), entries));
                ASSERT_TRUE(std::ranges::includes(rarities, promises.rarities));
                for (const CardCopies& card : chest.AllCards())
                    ++found[LocManager::GetTextViaLocHashID(CardInText(cardOf(game, card.Id).CardData()))];
                for (const MetaWumbleCopies& wumble : chest.AllMetaWumbles())
                    ++found[LocManager::GetTextViaLocHashID(of(game, wumble.Id).Data.DisplayName)];
            }
            for (const auto& [name, count] : found) EXPECT_TRUE(promises.odds.contains(name)) << name;
            for (const auto& [name, chance] : promises.odds)
                EXPECT_NEAR(found[name], chance * Openings, chance == 1 ? 0 : 70) << name;
        }
    }
}
