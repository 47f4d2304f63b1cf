// Benchmarks the pet's wardrobe in the full game, without rendering.
#include <benchmark/benchmark.h>

#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/PetOutfitMessages.h"
#include "hud/api/HudPanelIds.h"
#include "once.h"
#include "support/driver.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/rigs/PetWumbleRenderGroup.h"

// Measures the time from selecting an outfit until the preview shows its model, including saving the game.
static void outfitChanges(benchmark::State& state) {
    Driver game({.level = 8});
    publish(GrantNewPetOutfitEvent{"BakerVanilla"});
    game.tap(TollmarkPanelIds::HUD, "Outfits");
    game.wait(1);
    const CharacterImage& preview = *game.find(TollmarkPanelIds::POPUP_PET_OUTFITS).getBelow<CharacterImage>();
    int choice = 0;
    for (auto _ : state) {
        publish(SelectNewOutfitEvent{++choice % 2 ? "BakerVanilla" : "SprinklesLilac"});
        game.frame();
        game.waitUntil("the preview", [&] { return preview.Rig()->CurrentWorkerVisuals() != nullptr; });
    }
}
BENCHMARK(outfitChanges)->Unit(benchmark::kMillisecond)->Iterations(rounds(20));
