#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "tutorial/overlay/OverlayTypes.h"

class Animator;

// Shows the tutorial's hand at the position of the bot's finger.
class AutoPlayerInputSystemHand : public Component {
public:
    void TriggerHandGesture(HandGesture gesture);  // None hides the hand
    void SetHandPosition(Vec2 position);

protected:
    Ref<Animator> _animator;
    float _scale = 0.7f;
};

// The bot's finger. It simulates touches through the Pointer, for actions that only a touch can trigger. While the
// finger moves without pressing, it leaves the Pointer alone, so that a tester's touches still work. Positions are in
// screen pixels.
class AutoPlayerInputSystem : public LivingObject {
public:
    AutoPlayerInputSystem();

    Vec2 HandPosition() const { return _handPosition; }
    static Vec2 MidScreenPosition();

    // These functions move the hand at once. The game receives the touches in the next frame.

    void SetHandAtPosition(Vec2 position);
    void TapAtPosition(Vec2 position);  // the finger stays down
    void ReleaseAtPosition(Vec2 position);
    void Withdraw();  // stops any movement, lifts the finger and hides the hand

    // These functions move the hand gradually. A new move cancels the previous one, which then neither presses nor
    // releases.

    Task<bool> MoveHandToPositionOverTime(Vec2 target);  // returns false if the move was cancelled
    Task<> MoveHandToPositionOverTimeAndClick(Vec2 target);
    Task<> MoveHandToPositionOverTimeAndRelease(Vec2 target);

private:
    AutoPlayerInputSystemHand& Hand();
    void TellPointer();

    Inject<Scope> _scope;
    Ref<AutoPlayerInputSystemHand> _hand;
    Vec2 _handPosition;
    bool _isDown = false, _holdsPointer = false;
    std::optional<Vec2> _pressAt;  // a press that has not been sent to the Pointer yet
    int _moves = 0;
};
