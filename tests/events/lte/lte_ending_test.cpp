#include "events/lte/LTEEnding.h"

#include <gtest/gtest.h>

#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/PickupData.h"
#include "core/save/data/WorkforceData.h"
#include "events/lte/event_player.h"

using enum CurrencyTypes;

TEST(EventEnding, ItsRecordTellsWhatComesNext) {
    using enum LTEProgress;
    const struct {
        const char* what;
        CurrencyAmounts won, left;
        bool crewDigs, petDigs;
        LTEProgress next;
    } cases[] = {
        {"nothing", {}, {}, false, false, Over},
        {"one trophy", {Trophy, 1}, {}, false, false, Over},
        {"two trophies", {Trophy, 2}, {}, false, false, Won},
        {"a flag", {Flag, 1}, {}, false, false, Won},
        {"a flag, and elixir that counts only there", {Flag, 1}, {Elixir, 9}, false, false, Won},
        {"elixir that counts only there", {}, {Elixir, 9}, false, false, Over},
        {"a trophy that lies there", {}, {Trophy, 1}, false, false, Over},
        {"one more that lies there", {Trophy, 1}, {Trophy, 1}, false, false, ToCollect},
        {"gems", {}, {Gem, 5}, false, false, ToCollect},
        {"nothing yet, but a worker has dug on", {}, {}, true, false, ToSettle},
        {"nothing yet, but the pet has dug on", {}, {}, false, true, ToSettle},
    };
    Driver game(eventPlayer());
    for (const auto& each : cases) {
        ActiveLTEData event;
        event.LTEID = "Carousel";
        event.StartDate = carouselOpens;
        event.EndDate = game.now();
        CampaignData& campaign = *event.LTECampaignData;
        for (const CurrencyTypes currency : {Flag, Trophy}) campaign.Currencies[currency] = each.won[currency];
        LevelState& level = *campaign.CurrentLevelState;
        for (const CurrencyTypes currency : {Flag, Trophy, Gem, Elixir}) {
            if (const double amount = each.left[currency])
                level.LevelCurrencyData->AddLevelCurrency(1, currency, amount, {}, false);
        }
        if (each.crewDigs) level.WorkforceData->AddWorker(0, 0)->TargetPos = GridVector();
        if (each.petDigs) level.WorkforceData->PetWumbleDataList.emplace_back()->TargetPos = GridVector();
        const auto& ending = game.service<LTEEnding>();
        EXPECT_EQ(ending.StepOf(event), each.next) << each.what;
        campaign.LastSavedTime = event.EndDate;
        EXPECT_NE(ending.StepOf(event), ToSettle) << each.what << ", and somebody has been there since";
    }
}
