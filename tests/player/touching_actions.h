#pragma once
#include <string>

#include "debug/autoplayer/IAutoPlayerActions.h"
#include "presentation/input/GameStateService.h"

class Driver;

// Performs the auto-player's actions with a single simulated finger, as a person would. Each action runs frames until
// it is complete, so these functions must not be called from within a frame.
class TouchingActions : public IAutoPlayerActions {
public:
    explicit TouchingActions(Driver& game) : _game(game) {}

    bool leavesLevels = true;
    bool playsMiniGames = false;  // plays mini-games to win prizes, instead of just getting through them
    bool onlyTaps = false;        // sends workers to dig with a tap instead of a drag
    std::string inVain;           // the failed actions, one per line
    void expect(bool isDone, std::string_view deed);

    bool IsBusy() const override { return false; }
    bool CanHire() const override;
    bool CanOpen(const BoxInstance& box) const override;
    bool CanOpen(const GateInstance& gate) const override;

    void Hire() override;
    void Merge(WorkerInstanceBase& a, WorkerInstanceBase& b) override;
    void Place(WorkerInstanceBase& worker, GridVector cell, GridVector obstacle) override;
    void Activate(IncomeGeneratorInstance& building) override;
    void Throw(DareDiriInstance& bomb, const ObstacleInstance& target) override;
    void Collect(IncomeGeneratorInstance& building) override;
    void Upgrade(IncomeGeneratorInstance& building) override;
    void Automate(IncomeGeneratorInstance& building) override;
    void OpenGate(const GateInstance& gate) override;
    void OpenBox(const BoxInstance& box) override;
    void PickUp(LevelGenericModel& thing) override;
    void Ring(const MetaObstacleInstance& bell) override;
    void Upgrade(const CardInstance& card) override;
    void Upgrade(const MetaWumbleInstance& wumble) override;
    void PickBlossom(GridVector cell) override;
    void ClaimFreeChest() override;
    void ClaimRacePrize() override;
    void Claim(const UnclaimedTier& tier) override;
    void Follow(FTUETarget* target) override;

protected:
    GameStateInteractionHolder _undisturbed;  // prevents popups from opening by themselves during an action

private:
    void drag(const Ref<WorkerInstanceBase>& worker, GridVector to);
    void leaveLevel();

    Driver& _game;
};
