#include <bit>
#include <utility>

#include "abilities/api/AbilityPopupMessages.h"
#include "app/feedback/AudioEventsInterpreter.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/PetOutfitMessages.h"
#include "core/application/ServiceUtilities.h"
#include "core/save/CurrencyMessages.h"
#include "events/api/BattlePassMessages.h"
#include "events/api/CoopRaceMessages.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "events/api/LeaderboardMessages.h"
#include "hud/api/HudMessages.h"
#include "level/api/BoxMessages.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PetMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "minigames/api/JubbleDropMessages.h"
#include "minigames/api/RevUvoduzuMessages.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/ChestMessages.h"
#include "rewards/api/ConsumableMessages.h"
#include "rewards/api/RewardWheelMessages.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/api/TreatBoxMessages.h"
#include "rewards/inventory/ItemCatalog.h"
#include "shop/api/ShopMessages.h"
#include "ui/api/PanelMessages.h"

// Maps messages to sound cues. If a message has several cues, they play in the order below.

static bool WasOrdinaryObstacleDestroyed(const ObstacleDestroyedEvent& message) {
    return message.PlayTransition && !message.IsAStructure();
}
static bool WasMagicObstacleDestroyed(const ObstacleDestroyedEvent& message) {
    return message.PlayTransition && message.Kind() == ObstacleKinds::MetaObstacle;
}
static bool WasIncomeGeneratorUnlocked(const ObstacleDestroyedEvent& message) {
    return message.Kind() == ObstacleKinds::IncomeGenerator;
}
static AudioParameters MagicObstacleType(const ObstacleDestroyedEvent& message) {
    return {
        {"MagicObstacleType", float(dynamic_cast<const MetaObstacleGridObject&>(*message.instance).MetaObstacleIndex)}};
}

static bool IsForCurrency(const SpawnBoxEvent& message) { return message.RewardType != RewardTypes::Worker; }
static bool IsNoStarterBuilding(const IncomeGeneratorResourceReadyEvent& message) {
    return !message.incomeGeneratorInstance->IsStarterBuilding;
}
static bool BeginsToOperate(const IncomeGeneratorStateChangedEvent& message) {
    using enum IncomeGeneratorStates;
    return message.newState != Locked && (message.oldState == Locked || message.oldState == Available) &&
           !message.incomeGeneratorInstance->IsStarterBuilding;
}
static bool CeasesToOperate(const IncomeGeneratorStateChangedEvent& message) {
    using enum IncomeGeneratorStates;
    return message.newState == Locked && message.oldState != Locked &&
           !message.incomeGeneratorInstance->IsStarterBuilding;
}

static bool Operates(const IncomeGeneratorLoadedEvent& message) {
    const IncomeGeneratorInstance& building = *message.incomeGeneratorInstance;
    return building.GeneratorState() != IncomeGeneratorStates::Locked && !building.IsStarterBuilding;
}

template <class Message>
static bool WillBeMerged(const Message& message) {
    return message.WillBeMerged;
}
template <class Message>
static bool WillNotBeMerged(const Message& message) {
    return !message.WillBeMerged;
}

template <class Message>
static AudioParameters Currency(const Message& message) {
    return {{"CurrencyType", float(message.CurrencyType)}};
}
// Returns the chest type as a sound parameter: its bit index in ChestTypes, or 0 if several types are combined.
template <class Message>
static AudioParameters Chest(const Message& message) {
    const unsigned type = unsigned(message.ChestType);
    const bool isOne = std::has_single_bit(type) && type <= unsigned(ChestTypes::DerizUrodoru);
    return {{"ChestType", float(isOne ? std::countr_zero(type) : 0)}};
}
template <class Message>
static AudioParameters MagicRarity(const Message& message) {
    return {{"MagicRarity", float(message.MetaWumbleRarityType)}};
}
static AudioParameters CardSwipe(const ChestOpeningCardSwipeEvent& message) {
    return {{"Rarity", float(message.Rarity)}, {"Sequence", float(message.Sequence)}};
}
static AudioParameters Score(const CoopRaceFillBarTickEvent& message) { return {{"Score", float(message.Score)}}; }

// Returns the archetype of the first item that has one, as a sound parameter.
static AudioParameters Consumable(const UIShowConsumableGainedPopupEvent& message) {
    ItemArchetype type = ItemArchetype::None;
    if (const auto* provider = ServiceUtilities::TryGetServiceItem<IActiveCatalogProvider>()) {
        for (int id : message.VariantIDs) {
            const BaseItemVariant* variant = provider->Catalog().TryGetVariant(id);
            if (variant && type == ItemArchetype::None) type = variant->Archetype();
        }
    }
    return {{"ConsumableType", float(type)}};
}

