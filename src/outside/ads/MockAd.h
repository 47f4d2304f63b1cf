#pragma once
#include "engine/scene/scene.h"

// Base class of mock ads. An ad is open while its object is active.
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

// A mock ad with a countdown, which starts when the ad opens. The countdown pauses while the window is minimised.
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
