#include "level/hidden_pickup.h"

#include <gtest/gtest.h>

#include "engine/world/world_view.h"
#include "level/api/PickupMessages.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "tutorial/targets/FTUETarget.h"

bool takesWhereItHopped(Driver& game, GridVector cell) {
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Elixir, 5, cell});
    const auto& ground = game.service<LevelCurrencyFactory>();
    const SceneObject& art = *ground.At(cell)->Model->Art();
    game.waitUntil("it hops", [&] { return art.position().y > 1; });
    const Vec2 top = WorldCamera()->toScreen(art.position() + Vec3{0, 0.6f, 0});
    game.wait(1);
    EXPECT_NEAR(art.position().y, 0, 0.01f);
    game.tapScreen(top);
    game.wait(0.5);
    return !ground.At(cell);
}
