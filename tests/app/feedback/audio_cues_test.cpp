#include <algorithm>

#include "abilities/api/AbilityPopupMessages.h"
#include "ads/api/AdMessages.h"
#include "ads/without_ads.h"
#include "app/api/GameModeMessages.h"
#include "app/feedback/AudioEventsInterpreter.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/PetOutfitMessages.h"
#include "core/application/ApplicationService.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "events/api/CoopRaceMessages.h"
#include "hud/api/HudMessages.h"
#include "level/api/BoxMessages.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/gates/CheckPointStatService.h"
#include "level/level_game.h"
#include "minigames/api/JubbleDropMessages.h"
#include "minigames/api/RevUvoduzuMessages.h"
#include "presentation/audio/CampaignAudioSettings.h"
#include "presentation/audio/audio_game.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/ChestMessages.h"
#include "rewards/api/ConsumableMessages.h"
#include "rewards/api/RewardWheelMessages.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/inventory/ItemCatalog.h"
#include "ui/api/PanelMessages.h"
#include "ui/api/SettingsMessages.h"

struct StillClock : LivingObject, ITimeService {
    void AddBatchTick(const Callback<>&) override {}
    void RemoveBatchTick(const Callback<>&) override {}
    void StopTickOnUpdate() override {}
    double SecondsSinceLastFrame() const override { return 0; }
};

// Adds the services that audio cues need, apart from the sound system.
static void addServices(Scope& scope) {
    scope.service<StillClock, ITimeService>();
    scope.service<ActiveCampaign>();
    scope.service<ConfigService>();
    scope.service<ApplicationService, IApplicationService>();
    scope.service<GameStateService>();
    scope.eager<AudioEventsInterpreter>();
    scope.build();
}

// No cue has a sound here, so the log contains the name of each cue that is requested.
struct SilentCues : AudioTest {
    explicit SilentCues(const std::string& cues = "[]", const std::string& moreEvents = "")
        : AudioTest(
              R"(["bus:/Music", "bus:/SFX"])",
              R"({"type": "AudioConfig", "musicEvents": [{"musicEvent": "event:/Hum"}], "audioEvents": )" + cues + "}",
              moreEvents) {
        addServices(scope);
        start();
    }
    void openGate() {
        publish(SaveDataLoadedEvent());
        game.run(0.6);
    }
    std::string cues() {
        std::string cues, rest = LogRecorder::text();
        for (size_t at; (at = rest.find("But AudioEvent: \"")) != rest.npos;) {
            rest = rest.substr(at + 17);
            cues += (cues.empty() ? "" : " ") + rest.substr(0, rest.find('"'));
        }
        LogRecorder::text().clear();
        return cues;
    }
};

