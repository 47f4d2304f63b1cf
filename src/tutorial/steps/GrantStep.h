#pragma once
#include "tutorial/steps/FTUEStep.h"

// The base class of steps that give the player something. Waits one frame afterwards, so that the UI can update. Most
// gifts are given only once, even if the section is interrupted and runs again.
class GrantStep : public FTUEStep {
public:
    bool IsGift() const final { return true; }
    void ForceResolveStep(bool hasBegun) override {
        if (!hasBegun) Give();
    }

protected:
    virtual void Give() = 0;
    Task<> Run() override {
        Give();
        co_await nextFrame();
    }
};
