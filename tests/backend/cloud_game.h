#pragma once
#include "backend/backend_game.h"
#include "backend/game/CloudSave.h"
#include "backend/game/SavePartitions.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "backend/game/TollmarkPlayfabSettings.h"
#include "outside/DeviceClock.h"
#include "outside/DeviceId.h"

// The program with the backend service, which connects automatically, and with cloud saves.
struct CloudGame : BackendGame {
    explicit CloudGame(const TemporaryFolder& data, bool partitioned = false) : BackendGame(data) {
        Asset<TollmarkPlayfabSettings>("backend/TollmarkPlayfabSettings")->UsePartitionedSaveData = partitioned;
        scope.eager<TollmarkPlayfabService, IBackendSessionInfo>();
        scope.service<CloudSave>();
        scope.build();
    }
    TollmarkPlayfabService& service() { return scope.get<TollmarkPlayfabService>(); }
    CloudSave& cloud() { return scope.get<CloudSave>(); }
    DateTime now() { return DateTime(scope.get<DeviceClock>().UtcTicks(), DateTimeKind::Utc); }

    bool sync(const SaveData& save, bool force = true, bool instant = false) {
        return wait(cloud().TriggerSyncData(save, now(), "test", force, instant));
    }
    SaveData load() { return wait(cloud().GetServerSaveData()); }

    // Returns the player's data as stored on the backend, whatever the client has cached.
    TextMap stored() {
        LoginRequest request{.Identity = "Standalone-" + scope.get<DeviceId>().Text(),
                             .InfoRequestParameters = {.GetUserData = true}};
        return wait(backend().Login(request)).Result.InfoResultPayload.UserData;
    }
};