template <class Message>
void AudioEventsInterpreter::Play(std::string cue, bool (*when)(const Message&),
                                  AudioParameters (*with)(const Message&)) {
    const std::string* name = &_cues.emplace_back(std::move(cue));
    on([this, name, when, with](const Message& message) {
        if (!_isReadyToPlaySFX || (when && !when(message))) return;
        const AudioEventItem* item = FindCue(*name, typeName<Message>());
        if (item) _audioService->PlaySFX(item->SoundEvent, {}, with ? with(message) : AudioParameters());
    });
}

template <class... Messages>
void AudioEventsInterpreter::PlayNamesakes(const std::string& group) {
    (Play<Messages>(group + "." + typeName<Messages>()), ...);
}

template <class Start, class End>
AudioEventsInterpreter::LoopedCue& AudioEventsInterpreter::Loop(std::string cue, bool (*starts)(const Start&),
                                                                bool (*ends)(const End&)) {
    LoopedCue* loop = &_loopedCues.emplace_back(std::move(cue));
    on([this, loop, starts](const Start& message) {
        if (!starts || starts(message)) ForcePlayAudio(*loop, typeName<Start>());
    });
    on([this, loop, ends](const End& message) {
        if (!ends || ends(message)) ForceStopAudio(*loop, typeName<End>());
    });
    return *loop;
}