TEST_F(SilentCues, FollowFromMessages) {
    openGate();
    static const ObstacleGridObject sweet;
    static const GateGridObject gate;
    static const IncomeGeneratorGridObject factory;
    static const MetaObstacleGridObject magic;
    const auto broken = [](const ObstacleGridObject& what, bool seen) {
        publish(ObstacleDestroyedEvent{.instance = &what, .PlayTransition = seen});
    };
    const struct {
        const char* cues;
        Callback<> say;
    } cases[] = {
        {"Course.ObstacleDestroyed", {Life::always(), [=] { broken(sweet, true); }}},
        {"", {Life::always(), [=] { broken(sweet, false); }}},
        {"", {Life::always(), [=] { broken(gate, true); }}},
        {"Factory.FactoryUnblocked", {Life::always(), [=] { broken(factory, true); }}},
        {"Factory.FactoryUnblocked", {Life::always(), [=] { broken(factory, false); }}},
        {"Course.ObstacleDestroyed Course.MagicObstacleDestroyed", {Life::always(), [=] { broken(magic, true); }}},
        {"", {Life::always(), [=] { broken(magic, false); }}},
        {"Workers.WorkerPutDownByPlayer",
         {Life::always(), [] { publish(WorkerReleasedFromPlayerTouchEvent{.WillBeMerged = false}); }}},
        {"Workers.WorkersMerged",
         {Life::always(), [] { publish(WorkerReleasedFromPlayerTouchEvent{.WillBeMerged = true}); }}},
        {"DareDiris.DareDiriPutDownByPlayer",
         {Life::always(), [] { publish(DareDiriReleasedFromPlayerTouchEvent{.WillBeMerged = false}); }}},
        {"DareDiris.DareDirisMerged",
         {Life::always(), [] { publish(DareDiriReleasedFromPlayerTouchEvent{.WillBeMerged = true}); }}},
        {"Workers.PurchasedWorker",
         {Life::always(), [] { publish(SpawnBoxEvent{.RewardType = RewardTypes::Worker}); }}},
        {"Course.CurrencyBonusBoxReceived Workers.PurchasedWorker",
         {Life::always(), [] { publish(SpawnBoxEvent{.RewardType = RewardTypes::DirectCurrency}); }}},
        {"UI.UICardPopupCardUpgradedEvent UI.CardUpgradedViaPurchaseEvent",
         {Life::always(), [] { publish(UICardPopupCardUpgradedEvent()); }}},
        {"MiniGames.JDTriggerEndGameEvent", {Life::always(), [] { publish(JDTriggerEndGameEvent()); }}},
        {"MiniGames.JDTriggerEndGameEvent", {Life::always(), [] { publish(RevUvoduzu::JDTriggerEndGameEvent()); }}},
        {"PetOutfit.PetOutfitTooltipShownEvent", {Life::always(), [] { publish(PetOutfitTooltipShownEvent()); }}},
        {"MagicWumbles.PetOutfitTooltipShownEvent",
         {Life::always(), [] { publish(MagicWumbleAbilityActivationAudioTriggerEvent()); }}},
    };
    for (size_t i = 0; i < std::size(cases); ++i) {
        cases[i].say();
        EXPECT_EQ(cues(), cases[i].cues) << "case " << i;
    }
    publish(AudioSystemReadyEvent());
    publish(UIAudioTapEvent());
    EXPECT_EQ(cues(), "UI.UIAudioTapEvent") << "more sounds do not double the cues";
}

TEST_F(SilentCues, WaitUntilTheSaveIsThereButLoopsDoNot) {
    publish(UIAudioTapEvent());
    publish(SaveDataLoadedEvent());
    game.run(0.4);
    publish(UIAudioTapEvent());
    EXPECT_EQ(cues(), "");
    publish(RewardWheelStartedEvent());
    EXPECT_EQ(cues(), "UI.WheelLoopingEvent");
    game.run(0.2);
    publish(UIAudioTapEvent());
    EXPECT_EQ(cues(), "UI.UIAudioTapEvent");
}

static const std::string soundingCues = R"([
    {"TypeName": "DareDiris.DareDiriHoveringOverTarget", "SoundEvent": "event:/Wind"},
    {"TypeName": "UI.ChestOpenedByPlayer", "SoundEvent": "event:/Chest"},
    {"TypeName": "UI.UIConsumableGainedEvent", "SoundEvent": "event:/Item"},
    {"TypeName": "Workers.PurchasedWorker", "SoundEvent": "event:/Bell"},
    {"TypeName": "Workers.ReleasedWorkerFromBox", "SoundEvent": "event:/Bell"},
    {"TypeName": "Workers.WorkerAssignedToObstacle", "SoundEvent": "event:/Bell"},
    {"TypeName": "Workers.WorkerPickedUpByPlayer", "SoundEvent": "event:/Bell"},
    {"TypeName": "Workers.WorkersMerged", "SoundEvent": "event:/Bell"}])";
// The first sound is only audible for the last chest type, the second one for time skips.
static const std::string events = R"(,
    "event:/Chest": {"follow": {"ChestType": {"volume": [[12, 0], [13, 1]]}},
                     "sounds": [{"bar": 0.3, "notes": {"pipe": "c5"}}]},
    "event:/Item": {"follow": {"ConsumableType": {"volume": [[0, 0], [1, 1]]}},
                    "sounds": [{"bar": 0.3, "notes": {"pipe": "c5"}}]})";

