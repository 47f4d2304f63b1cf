#include "abilities/api/BaseAbility.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/wumbles/wumble_player.h"
#include "events/api/LTEMessages.h"
#include "hud/api/HudPanelIds.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "support/gallery.h"

using namespace TollmarkPanelIds;

namespace {
Player collector(int level = 13) {
    using namespace wumbles;
    return player(
        level, {{Tuppet, 3, 5, false}, {Clovie, 10, 0, false}, {Whisket, 1, 1}, {Snoozel, 0, 3}, {Dunket, 2, 2}}, 420);
}

GallerySample::Description infoOn(const char* state, ElementId id, Player player = collector()) {
    return {.panel = MAGICWUMBLES_INFOPOPUP, .state = state, .player = std::move(player), .show = [id](Driver&) {
                publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = id});
            }};
}

void tapLastBell(Driver& game) {
    publish(UIShowMagicObstaclePopupEvent{game.service<MetaObstacleFactory>().MetaObstacles().back().IdPos()});
}

void upgradeTuppet(Driver&) {
    publish(UpgradeMetaWumbleEvent{.MetaWumbleID = wumbles::Tuppet});
    publish(UIShowMetaWumbleUpgradePopupEvent{.WumbleID = wumbles::Tuppet});
}

const GallerySample wumbleTab({.panel = HUD, .state = "Wumbles", .player = collector(), .show = [](Driver& game) {
                                   game.tap(HUD, "Tabs/Wumbles");
                               }});
const GallerySample ownedWumble(infoOn("Owned", wumbles::Tuppet)), topWumble(infoOn("Top", wumbles::Clovie)),
    unownedWumble(infoOn("NotFound", wumbles::Snoozel)),
    firstWumble(infoOn("NotYetInShop", wumbles::Tuppet, wumbles::player(4, {}))),
    lockedWumble(infoOn("Locked", wumbles::Fizzwick));
const GallerySample abilityInfo(
    {.panel = MAGICWUMBLES_ABILITYINFOPOPUP, .player = collector(), .show = [](Driver& game) {
         const UnlockableAbility& entry = wumbles::of(game, wumbles::Tuppet).Data.Abilities[1];
         publish(UIShowAbilityInfoPopupEvent{entry.Ability->Title, entry.Ability->Description, entry.AbilityPreviewURL,
                                             entry.Ability->ValueMeaning, "24s"});
     }});
const GallerySample treatKnocked(
    {.panel = MAGICWUMBLES_UPGRADE, .state = "Treat", .player = collector(), .show = upgradeTuppet, .after = 1.45});
const GallerySample treatEaten(
    {.panel = MAGICWUMBLES_UPGRADE, .state = "Done", .player = collector(), .show = upgradeTuppet, .after = 4.6});
const GallerySample bellTooHard({.panel = MAGICWUMBLES_MAGICOBSTACLE,
                                 .player = wumbles::player(5, {{wumbles::Tuppet, 1, 2}}, 60),
                                 .show = tapLastBell});
const GallerySample wumbleShowcase(
    {.panel = MAGICWUMBLES_SHOWCASEPOPUP,
     .player = collector(),
     .show = [](Driver&) { publish(UIShowMagicWumbleShowCasePopupEvent{.WumbleID = wumbles::Fizzwick}); },
     .after = 2});
const GallerySample backFill({.panel = MAGICWUMBLES_BACKFILLPOPUP, .player = {.level = 12}, .show = [](Driver& game) {
                                  game.account().MainCampaignData->AllMetaWumbleSaveData->BackFillApplied = false;
                                  game.service<MetaWumbleService>().TryBackFillData();
                              }});
const GallerySample wumbleUnlocked({.panel = POPUP_MULTIREWARDS,
                                    .state = "WumbleUnlocked",
                                    .player = {.level = 3},
                                    .show =
                                        [](Driver&) {
                                            const auto results = MakeResults<RewardMetaWumbleUnlockResults>(
                                                std::make_shared<RewardMetaWumbleUnlock>());
                                            results->WumbleID = wumbles::Tuppet;
                                            results->levelUnlocked = 4;
                                            publish(UIShowMultiRewardPopupEvent{.AllResults = {results}});
                                        },
                                    .after = 2.2});
const GallerySample wumbleAwake({.panel = POPUP_MULTIREWARDS,
                                 .state = "WumbleAwake",
                                 .player = collector(),
                                 .show =
                                     [](Driver&) {
                                         const auto results = MakeResults<RewardMetaWumbleActivationResults>(
                                             std::make_shared<RewardMetaWumbleActivation>());
                                         results->MetaWumbleActivated = wumbles::Whisket;
                                         publish(UIShowMultiRewardPopupEvent{.AllResults = {results}});
                                     },
                                 .after = 3.2});
}  // namespace
