#include "events/race_player.h"

#include "app/api/AppPanelIds.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/ui/floating_views.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/ui/screen/reward_screen.h"

using namespace TollmarkPanelIds;

// By default, players have a bone race that does not disturb other tests, because each level start postpones its end.
// Its start date in 2001 distinguishes it from races that a test starts.
static const PlayerShare quietBoneRace([](Driver& game, int) {
    if (!boneRaceOf(game).RaceInitalized()) return;
    static const DateTime QuietSince = DateTime::Of(2001, 1, 1);
    const auto delayItsEnd = [&game] {
        const auto& race = game.account().MainCampaignData->JubbleBonesSaveData;  // null in a save without a bone race
        if (race && race->RaceStartDateTime == QuietSince)
            race->RaceExpireDateTime = game.now() + TimeSpan::FromHours(48);
    };
    savedBoneRace(game).RaceStartDateTime = QuietSince;
    delayItsEnd();
    game.hear<LevelStartedEvent>([delayItsEnd](const LevelStartedEvent&) { delayItsEnd(); });
    publish(JubbleBoneRaceUpdatedEvent());
});

JubbleBonesSaveData& savedBoneRace(const Driver& game) { return *game.account().MainCampaignData->JubbleBonesSaveData; }

CoOpRaceSaveData& savedCoopRace(const Driver& game) {
    return *game.account().MainCampaignData->CurrentLevelState->CoOpRaceSaveData;
}

void beginBoneCycle(Driver& game) { game.service<BoneRaceCycle>().Restart(); }

void bringPet(Driver& game) {
    boneRaceOf(game).ActivatePet();
    game.waitUntil("the pet", [&] { return game.service<PetWumbleFactory>().IsPetWumbleActive(); });
}

TimeSpan petTimeLeft(const Driver& game) { return TimeSpan::FromSeconds(boneRaceOf(game).GetPetSecondsRemaining()); }

void setTrack(Driver& game, const std::vector<int>& gemsOfEachBone) {
    savedBoneRace(game).RaceRewards.clear();
    for (const int gems : gemsOfEachBone)
        savedBoneRace(game).RaceRewards.push_back(SerializeReward(RewardCurrency(CurrencyTypes::Gem, gems)));
}

void digToNextGate(Driver& game) {
    const GateInstance& gate = *game.service<GateFactory>().NextGate();
    if (gate.ReadyToOpen()) return;
    auto& obstacles = game.service<ObstacleFactory>();
    const auto& buildings = game.service<IncomeGeneratorFactory>();
    for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) {
        const GridVector cell = buildings[i].IdPos();
        if (cell.z < gate.IdPos().z && obstacles.TryGetAtPosition(cell)) obstacles.DestroyObstacle(cell);
    }
    game.wait(1);
    publish(GlobalActivationEvent());
    obstacles.DestroyObstacle(gate.IdPos());
    game.wait(1);
    game.backToLevel();
}

void openNextGate(Driver& game) {
    digToNextGate(game);
    const GateInstance& gate = *game.service<GateFactory>().NextGate();
    tapView(game, viewOverGate(game, gate.IdPos(), "Marker"));
    game.tap(gate.IsFinalGate() ? POPUP_ENDLEVEL_ACTIVATE : POPUP_CHECKPOINT_ACTIVATE, "Activate");
}

void leaveThroughOpenedGate(Driver& game) {
    game.wait(0.5);
    if (game.shows(POPUP_UNCLAIMEDREWARDS)) game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
    game.wait(0.5);
    if (game.shows(POPUP_MULTIREWARDS)) tapThroughRewards(game);
    game.waitUntil("the end of the level", [&] { return game.shows(SPLASH_SCREEN); });
    game.backToLevel();
}

void openAllCheckpoints(Driver& game) {
    while (!game.service<GateFactory>().NextGate()->IsFinalGate()) {
        openNextGate(game);
        game.backToLevel();
        game.wait(2);
    }
}

void setRacePoints(Driver& game, int points) {
    savedCoopRace(game).PlayerRacePoints = points;
    savedCoopRace(game).GroupPoints = 0;
    coopRaceOf(game).UpdateRaceSimulation();
}

void skipToRaceEnd(Driver& game) {
    game.restart(coopRaceOf(game).EndEventDate() - game.now() + TimeSpan::FromMinutes(1));
    game.backToLevel();
}