struct Cues : SilentCues {
    Cues() : SilentCues(soundingCues, events) {}
    ~Cues() override { EXPECT_EQ(log.text(), ""); }
};

TEST_F(Cues, ALoopEndsWithEitherOfItsMessages) {
    publish(DareDiriHoveringOverApplicableTargetEvent());
    EXPECT_TRUE(audio().IsAudioPlaying("event:/Wind"));
    publish(DareDiriExplodedOnTargetEvent());
    EXPECT_FALSE(audio().IsAudioPlaying("event:/Wind"));
    game.run(0.1);
    publish(DareDiriHoveringOverApplicableTargetEvent());
    publish(DareDiriStopHoveringOverApplicableTargetEvent());
    EXPECT_FALSE(audio().IsAudioPlaying("event:/Wind"));
}

TEST_F(Cues, TellTheirSoundsMore) {
    audio().SetMusicVolume(0);
    openGate();
    const auto isHeard = [&](const auto& message) {
        publish(message);
        const bool heard = loudness() > 0.01f;
        game.run(2);
        return heard;
    };
    EXPECT_TRUE(isHeard(UIChestPopupChestOpenedEvent{ChestTypes::DerizUrodoru}));
    EXPECT_FALSE(isHeard(UIChestPopupChestOpenedEvent{ChestTypes::MagicWumbleLarge}));
    EXPECT_FALSE(isHeard(UIChestPopupChestOpenedEvent{ChestTypes::DerizUrodoru | ChestTypes::Wooden}));

    struct Item : BaseItemVariant {
        ItemArchetype archetype;
        Item(int id, ItemArchetype a) : archetype(a) { Id = id; }
        ItemArchetype Archetype() const override { return archetype; }
        int MaxUsageCount() const override { return 1; }
        ItemMetric Metric() const override { return ItemMetric::None; }
    } plain{7, ItemArchetype::None}, skip{8, ItemArchetype::TimeSkip};
    struct Provider : LivingObject, IActiveCatalogProvider {
        ItemCatalog catalog;
        explicit Provider(ItemCatalog c) : catalog(std::move(c)) {}
        const ItemCatalog& Catalog() const override { return catalog; }
    } provider{ItemCatalog({&plain, &skip})};
    const UIShowConsumableGainedPopupEvent gained({7, 5, 8}, {1, 1, 1});
    EXPECT_FALSE(isHeard(gained)) << "there is no level";
    Scope level("Level", &scope);
    level.existing<Provider, IActiveCatalogProvider>(provider);
    ServiceUtilities::SetupScopedProvider(level);
    EXPECT_TRUE(isHeard(gained));
    EXPECT_FALSE(isHeard(UIShowConsumableGainedPopupEvent(7, 1)));
}

TEST_F(Cues, SoundsKnowWhatIsPlayed) {
    audio().SetMusicVolume(0);
    sound.loadBank("more", R"({
        "parameters": {"GameState": 0, "GlobalLTEState": ["Default", "Fair"], "GlobalPetOutfitID": ["Default", "Pirate"]},
        "events": {"event:/Ship": {"sounds": [{
            "when": {"GameState": 8, "GlobalLTEState": "Fair", "GlobalPetOutfitID": "Pirate"},
            "bar": 0.1, "notes": {"pipe": "c5"}}]}}})");
    game.run(0.1);
    const auto isHeard = [&] {
        audio().PlaySFX("event:/Ship");
        return loudness() > 0.01f;
    };
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::Store});
    publish(NewPetOutfitSelectedEvent{.PetOutfitAudioID = "Pirate"});
    CampaignAudioSettings likeTheFair;
    likeTheFair.AudioLTEID = "Fair";
    scope.get<ConfigService>().AddDynamicScriptables({likeTheFair}, "Carnival");
    for (const char* campaign : {"Default", "Carnival", "Fair"}) {
        scope.get<ActiveCampaign>().SetNextId(campaign);
        scope.get<ActiveCampaign>().ActivateNext();
        publish(LevelStartedEvent());
        EXPECT_EQ(isHeard(), std::string_view(campaign) != "Default") << campaign;
    }
    publish(UpdateGameStateEvent{.ReturnToLastState = true});
    EXPECT_FALSE(isHeard());
}

