#include "core/types/StatTypes.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/obstacles/ObstacleFactory.h"
#include "presentation/api/FadeMessages.h"
#include "rewards/api/TreatBoxMessages.h"
#include "support/gallery.h"
#include "ui/api/UiPanelIds.h"

namespace {
using namespace TollmarkPanelIds;
constexpr GridVector firstBuilding{5, 2}, firstGate{1, 5};  // in the first level

template <class Message>
GallerySample sampleOf(PanelID panel, const char* state, Message message) {
    return GallerySample({.panel = panel, .state = state, .show = [=](Driver&) { publish(message); }});
}

const GallerySample activationSamples[] = {
    sampleOf(POPUP_FACTORY_ACTIVATE, "Covered", UIShowFactoryActivatePopupEvent{firstBuilding}),
    GallerySample({.panel = POPUP_FACTORY_ACTIVATE,
                   .state = "Ready",
                   .show =
                       [](Driver& game) {
                           game.service<ObstacleFactory>().DestroyObstacle(firstBuilding);
                           game.wait(0.5);
                           publish(UIShowFactoryActivatePopupEvent{firstBuilding});
                       }}),
    sampleOf(POPUP_FACTORY_AUTOMATE, "", UIShowFactoryAutomatePopupEvent{firstBuilding}),
    sampleOf(POPUP_CHECKPOINT_ACTIVATE, "Ready",
             UIShowCheckpointActivatePopupEvent{.IdPos = firstGate, .CanOpen = true}),
    sampleOf(POPUP_CHECKPOINT_ACTIVATE, "Blocked", UIShowCheckpointActivatePopupEvent{.IdPos = firstGate}),
    sampleOf(POPUP_ENDLEVEL_ACTIVATE, "Ready", UIShowEndLevelActivatePopupEvent{.CanOpen = true}),
    sampleOf(POPUP_ENDLEVEL_ACTIVATE, "Blocked", UIShowEndLevelActivatePopupEvent{}),
    GallerySample({.panel = POPUP_ENDLEVEL_ACTIVATE,  // in level 8, the popup announces the most features
                   .state = "Full",
                   .player = {.level = 8},
                   .show = [](Driver&) { publish(UIShowEndLevelActivatePopupEvent{.CanOpen = true}); }}),
    GallerySample({.panel = POPUP_ENDLEVEL_ACTIVATE,
                   .state = "OfTheLastQuarry",
                   .player = {.level = lastQuarry},
                   .show = [](Driver&) { publish(UIShowEndLevelActivatePopupEvent{}); }}),
    sampleOf(POPUP_TREATBOX, "Damage",
             UIShowTreatBoxRewardPopupEvent{.TreatBoxStatTypes = ObstacleRewardTypes::TreatBoxA}),
    GallerySample({.panel = POPUP_TREATBOX,
                   .state = "Price",
                   .player = {.level = 10},
                   .show =
                       [](Driver&) {
                           publish(UIShowTreatBoxRewardPopupEvent{.TreatBoxStatTypes = ObstacleRewardTypes::TreatBoxC});
                       }}),
    sampleOf(POPUP_TREATBOX, "Preview",
             UIShowTreatBoxRewardPopupEvent{.TreatBoxStatTypes = ObstacleRewardTypes::TreatBoxB, .Preview = true}),
    sampleOf(POPUP_SCREENFADER, "", FadeScreenOutEvent{.Duration = 4, .Color = {1, 1, 1, 1}}),
};
}  // namespace
