#pragma once
#include <gtest/gtest.h>

#include <array>
#include <vector>

#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "engine/base/message.h"
#include "rewards/cards/CardService.h"
#include "support/driver.h"

// Returns how many gems, elixir and card copies the player has. Most rewards and prices consist of these.
inline std::array<double, 3> goodsOf(const Driver& game) {
    std::array<double, 3> goods{game.wallet(CurrencyTypes::Gem), game.wallet(CurrencyTypes::Elixir)};
    for (const CardInstance* card : game.service<CardService>().GetAllCards()) goods[2] += card->CardAmount();
    return goods;
}

// Expects that each save during `deed` contains either all of its changes or none, because the game may be killed right
// after any save:
//
//     expectWholeSaves(game, [&] { return std::pair(goodsOf(game), skips()); }, [&] { game.tap(popup, "Buy"); });
template <class Look, class Deed>
void expectWholeSaves(const Driver& game, const Look& owned, const Deed& deed) {
    const auto before = owned();
    std::vector<decltype(owned())> saved;
    const auto look = [&] {
        if (game.service<IPlayerDataService>().IsAllowedToSave()) saved.push_back(owned());
    };
    const auto atSave = [&](const SaveGameEvent& save) {
        if (!save.EndOfFrame) look();
    };
    const auto atEnd = [&](const SaveTransactionEndedEvent&) { look(); };  // the end of a transaction also saves
    {
        const MessageListener<SaveGameEvent, decltype(atSave)> saves(atSave);
        const MessageListener<SaveTransactionEndedEvent, decltype(atEnd)> ends(atEnd);
        deed();
    }
    const auto after = owned();
    EXPECT_NE(after, before);
    for (const auto& state : saved) EXPECT_TRUE(state == before || state == after) << "a save has a part of it";
}