void AudioEventsInterpreter::BuildSFXList() {
    Play("Course.ObstacleDestroyed", WasOrdinaryObstacleDestroyed);
    Play("Course.MagicObstacleDestroyed", WasMagicObstacleDestroyed, MagicObstacleType);
    Play("Factory.FactoryUnblocked", WasIncomeGeneratorUnlocked);
    Play<SpawnLevelCurrencyEvent>("Course.SpawnedCurrencyFromDestroyedObstacle", nullptr, Currency);
    Play("Course.CurrencyBonusBoxReceived", IsForCurrency);
    Play<WorkerSpawnedEvent>("Course.WorkerRewardBoxReceived");
    Play<GiveBonusBoxRewardEvent>("Course.OpenedBonusBox");
    Play<SpawnLevelTreatBoxEvent>("TreatBoxes.SpawnedTreatBoxFromObstacle");
    Play<UITreatBoxAppliedEvent>("TreatBoxes.TreatBoxApplied");
    Play<UITreatBoxOpenedEvent>("TreatBoxes.TreatBoxOpened");

    Play<IncomeGeneratorUnlockedEvent>("Factory.FactoryPurchased");
    Play<IncomeGeneratorAutomatedEvent>("Factory.FactoryPurchased");
    Play<IncomeGeneratorUpgradedEvent>("Factory.FactoryUpgraded");
    Play<IncomeGeneratorUpgradeFailedEvent>("Factory.FactoryUpgradeFailed");
    Play("Factory.FactoryResourceReady", IsNoStarterBuilding);
    PlayNamesakes<IncomeGeneratorIncomeCritEvent>("Factory");

    Play<SpawnBoxEvent>("Workers.PurchasedWorker");
    Play<CannotSpawnWorkerEvent>("Workers.CannotSpawnWorker");
    Play<ReleaseWorkerEvent>("Workers.ReleasedWorkerFromBox");
    Play<WorkerPickedUpByPlayerEvent>("Workers.WorkerPickedUpByPlayer");
    Play<WorkerReleasedFromPlayerTouchEvent>("Workers.WorkerPutDownByPlayer", WillNotBeMerged);
    Play<WorkerReleasedFromPlayerTouchEvent>("Workers.WorkersMerged", WillBeMerged);
    PlayNamesakes<EggEvolutionStartedEvent, OnWorkerPatEvent>("Workers");

    Play<ReleaseDareDiriEvent>("DareDiris.ReleasedDareDiriFromBox");
    Play<DareDiriExplosionTargetSet>("DareDiris.DareDiriPreparedToExplode");
    Play<DareDiriPickedUpByPlayerEvent>("DareDiris.DareDiriPickedUpByPlayer");
    Play<DareDiriReleasedFromPlayerTouchEvent>("DareDiris.DareDiriPutDownByPlayer", WillNotBeMerged);
    Play<DareDiriReleasedFromPlayerTouchEvent>("DareDiris.DareDirisMerged", WillBeMerged);

    PlayNamesakes<JDCoinClaimSFXEvent, JDCoinDestroySFXEvent, JDCoinDropSFXEvent, JDCoinGiantSFXEvent,
                  JDCoinLaunchSFXEvent, JDCoinMissSFXEvent, JDCoinMultiplySFXEvent, JDGateBreakSFXEvent,
                  JDMysteryGateSFXEvent, JDRewardClaimSFXEvent, JDTimerCountingEvent, JDTimerGoEvent,
                  JDTriggerEndGameEvent, JDCartMoveSFXEvent>("MiniGames");
    Play<RevUvoduzu::JDTriggerEndGameEvent>("MiniGames.JDTriggerEndGameEvent");
    PlayNamesakes<MCCorrectGateSFXEvent, MCWrongGateSFXEvent, MCCrowdExpandSFXEvent>("MiniGames");
    Play<MCCrowdContractSFXEvent>("MiniGames.MCCrownContractSFXEvent");
    PlayNamesakes<MCFightStartSFXEvent, MCObstacleCollisionSFXEvent, MCWumblesEnterChestSFXEvent, MCConfettiSFXEvent>(
        "MiniGames");
    Play<MCFinishTextAppearSFXEvent>("MiniGames.MCFinishtextAppearSFXEvent");

    Play<UICurrencySpawnedEvent>("Currency.UICurrencySpawned", nullptr, Currency);
    Play<FlyoutSpriteReachedDestinationEvent>("Currency.CurrencyCollected", nullptr, Currency);

    Play<UIChestPopupChestSpawnedEvent>("UI.ChestSpawnedInChestPopup", nullptr, Chest);
    Play<UIChestPopupChestOpenedEvent>("UI.ChestOpenedByPlayer", nullptr, Chest);
    PlayNamesakes<ChestOpeningClosedEvent>("UI");
    Play<ChestOpeningCardSwipeEvent>("UI.UIChestOpeningCardSwipe", nullptr, CardSwipe);
    PlayNamesakes<WheelTickEvent, UICardPopupCardUpgradedEvent>("UI");
    Play<RewardWheelStartedEvent>("UI.WheelStartedEvent");
    Play<RewardWheelEndedEvent>("UI.WheelEndedEvent");
    PlayNamesakes<TimeSkipStartedEvent, TimeSkipTickEvent>("UI");
    Play<CardUpgradeTicksEvent>("UI.CardUpgradingTickEvent");
    Play<CardUpgradedUIEvent>("UI.CardUpgradedDuringChestEvent");
    Play<CardRewardSpecialParticleAudioEvent>("UI.CardUpgradedDuringChestEvent");
    Play<UICardPopupCardUpgradedEvent>("UI.CardUpgradedViaPurchaseEvent");
    Play<UIGemPurchaseEvent>("UI.GemPurchaseMadeEvent");
    Play<IAPPurchasedEvent>("UI.IAPPurchasedEvent");

    PlayNamesakes<OfferPurchasedEvent, LeaderboardClaimResultEvent, CoopRaceGroupClaimResultEvent,
                  CoopRaceStructureDestroyedEvent, CoopRaceObstacleFlyoutCollectedEvent, CoopRaceObstacleDestroyedEvent,
                  CoopRaceGroupRewardAvailableEvent>("UI");
    Play<CoopRaceFillBarTickEvent>("UI.CoopRaceFillBarTickEvent", nullptr, Score);
    PlayNamesakes<UIAudioTapEvent>("UI");
    Play<UIShowConsumableGainedPopupEvent>("UI.UIConsumableGainedEvent", nullptr, Consumable);
    PlayNamesakes<UIChainOfferClaimedEvent, UIChainOfferLockAnimatesEvent, UIChainOfferMovesToNewPositionEvent,
                  UIChainOfferOfferDisappearsEvent, UIChainOfferTapLockedOfferEvent,
                  UIChainOfferClaimedTickAppearsEvent>("UI");

    PlayNamesakes<DareDiriPrompt, BattlePassMeteorHit, BattlePassRewardsUnlocked, BattlePassProgressUpdateBlip>(
        "BattlePass");
    PlayNamesakes<PetWumbleActivatedAudioEvent, PetWumbleDeactivatedAudioEvent, JubbleBoneNewBoneFoundAudioEvent,
                  JubbleBoneRaceCheckpointIncrementedAudioEvent, JubbleBoneTimerPausedAudioEvent,
                  EvilWumbleDisappearingAudioEvent>("JubbleBoneRace");
    PlayNamesakes<PetUnlockAudioEvent, PetOutfitTooltipShownEvent>("PetOutfit");
    Play<MagicWumbleRevealAudioTriggerEvent>("MagicWumbles.MagicWumbleRevealAudioTriggerEvent", nullptr, MagicRarity);
    Play<MagicWumbleAbilityActivationAudioTriggerEvent>("MagicWumbles.PetOutfitTooltipShownEvent", nullptr,
                                                        MagicRarity);
}

void AudioEventsInterpreter::BuildLoopedAudioList() {
    LoopedCue& hovering =
        Loop<DareDiriHoveringOverApplicableTargetEvent, DareDiriStopHoveringOverApplicableTargetEvent>(
            "DareDiris.DareDiriHoveringOverTarget");
    on([this, loop = &hovering](const DareDiriExplodedOnTargetEvent&) {
        ForceStopAudio(*loop, typeName<DareDiriStopHoveringOverApplicableTargetEvent>());
    });
    LoopedCue& operating = Loop("Factory.FactoryOperatingLoop", BeginsToOperate, CeasesToOperate);
    on([this, loop = &operating](const IncomeGeneratorLoadedEvent& message) {
        if (Operates(message)) ForcePlayAudio(*loop, typeName<IncomeGeneratorLoadedEvent>());
    });
    Loop<RewardWheelStartedEvent, RewardWheelEndedEvent>("UI.WheelLoopingEvent");
}
