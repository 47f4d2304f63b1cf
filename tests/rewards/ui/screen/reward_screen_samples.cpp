#include "rewards/api/RewardsPanelIds.h"
#include "rewards/ui/screen/reward_screen.h"
#include "support/gallery.h"

namespace {
void showRichChest(Driver& game, int taps, bool hasAdOffer = false) {
    using enum CurrencyTypes;
    const ChestLoot loot =
        lootOf({{Gem, 25}, {Elixir, 1250}, {Gold, 48000}, {Syrup, 40}, {Trophy, 3}}, {{"CakeCard", 2},
                                                                                      {"GummyCard", 14},
                                                                                      {"FudgeCard", 9},
                                                                                      {"BootCard", 5},
                                                                                      {"LampCard", 3},
                                                                                      {"FudgeStandCard", 2},
                                                                                      {"HatCard", 1},
                                                                                      {"ShovelCard", 1}});
    publish(UIShowMultiRewardPopupEvent{.AllResults = {grantedChest(loot)}, .HasAdOffer = hasAdOffer});
    for (int i = 0; i < taps; ++i) {
        game.wait(0.6);
        tapRewardScreen(game);
    }
}

GallerySample rewardSample(std::string state, std::function<void(Driver&)> show, double after = 1.5) {
    return GallerySample({.panel = TollmarkPanelIds::POPUP_MULTIREWARDS,
                          .state = state,
                          .player = {.level = 12},
                          .show = show,
                          .after = after});
}

const GallerySample rewardSamples[] = {
    rewardSample("Closed", [](Driver& game) { showRichChest(game, 0); }),
    rewardSample(
        "Currency", [](Driver& game) { showRichChest(game, 1); }, 1),
    rewardSample("Card", [](Driver& game) { showRichChest(game, 12); }),
    rewardSample(
        "Summary", [](Driver& game) { showRichChest(game, 14); }, 2.5),
    rewardSample(
        "Offer", [](Driver& game) { showRichChest(game, 14, true); }, 2.8),
    rewardSample("Flags",
                 [](Driver&) {
                     publish(UIShowMultiRewardPopupEvent{
                         .AllResults = {gemsResult(50)}, .ShowFlagsCounter = true, .FlagCounterStart = 7});
                 }),
    rewardSample(
        "OneCard",
        [](Driver&) { publish(UIShowMultiRewardPopupEvent{.AllResults = {grantedCard("TreatCoinsCard", 3)}}); }),
    rewardSample("Unlock",
                 [](Driver&) {
                     publish(
                         UIShowMultiRewardPopupEvent{.AllResults = {CardUnlockingRewardResults::Of("LollipopCard")}});
                 }),
    rewardSample("Worker", [](Driver&) { publish(UIShowMultiRewardPopupEvent{.AllResults = {workerResult(6)}}); }),
};
}  // namespace
