#pragma once
#include <string>

#include "debug/autoplayer/IAutoPlayerActions.h"
#include "presentation/input/GameStateService.h"

class Driver;

// Does what nodes decide with one finger, as a person must. Each deed runs frames until it is done, so this is used
// between frames only.
class TouchingActions : public IAutoPlayerActions {
public:
    explicit TouchingActions(Driver& game) : _game(game) {}

    bool leavesLevels = true;
    bool playsMiniGames = false;  // for their prizes; else it only gets through
    bool onlyTaps = false;        // also workers that are to dig
    std::string inVain;           // touches that did not do what they were for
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
    GameStateInteractionHolder _undisturbed;  // nothing comes unasked during a deed

private:
    void drag(const Ref<WorkerInstanceBase>& worker, GridVector to);
    void leaveLevel();

    Driver& _game;
};
