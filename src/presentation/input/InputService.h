#pragma once
#include "core/types/LevelObjectTypes.h"
#include "engine/base/scope.h"
#include "engine/math/math.h"
#include "presentation/api/InputBlocks.h"

class ConfigService;
class ICameraInputProvider;
class IDraggable;
class ITouchable;
struct InputSettings;

// Tells the touchable things of the world about the finger. Scrolls the world when the finger meets no such thing, or
// moves on from a thing that it cannot drag.
class InputService : public LivingObject, public Tickable {
public:
    InputService();
    void Tick() override;

    // These count who blocks touches of the world, buttons of the interface, and the scrolling of the world. A block
    // lasts as long as its holder, such as InputBlockerHolder(*InputService::BlockMapScroll).
    static inline PerGame<InputBlockerCount> BlockTouchInputs, BlockButtonInputs, BlockMapScroll;
    static InputBlockerHolder GetInputBlockerHolder() { return InputBlockerHolder(*BlockTouchInputs); }
    static void EndAllBlocks();  // ends the blocks of touches and buttons; their holders no longer count

    // Returns whether a tap may act now. Buttons ask this before they act.
    static bool CanTap(bool ignoreTouch = false, bool ignoreButtons = false,
                       WorldSpaceTouchableTypes touchInput = WorldSpaceTouchableTypes::UI);

    // Returns the kinds of things that may be touched: those that are in all masks on the stack.
    static WorldSpaceTouchableTypes AllowedTouchableTypes();
    static void PushTouchableType(WorldSpaceTouchableTypes type);
    static void PopTouchableStack();
    static inline PerGame<Ref<ITouchable>> PriorityTouchable;  // if there is one, the finger finds nothing else
    static bool HoldsTouchable() { return bool(*_currentlyInteractingTouchable); }  // whether the finger holds a thing
    static void ClearCurrentInteractingTouchable();                                 // forgets what the finger holds

    // Called in each frame of a scroll: with how far the world lags behind the finger along z or, when the world rolls
    // by itself, with how fast it rolls.
    static inline PerGame<Event<float>> OnVerticalScrollInput;
    static inline PerGame<bool> CameraScrolling;
    static void StopRolling() { *_inertia = 0; }
    static bool IsRolling() { return *_inertia != 0; }

    // Returns what a finger at this point may touch of the level: nothing where it presses a button of the interface.
    // With `isSeenThrough`, a panel that is just leaving is not in the way.
    WorldSpaceTouchableTypes LeftByInterface(Vec2 point, bool isSeenThrough = false) const;
    Ray GetSearchRay() const;
    // Returns the thing of these types that the ray touches; null if there is none, or none that may be touched.
    ITouchable* SearchForTargetTouchable(const Ray& searchRay,
                                         WorldSpaceTouchableTypes types = WorldSpaceTouchableTypes::All) const;

private:
    bool IsOnSmallThing(Vec2 point) const;
    ITouchable* SearchAmong(WorldSpaceTouchableTypes types, bool isThroughOthers, Ray ray) const;
    void FollowFinger();
    void WaitForTheWorld(const Ray& ray);
    void Press();
    void Hold();
    void Follow(const Ray& ray);
    void Release();
    void LetGo(const Ray& ray);
    void Swipe(const Ray& ray);
    void SetTouched(ITouchable* touchable, const Ray& ray);
    void StartAt(const Ray& ray);
    void RollOn(float inertia);

    static inline PerGame<float> _inertia = 0;
    static inline PerGame<Ref<ITouchable>> _currentlyInteractingTouchable;
    static inline PerGame<std::vector<WorldSpaceTouchableTypes>> _touchableTypesStack;

    Inject<ICameraInputProvider> _cameraInputProvider;
    Inject<ConfigService> _configService;
    const InputSettings& _settings;
    // The places on the ground that the finger has touched, and the last ray that led there.
    Vec3 _startTouchPos, _lastFrameTouchPos, _currentTouchPos;
    Ray _lastRay;
    Ref<IDraggable> _awaited;
    Ray _awaitedAt;
    bool _isTap = true;  // whether the present touch can still be a tap
    bool _pressesButton = false;
};

// Blocks both touches and buttons for as long as this object exists, so that the player only watches.
struct TempBlockInput {
    static inline PerGame<InputBlockerCount> Count;
    InputBlockerHolder Touches{*InputService::BlockTouchInputs}, Buttons{*InputService::BlockButtonInputs}, Own{*Count};
};