TEST_F(Cues, APopupLeavesAMiniGameItsMusic) {
    audio().SetMusicVolume(0);
    sound.loadBank("more", R"({
        "parameters": {"GameState": 0, "MusicPlace": ["MainGameplay", "MiniGame_JubbleDrop"]},
        "events": {"event:/Fair": {"sounds": [
            {"when": {"MusicPlace": "MiniGame_JubbleDrop"}, "bar": 0.1, "notes": {"pipe": "c5"}}]}}})");
    game.run(0.1);
    using enum GameStateTypes;
    const std::pair<GameStateTypes, bool> steps[] = {
        {MainGameplay, false}, {MiniGame_JubbleDrop, true}, {GenericWithCurrencyUI, true}, {MainGameplay, false}};
    for (const auto& [state, isHeard] : steps) {
        publish(UpdateGameStateEvent{.GameState = state});
        audio().PlaySFX("event:/Fair");
        EXPECT_EQ(loudness() > 0.01f, isHeard) << enumName(state);
    }
}

TEST_F(Cues, SoundComesBackAfterEveryAdvertisement) {
    for (const bool hasReward : {true, false}) {
        EXPECT_GT(loudness(), 0.01f);
        publish(OnAdStartedEvent());
        EXPECT_LT(loudness(), 0.001f);
        if (hasReward) {
            publish(OnAdFinishedEvent());
        } else {
            scope.get<IApplicationService>().OnApplicationCatchUp();
        }
    }
    EXPECT_GT(loudness(), 0.01f);
}

TEST_F(Cues, ANewVolumeIsHeardNowAndThen) {
    publish(SettingsUpdatedEvent{.MusicVol = 0.f});
    EXPECT_LT(loudness(), 0.001f) << "music needs no example";
    publish(SettingsUpdatedEvent{.SFXVol = 0.9f});
    EXPECT_GT(loudness(), 0.01f);
    sound.bus("bus:/SFX").stopAll(SoundStop::AtOnce);
    publish(SettingsUpdatedEvent{.SFXVol = 0.8f});
    EXPECT_LT(loudness(), 0.001f);
    EXPECT_FLOAT_EQ(audio().SFXVolume(), 0.8f);
    EXPECT_FLOAT_EQ(audio().AmbienceVolume(), 0.8f);
    EXPECT_EQ(audio().MusicVolume(), 0);
    game.run(0.2);
    publish(SettingsUpdatedEvent{.SFXVol = 0.7f});
    EXPECT_GT(loudness(), 0.01f);
}

// The game's real sounds, and a level with a starter building and a second building.
struct LevelCues : testing::Test {
    TemporaryFolder data;
    LogRecorder log;
    ServicesGame game{data};
    Scope& scope = game.scope;
    FakeHttp fake;
    HttpClient http{fake};
    ContentDownloader files{http, data.path() + "/content"};
    SoundSystem sound{SoundOutput::Silence};
    Scope level{"Level", &scope};
    IncomeGeneratorInstance *starter = nullptr, *bakery = nullptr;

    LevelCues() {
        scope.get<ConfigService>().AddDynamicScriptables(
            {Asset<AllIncomeGeneratorSettings>("settings/level/IncomeGenerators")}, ConfigService::DEFAULT_ID);
        scope.existing(files);
        scope.existing(sound);
        scope.service<AddressableGroupDownloader>();
        scope.service<AudioService>();
        scope.service<AudioEventsInterpreter>();
        scope.get<AudioEventsInterpreter>();
        game.game.run(1);
        LogRecorder::text().clear();  // ignores what the login has logged
        const Asset<CampaignAudioSettings> campaign("settings/presentation/CampaignAudio");
        run(audio().ManualStart(campaign->AddressableGroup, campaign->AddressableLabel, false));
        game.game.run(1);
        publish(SaveDataLoadedEvent());
        game.game.run(0.6);

        level.service<CheckPointStatService>();
        level.service<NoIncomeBoosts, IIncomeBoostsService>();
        level.service<SystemUnlockingService>();
        level.service<TreatBoxService>();
        level.service<TestCards, ICardInfo>();
        level.service<IncomeGeneratorFactory>();
        auto& factory = level.get<IncomeGeneratorFactory>();
        IncomeGeneratorGridObject record;
        record.IncomeGeneratorSettingsAddress = "Fudge";
        bakery = factory.CreateInstance(record);
        starter = &factory.InitStartingBuilding();
    }
    ~LevelCues() override { EXPECT_EQ(log.text(), ""); }
    AudioService& audio() { return scope.get<AudioService>(); }

