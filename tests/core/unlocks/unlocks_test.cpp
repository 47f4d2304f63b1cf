#include "backend/api/IRemoteFeatureLocks.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "core/util/EnumValues.h"
#include "rewards/rewards_game.h"

namespace {
using System = SystemUnlockingTypes;

struct Unlocks : RewardsTest {
    Unlocks() {
        table.AllSystemLevelUnlocks = {{System::Store, 1}, {System::RewardWheel, 3}};
        table.AllSystemsForcedLocked = {};
    }
    bool has(System system) { return get<SystemUnlockingService>().CheckIsUnlocked(system); }
    SystemUnlockingSettings& table = settings<SystemUnlockingSettings>();
};
}  // namespace

TEST_F(Unlocks, ComeWithTheirLevelOrOnRequestAndStay) {
    const Heard<SystemsUpdatedEvent> updates;
    begin(2);
    EXPECT_TRUE(has(System::Store));
    EXPECT_FALSE(has(System::RewardWheel));
    EXPECT_EQ(updates.all.size(), 2u) << "one for the shop, and one for the loaded save";
    begin(3);
    EXPECT_TRUE(has(System::RewardWheel));

    EXPECT_EQ(get<SystemUnlockingService>().GetUnlockLevel(System::LTE), -1);
    const Heard<SaveGameEvent> saves;
    for (int i = 0; i < 2; ++i) publish(UnlockSystemEvent{System::LTE});
    ASSERT_EQ(saves.all.size(), 1u);
    EXPECT_EQ(saves.all[0].Source, "UnlockSystem LTE");
    begin(1);
    EXPECT_TRUE(has(System::LTE) && has(System::RewardWheel));
    get<SystemUnlockingService>().ToggleSystemUnlocks(System::LTE);
    EXPECT_FALSE(has(System::LTE));

    beginEvent();
    EXPECT_FALSE(has(System::RewardWheel)) << "an event has a list of its own";
}

TEST_F(Unlocks, AreHeldBackByTheSettingsOrTheBackend) {
    struct Backend : LivingObject, IRemoteFeatureLocks {
    } backend;
    game.scope.existing<Backend, IRemoteFeatureLocks>(backend);
    backend.RemoteLockedFeatures = {System::Store};
    table.AllSystemsForcedLocked = {System::RewardWheel};
    begin(3);
    EXPECT_FALSE(has(System::Store) || has(System::RewardWheel));
    get<SystemUnlockingService>().BlockRemoteLockingFeatures = true;
    EXPECT_TRUE(has(System::Store) && has(System::RewardWheel));
}

TEST_F(Unlocks, CanAllBeThereFromTheStart) {
    table.UnlockAllSystems = true;
    begin();
    begin();
    EXPECT_EQ(mainCampaign().SystemUnlockData->UnlockedSystems, enumValues<System>());
}
