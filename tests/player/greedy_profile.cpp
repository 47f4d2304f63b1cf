// What the greedy player does, and in which order: see the table at the end. Above it stand the nodes that the game's
// bot lacks, and those that choose better than the bot's, since the levels' pace is measured with them.
#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/config/SerializedType.h"
#include "core/save/IPlayerDataService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "debug/autoplayer/nodes/BuildingNodes.h"
#include "debug/autoplayer/nodes/LevelNodes.h"
#include "engine/canvas/screen.h"
#include "engine/scene/scene.h"
#include "events/api/EventsPanelIds.h"
#include "events/api/ILTEFlags.h"
#include "events/battlepass/pass_player.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "hud/api/HudPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/gates/GateInstance.h"
#include "level/grid/LevelGridState.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "player/greedy_player.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/ui/card_player.h"
#include "rewards/ui/screen/reward_screen.h"

namespace {

template <class Node = AutoPlayerNode>
struct GreedyNode : Node {
    explicit GreedyNode(GreedyPlayer& player) : player(player), game(player.game) {}
    GreedyPlayer& player;
    Driver& game;
};

// It keeps the last gate shut where it is to stay, where flags are left, and where no level follows.
struct CarefulGateNode : GreedyNode<AutoPlayerNode_ActivateGate> {
    using GreedyNode::GreedyNode;
    bool CanExecuteNode() override {
        if (!AutoPlayerNode_ActivateGate::CanExecuteNode()) return false;
        return !_gate->IsFinalGate() || (player.leavesLevels && !lacksFlags() &&
                                         viewOverGate(game, _gate->IdPos(), "Marker").child("Ready")->active());
    }
    bool lacksFlags() const {
        const auto& flags = game.service<ILTEFlags>();
        return game.service<ActiveCampaign>().IsEvent() &&
               game.wallet(CurrencyTypes::Flag) < flags.GetTotalFlagInLevel() + flags.GetTotalFlagsInPreviousLevels();
    }
};

struct RichestFirstNode : GreedyNode<AutoPlayerBuildingNode> {
    using GreedyNode::GreedyNode;
    double Rank(const IncomeGeneratorInstance& building) const override { return building.GetInitialIncomePerSecond(); }
};

// The one that earns most; the others for the elixir of their milestones, once that costs next to nothing.
struct UpgradeNode : RichestFirstNode {
    using RichestFirstNode::RichestFirstNode;
    virtual double budget() const { return game.wallet(CurrencyTypes::Gold); }
    bool CanExecuteNode() override {
        gold = budget();
        bestRank = 0;
        for (int i = 0; i < _buildings->TotalIncomeGenerators(); ++i) {
            if ((*_buildings)[i].IsGeneratingIncome()) bestRank = std::max(bestRank, Rank((*_buildings)[i]));
        }
        return RichestFirstNode::CanExecuteNode();
    }
    bool Wants(const IncomeGeneratorInstance& building) const override {
        if (!building.IsGeneratingIncome()) return false;
        return Rank(building) == bestRank ? building.Upgrades.GetCostForUpgrades(1) <= gold
                                          : building.Upgrades.GetCostForMilestoneUpgrade() <= gold / 4;
    }
    void Act() override { _hands->Upgrade(*_building); }
    double gold = 0, bestRank = 0;
};

struct UpgradeCheaperThanAWorkerNode : UpgradeNode {
    using UpgradeNode::UpgradeNode;
    double budget() const override { return std::min(UpgradeNode::budget(), player.workers().GetNextWorkerCost()); }
};

// The strongest that has nothing to do gets the easiest place or, if none is free, that of somebody weaker.
struct DigAtTheEasiestNode : GreedyNode<> {
    using GreedyNode::GreedyNode;
    bool CanExecuteNode() override {
        const WorkerInstanceBase* weakest = nullptr;
        idle = {};
        const auto consider = [&](WorkerInstanceBase& worker) {
            if (worker.TargetPos()) {
                if (!weakest || worker.LevelIndex() < weakest->LevelIndex()) weakest = &worker;
            } else if (!idle || worker.LevelIndex() > idle->LevelIndex()) {
                idle = &worker;
            }
        };
        for (int i = 0; i < workers->TotalActiveWorkers(); ++i) consider((*workers)[i]);
        if (pets->IsPetWumbleActive()) consider((*pets)[0]);
        if (!idle) return false;
        if (const std::vector<WorkPosition> free = freePlaces(); !free.empty()) {
            place = std::ranges::min(free, {}, &WorkPosition::HealthLeft);
            return true;
        }
        if (!weakest || weakest->LevelIndex() >= idle->LevelIndex()) return false;
        place = {.ObstaclePos = *weakest->TargetPos(), .WorkPos = weakest->Pos()};
        return true;
    }
    std::vector<WorkPosition> freePlaces() const {
        auto places = obstacles->GetAllAvailableWorkPositions();
        std::erase_if(places, [&](const WorkPosition& each) {
            return each.WorkPos.z > grid->MaxOccupiedZ() || !grid->CheckSpawnPosition(each.WorkPos) ||
                   !obstacles->IsViableTargetAt(each.ObstaclePos);
        });
        return places;
    }
    void Act() override { _hands->Place(*idle, place.WorkPos, place.ObstaclePos); }
    Inject<LevelGridState> grid;
    Inject<ObstacleFactory> obstacles;
    Inject<PetWumbleFactory> pets;
    Inject<WorkerFactory> workers;
    Ref<WorkerInstanceBase> idle;
    WorkPosition place;
};

struct FreeChestNode : GreedyNode<> {
    using GreedyNode::GreedyNode;
    bool CanExecuteNode() override {
        return unlocks->CheckIsUnlocked(SystemUnlockingTypes::Store) && chests->GetFreeChestAmount() > 0;
    }
    void Act() override {
        openTabOf(game, "Shop");
        game.tap(TollmarkPanelIds::HUD, "FreeChest");
        game.tap(TollmarkPanelIds::POPUP_SHOP_FREECHEST_CLAIM, "Claim");
        tapThroughRewards(game);
        game.backToLevel();
    }
    Inject<FreeChestFactory> chests;
    Inject<SystemUnlockingService> unlocks;
};

// A tier at a time. The list has rows only where it is looked at, and what waits lies above.
struct PassTierNode : GreedyNode<> {
    using GreedyNode::GreedyNode;
    bool CanExecuteNode() override {
        return unlocks->CheckIsUnlocked(SystemUnlockingTypes::BattlePass) &&
               pass->BattlePassState() == BattlePassStates::Active && pass->Ladder().HasUnclaimedRewards(false) &&
               owesATier();
    }
    // Bonus stages count as unclaimed also for those who would have to pay for them.
    bool owesATier() const {
        return std::ranges::count(pass->Ladder().GetAllUnclaimedTiersAndRewards(), false,
                                  &BattlePassEntry::IsBonusEntry) > 0;
    }
    void Act() override {
        const PanelID screen = TollmarkPanelIds::POPUP_BATTLEPASS_MAIN;
        openPass(game);
        game.waitUntil("the pass takes touches", [&] { return !game.sees(screen, "Shield"); });
        const Vec2 middle = Screen::current().size() / 2;
        for (int swipes = 0; !claimButton(); ++swipes) {
            if (swipes == 50) game.fail("The pass owes something, and has no button for it");
            game.swipe(middle, {middle.x, middle.y * 0.7f}, 8);
            game.wait(1);
        }
        game.tap(*claimButton());
        tapThroughRewards(game);
        game.backToLevel();
    }
    SceneObject* claimButton() const {
        const std::vector<SceneObject*> buttons = game.pressables();
        const auto found = std::ranges::find(buttons, "Claim", &SceneObject::name);
        return found == buttons.end() ? nullptr : *found;
    }
    Inject<BattlePassService> pass;
    Inject<SystemUnlockingService> unlocks;
};

// Of a race that has ended. One that still runs pays at the last gate, and the pet's at every gate.
struct RacePrizeNode : GreedyNode<> {
    using GreedyNode::GreedyNode;
    bool CanExecuteNode() override { return race->RewardsClaimable() && race->HasRewardAvailable(); }
    void Act() override {
        game.tap(TollmarkPanelIds::HUD, "CoopRace");
        game.tap(TollmarkPanelIds::POPUP_COOP_RACE, "Claim");
        tapThroughRewards(game);
        game.backToLevel();
    }
    Inject<CoOpetitionRaceService> race;
};

template <class Node>
AutoPlayerNode* ownNode(GreedyPlayer& player) {
    return new Node(player);
}

auto botsNode(const char* name) {
    return [name](GreedyPlayer& player) {
        auto* node = SerializedType{ContentClass::find(name)}.TryCreateInstance<AutoPlayerNode>();
        if (!node) player.game.fail(format("There is no node {}", name));
        return node;
    };
}

}  // namespace