    template <class... Messages>
    void say() {
        (publish(Messages()), ...);
        game.game.run(5);  // there are not enough voices for all sounds at once
    }
};

TEST_F(LevelCues, FactoriesShareOneLoop) {
    using enum IncomeGeneratorStates;
    const struct {
        IncomeGeneratorInstance* who;
        IncomeGeneratorStates from, to;
        bool isHeard;
    } steps[] = {{bakery, Locked, Available, true},   {bakery, Available, Locked, false},
                 {starter, Available, Active, false}, {bakery, Available, Active, true},
                 {starter, Active, Locked, true},     {bakery, Active, Automated, true},
                 {bakery, Automated, Locked, false},  {bakery, Active, ManualCollectable, false}};
    for (const auto& step : steps) {
        publish(IncomeGeneratorStateChangedEvent{step.who, step.from, step.to});
        game.game.run(0.1);
        EXPECT_EQ(bool(audio().IsAudioPlaying("event:/Factory/Running")), step.isHeard)
            << enumName(step.from) << " " << enumName(step.to);
    }
    for (int levels = 0; levels < 2; ++levels) {
        publish(IncomeGeneratorStateChangedEvent{bakery, Available, Active});
        game.game.run(0.1);
        EXPECT_TRUE(audio().IsAudioPlaying("event:/Factory/Running"));
        say<ActiveScopeDisposedEvent>();
        EXPECT_FALSE(audio().IsAudioPlaying("event:/Factory/Running")) << "it ends with its level";
    }
}

TEST_F(LevelCues, TheStarterBuildingIsReadyInSilence) {
    const SoundId ready = audio().Config().GetAudioEvent("Factory.FactoryResourceReady")->SoundEvent;
    publish(IncomeGeneratorResourceReadyEvent{starter});
    EXPECT_TRUE(audio().PlayLoopedAudio(ready, true));
    game.game.run(0.1);
    publish(IncomeGeneratorResourceReadyEvent{bakery});
    EXPECT_FALSE(audio().PlayLoopedAudio(ready, true)) << "it has just begun, and is not repeated at once";
}

TEST_F(LevelCues, EachHasASound) {
    const std::vector<std::string> cues = scope.get<AudioEventsInterpreter>().Cues();
    EXPECT_EQ(std::ranges::count(cues, "UI.IAPPurchasedEvent"), 1) << "those of messages are there";
    for (const std::string& cue : cues) EXPECT_TRUE(audio().Config().GetAudioEvent(cue)) << cue;
}

// A message that sets a parameter unknown to its sound logs a warning, which fails the test.
TEST_F(LevelCues, SoundsKnowWhatTheyAreTold) {
    const MetaObstacleGridObject magic;
    publish(ObstacleDestroyedEvent{.instance = &magic, .PlayTransition = true});
    say<SpawnLevelCurrencyEvent, UICurrencySpawnedEvent, FlyoutSpriteReachedDestinationEvent,
        UIChestPopupChestSpawnedEvent, UIChestPopupChestOpenedEvent, ChestOpeningCardSwipeEvent,
        CoopRaceFillBarTickEvent, UIShowConsumableGainedPopupEvent, MagicWumbleRevealAudioTriggerEvent,
        MagicWumbleAbilityActivationAudioTriggerEvent, LevelStartedEvent, GameStateUpdatedEvent>();
}
