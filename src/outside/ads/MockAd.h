#pragma once
#include "engine/scene/scene.h"

// Stands for an advertisement on the screen. It is open while its object is switched on.
class MockAd : public Component {
public:
    bool IsOpen() const { return object().active(); }
    void OpenAd() { OnAdOpened(); }
    Event<> OnAdClosed;

protected:
    virtual void OnAdOpened() { object().setActive(true); }
    void CloseAd();
};

class MockBannerAd : public MockAd {
public:
    using MockAd::CloseAd;
};

// An advertisement that counts down after it is opened. The countdown stands still while the window is minimised.
class TimedMockAd : public MockAd {
protected:
    void OnAdOpened() override;
    void Update() override;
    virtual void OnTimerElapsed() {}

    float TimerDuration() const { return _timerDuration; }
    float SecondsRemaining() const { return _secondsRemaining; }
    bool TimerElapsed() const { return _secondsRemaining <= 0; }

    float _timerDuration = 5;

private:
    float _secondsRemaining = 0;
};
