#pragma once
#include <gtest/gtest.h>

#include "collections/api/IMetaWumbleInfo.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/services_game.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/cards/CardService.h"
#include "support/heard.h"

// A fake Wumble collection. It offers chests the same Wumbles for every rarity.
struct TestWumbles : LivingObject, IMetaWumbleInfo {
    std::vector<MetaWumbleCopies> GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes,
                                                                std::string_view campaign) const override {
        askedCampaign = campaign;
        return offered;
    }
    bool CanGetNewWumblesFromNextLevel() const override { return false; }
    std::vector<MetaWumbleCopies> offered;
    mutable std::string askedCampaign;
};

// Runs the reward services with the main campaign's content, in a scope without a level, as in a mini-game. Tests can
// change settings and the save before they call begin().
struct RewardsTest : testing::Test {
    RewardsTest();
    void begin(int level = 1);  // can be called again for the next level or mini-game
    void beginEvent();          // starts an event that has the main campaign's settings

    template <class T>
    T& get() {
        return mode->get<T>();
    }
    template <class T>
    T& settings() {
        auto& config = game.scope.get<ConfigService>();
        if constexpr (std::is_base_of_v<IDynamicConfig, T>)
            return config.NeedDynamicConfig<T>();
        else
            return config.GetGlobalConfig<T>();
    }
    CampaignData& mainCampaign() { return *game.account().MainCampaignData; }
    CardService& cards() { return get<CardService>(); }
    CardInstance& card(std::string_view id) { return *cards().GetCardInstance(id); }
    double wallet(CurrencyTypes currency) { return game.purse().GetCurrency(currency); }
    static void grant(CurrencyTypes currency, double amount);
    static void grant(std::string card, int copies) { publish(GrantCardsEvent{{{std::move(card), copies}}}); }

    TemporaryFolder data;
    ServicesGame game{data};
    LogRecorder log;
    TestWumbles wumbles;
    std::unique_ptr<Scope> mode;
};

// Returns the message of the exception that `step` throws, or an empty string if it throws none.
template <class Step>
std::string thrownBy(Step step) {
    try {
        step();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}
