#include "events/EventsInstaller.h"

#include "engine/base/scope.h"
#include "events/battlepass/BattlePassPointPickups.h"
#include "events/battlepass/BattlePassPopups.h"
#include "events/battlepass/BattlePassRewardPayout.h"
#include "events/battlepass/BattlePassService.h"
#include "events/battlepass/GoldenDareDiriSpawner.h"
#include "events/bonerace/BoneRaceCycle.h"
#include "events/bonerace/BoneRaceRewardTrack.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "events/lte/LTECampaignSwitcher.h"
#include "events/lte/LTEFlagTotals.h"
#include "events/lte/LTEOffers.h"
#include "events/lte/LTEReminderBadgeService.h"
#include "events/lte/LTERewardPayout.h"
#include "events/lte/LTEService.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"

void InstallEvents(Scope& scope) {
    scope.eager<BoneRaceRewardTrack>();
    scope.eager<BoneRaceCycle>();
    scope.eager<JubbleBoneRaceService, IJubbleBoneRaceService>();
    scope.eager<CoOpetitionRaceService, ICoOpetitionRaceService>();
    scope.eager<LTEService, ILTEService>();
    scope.eager<LTEFlagTotals, ILTEFlagTotals>();
    scope.eager<LocalLeaderboardService>();
    scope.eager<LTEOffers>();
    scope.eager<LTECampaignSwitcher>();
    scope.eager<LTERewardPayout>();
    scope.eager<LTEReminderBadgeService>();
}

void InstallBattlePass(Scope& scope) {
    scope.eager<BattlePassService>();
    scope.eager<BattlePassPointPickups>();
    scope.eager<BattlePassRewardPayout>();
    scope.eager<BattlePassPopups>();
    scope.eager<GoldenDareDiriSpawner>();
}
