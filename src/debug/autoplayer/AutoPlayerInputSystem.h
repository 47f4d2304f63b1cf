#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "tutorial/overlay/OverlayTypes.h"

class Animator;

// Shows the tutorial's mitten where the bot's finger is.
class AutoPlayerInputSystemHand : public Component {
public:
    void TriggerHandGesture(HandGesture gesture);  // None hides the hand
    void SetHandPosition(Vec2 position);

protected:
    Ref<Animator> _animator;
    float _scale = 0.7f;
};

// The bot's own finger, for what only a touch can do. It presses through the Pointer, as a real finger does. While it
// only moves, it leaves the Pointer alone, so that a tester's touches go on working. Positions are pixels of the
// screen.
class AutoPlayerInputSystem : public LivingObject {
public:
    AutoPlayerInputSystem();

    Vec2 HandPosition() const { return _handPosition; }
    static Vec2 MidScreenPosition();

    // These functions take effect in the game with the next frame.
    void SetHandAtPosition(Vec2 position);
    void TapAtPosition(Vec2 position);  // the finger stays down
    void ReleaseAtPosition(Vec2 position);
    void Withdraw();  // ends a move, lets go, and hides the hand

    // A new move ends the move before it, wherever the hand is; the earlier move then presses and releases nothing.
    Task<bool> MoveHandToPositionOverTime(Vec2 target);  // returns whether the hand has arrived
    Task<> MoveHandToPositionOverTimeAndClick(Vec2 target);
    Task<> MoveHandToPositionOverTimeAndRelease(Vec2 target);

private:
    AutoPlayerInputSystemHand& Hand();
    void TellPointer();

    Inject<Scope> _scope;
    Ref<AutoPlayerInputSystemHand> _hand;
    Vec2 _handPosition;
    bool _isDown = false, _holdsPointer = false;
    std::optional<Vec2> _pressAt;  // a press that the Pointer has not been told of yet
    int _moves = 0;
};
