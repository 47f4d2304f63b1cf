// Checks the content of all abilities. Without these tests, an error in it would only show in the game: the ability
// would hang, throw or show nothing.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <typeindex>

#include "abilities/ability_quarry.h"
#include "abilities/api/IAbilityService.h"
#include "abilities/displays/AnimationSignalListener.h"
#include "abilities/displays/DisplaySettings.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "localisation/LocManager.h"
#include "presentation/visuals/PooledCharacterModel.h"

TEST(AbilityContent, EachAbilityIsShownAsTheCollectionPromises) {
    const std::map<std::string, std::pair<std::string, std::string>> firstAndLast = {
        {"HappyGoLucky", {"x2", "x2.9"}}, {"Splash", {"20%", "38%"}},         {"ShardSmash", {"8s", "17s"}},
        {"TrickOrTreat", {"x1", "x2.8"}}, {"Haunt", {"10s", "28s"}},          {"Surprise", {"x1", "x3"}},
        {"SodaWave", {"45s", "2m 15s"}},  {"DragonsBreath", {"25%", "70%"}},  {"Matchmaker", {"2s", "11s"}},
        {"Friendship", {"15s", "42s"}},   {"Goad", {"1m", "3m 15s"}},         {"NervousPace", {"2m", "6m 30s"}},
        {"Blizzard", {"30s", "1m 24s"}},  {"GoodNightsSleep", {"5%", "14%"}}, {"SniffOut", {"5%", "14%"}}};
    AbilityQuarry game({});
    for (const auto& [name, values] : firstAndLast) {
        const BaseAbility& ability = AbilityQuarry::authored<BaseAbility>(name);
        EXPECT_EQ(ability.GetScalableDisplayValue(0), values.first) << name;
        EXPECT_EQ(ability.GetScalableDisplayValue(9), values.second) << name;
    }
    for (const BaseAbility* ability : game.service<GlobalElementRegister>().ForRegisteredAssetsOfType<BaseAbility>()) {
        for (const LocID text : {ability->Title, ability->Description, ability->ValueTitle})
            EXPECT_NE(LocManager::GetTextViaLocHashID(text), "") << ability->name();
        const bool isDuration =
            std::string_view("sm").find(ability->GetScalableDisplayValue(0).back()) != std::string::npos;
        EXPECT_EQ(bool(ability->ValueMeaning), isDuration) << ability->name() << ": nobody knows what 5s of damage are";
        std::string problem;
        EXPECT_NE(ContentFiles::find(ability->Icon, ".svg", problem), "") << problem;
    }
}

TEST(AbilityContent, EachUpgradeOfAWumbleGivesSomething) {
    AbilityQuarry game({});
    for (const auto* wumble : game.service<GlobalElementRegister>().ForRegisteredAssetsOfType<MetaWumbleData>()) {
        for (int level = 1; level < wumble->MaxLevel; ++level) {
            const auto grows = [level](const UnlockableAbility& slot) {
                return level == slot.UnlockLevel ||
                       slot.Ability->GetScalableDisplayValue(level) != slot.Ability->GetScalableDisplayValue(level - 1);
            };
            EXPECT_TRUE(std::ranges::any_of(wumble->Abilities, grows)) << wumble->name() << " to level " << level + 1;
        }
    }
}

TEST(AbilityContent, EachPreviewShowsTheHolder) {
    AbilityQuarry game({});
    for (const auto* wumble : game.service<GlobalElementRegister>().ForRegisteredAssetsOfType<MetaWumbleData>()) {
        for (const UnlockableAbility& slot : wumble->Abilities) {
            Json preview;
            ASSERT_TRUE(ContentFiles::readJson(slot.AbilityPreviewURL, preview));
            EXPECT_EQ(preview["vars"]["wumble"].asText(), wumble->CharacterVisualElement().CharacterModel.Address);
        }
    }
}

// An ability that cannot be activated logs an error, which fails the test.
TEST(AbilityContent, AllAbilitiesCanBeActivated) {
    AbilityQuarry game({{"all", 10}});
    size_t abilities = 0;
    for (const auto* wumble : GlobalElementRegister::AllAssetsOfType<MetaWumbleData>()) {
        if (!wumble->FoundInEvents) abilities += wumble->Abilities.size();
    }
    EXPECT_EQ(game.account().MainCampaignData->CurrentLevelState->AbilitySaveData->AbilitySaveData.size(), abilities);
}

// The game itself triggers abilities without `AutomaticTriggers`: only the first of each type that can trigger.
TEST(AbilityContent, NoAbilityKeepsAnotherFromTriggering) {
    AbilityQuarry game({});
    std::map<std::type_index, std::string> holders;
    for (const BaseAbility* ability : game.service<GlobalElementRegister>().ForRegisteredAssetsOfType<BaseAbility>()) {
        if (!ability->AutomaticTriggers.empty()) continue;
        const auto [first, isNew] = holders.emplace(typeid(*ability), ability->name());
        EXPECT_TRUE(isNew) << ability->name() << " may never trigger if the player also has " << first->second;
    }
}

TEST(AbilityContent, EachEntryOfADisplayNamesAWumbleAndItsAbility) {
    AbilityQuarry game({});
    const auto expectHeld = [&](ElementId holderId, ElementId abilityId = {}) {
        const auto* wumble = game.service<GlobalElementRegister>().TryGetElement<MetaWumbleData>(holderId);
        ASSERT_TRUE(wumble) << holderId.ToString();
        const auto isNamed = [&](const UnlockableAbility& each) {
            return !abilityId.IsValid() || each.Ability->Id == abilityId;
        };
        EXPECT_TRUE(std::ranges::any_of(wumble->Abilities, isNamed))
            << wumble->name() << " lacks " << abilityId.ToString();
    };
    ConfigService& config = game.service<ConfigService>();
    for (const auto& entry : config.NeedDynamicConfig<BasicFlyoutSettings>().Allocations)
        expectHeld(entry.HolderId, entry.AbilityId);
    for (const auto& entry : config.NeedDynamicConfig<DestinationPfxSettings>().HolderPfx)
        expectHeld(entry.HolderId, entry.AbilityId);
    for (const auto& entry : config.NeedDynamicConfig<BasicResolveHapticsSettings>()._specialisedAllocations)
        expectHeld(entry.HolderId, entry.AbilityId);
    for (const auto& entry : config.NeedDynamicConfig<ProjectilePfxSettings>().HolderPfx) expectHeld(entry.HolderId);
}

TEST(AbilityContent, EachWumblesCastSendsItsSignals) {
    AbilityQuarry game({});
    const auto& cast = game.service<ConfigService>().NeedDynamicConfig<BasicCastSequenceSettings>();
    for (const auto* wumble : game.service<GlobalElementRegister>().ForRegisteredAssetsOfType<MetaWumbleData>()) {
        PooledCharacterModel model(wumble->CharacterVisualElement(), game.service<Scope>());
        auto* receiver = model.Visual->GetReference<AnimatorEventReceiver>();
        ASSERT_TRUE(receiver) << wumble->name();
        const AnimationSignalListener signals(*receiver);
        model.Animator.TriggerAnimation(NameHash(cast.TriggerUseAnimatorProperty));
        game.wait(1.2);
        for (const auto& signal : {cast.ResolveResultsSignal, cast.PlayDisappearPFXSignal, cast.SequenceCompleteSignal})
            EXPECT_TRUE(signals.Heard(signal)) << wumble->name() << " lacks " << signal.name();
    }
}
