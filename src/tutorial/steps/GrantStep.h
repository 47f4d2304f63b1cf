#pragma once
#include "tutorial/steps/FTUEStep.h"

// Gives the player something, and lets a frame pass in which everybody who shows it can catch up. Most gifts are given
// once, even if the section is cut short.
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