const std::vector<GreedyHabit>& greedyProfile() {
    static const std::vector<GreedyHabit> profile{
        {Deed::Activate, botsNode("AutoPlayerNode_ActivateBuilding")},
        {Deed::Automate, botsNode("AutoPlayerNode_AutomateBuilding")},
        {Deed::Collect, botsNode("AutoPlayerNode_CollectBuildingResource")},  // its button hides what lies behind
        {Deed::ClearBell, botsNode("AutoPlayerNode_RingBell")},
        {Deed::OpenGate, ownNode<CarefulGateNode>},
        {Deed::OpenBox, botsNode("AutoPlayerNode_OpenBox")},
        {Deed::PickUp, botsNode("AutoPlayerNode_CollectGroundLoot")},
        {Deed::PickUp, botsNode("AutoPlayerNode_OpenChest")},
        {Deed::PickUp, botsNode("AutoPlayerNode_OpenTreatBox")},
        {Deed::Merge, botsNode("AutoPlayerNode_MergeWorkers")},
        {Deed::Merge, botsNode("AutoPlayerNode_MergeWithPet")},
        {Deed::Dig, ownNode<DigAtTheEasiestNode>},
        {Deed::Bomb, botsNode("AutoPlayerNode_ThrowBomb")},
        {Deed::Upgrade, ownNode<UpgradeCheaperThanAWorkerNode>},
        {Deed::Hire, botsNode("AutoPlayerNode_PurchaseWorker")},
        {Deed::Upgrade, ownNode<UpgradeNode>},
        {Deed::UpgradeCard, botsNode("AutoPlayerNode_UpgradeCard")},
        {Deed::UpgradeWumble, botsNode("AutoPlayerNode_UpgradeWumble")},
        {Deed::Claim, ownNode<FreeChestNode>},
        {Deed::Claim, ownNode<PassTierNode>},
        {Deed::Claim, ownNode<RacePrizeNode>},
    };
    return profile;
}
