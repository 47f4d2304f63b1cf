#pragma once
#include "tutorial/steps/FTUEStep.h"

// Gives the player something, and waits for a frame, so that the interface can show it. Most gifts are given only once,
// even if the section is cut short.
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
