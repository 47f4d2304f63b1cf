#include "events/EventsInstaller.h"

#include "engine/base/scope.h"
#include "events/battlepass/BattlePassClaims.h"
#include "events/battlepass/BattlePassDareDiris.h"
#include "events/battlepass/BattlePassPointPickups.h"
#include "events/battlepass/BattlePassPopups.h"
#include "events/battlepass/BattlePassService.h"
#include "events/bonerace/BoneRaceCycle.h"
#include "events/bonerace/BoneRaceTrack.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "events/lte/LTEEntrance.h"
#include "events/lte/LTEFlags.h"
#include "events/lte/LTEOffers.h"
#include "events/lte/LTEPayment.h"
#include "events/lte/LTEReminderBadgeService.h"
#include "events/lte/LTEService.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"

void InstallEvents(Scope& scope) {
    scope.eager<BoneRaceTrack>();
    scope.eager<BoneRaceCycle>();
    scope.eager<JubbleBoneRaceService, IJubbleBoneRaceService>();
    scope.eager<CoOpetitionRaceService, ICoOpetitionRaceService>();
    scope.eager<LTEService, ILTEService>();
    scope.eager<LTEFlags, ILTEFlags>();
    scope.eager<LocalLeaderboardService>();
    scope.eager<LTEOffers>();
    scope.eager<LTEEntrance>();
    scope.eager<LTEPayment>();
    scope.eager<LTEReminderBadgeService>();
}

void InstallBattlePass(Scope& scope) {
    scope.eager<BattlePassService>();
    scope.eager<BattlePassPointPickups>();
    scope.eager<BattlePassClaims>();
    scope.eager<BattlePassPopups>();
    scope.eager<BattlePassDareDiris>();
}
