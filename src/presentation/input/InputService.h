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

// Brings the finger to the touchable things of the world, and scrolls the world where it meets none, or moves on from
// one that it cannot drag.
class InputService : public Living, public Tickable {
public:
    InputService();
    void Tick() override;

    // How many hold back touches of the world, buttons of the interface, and the scrolling of the world, each for as
    // long as it keeps an InputBlockerHolder(*InputService::BlockMapScroll).
    static inline PerGame<BlockCount> BlockTouchInputs, BlockButtonInputs, BlockMapScroll;
    static InputBlockerHolder GetInputBlockerHolder() { return InputBlockerHolder(*BlockTouchInputs); }
    static void EndAllBlocks();  // of touches and buttons; their holders give nothing back any more

    // Buttons ask this before they act.
    static bool CanTap(bool ignoreTouch = false, bool ignoreButtons = false,
                       WorldSpaceTouchableTypes touchInput = WorldSpaceTouchableTypes::UI);

    // The kinds that may be touched: those that are in all masks on the stack.
    static WorldSpaceTouchableTypes AllowedTouchableTypes();
    static void PushTouchableType(WorldSpaceTouchableTypes type);
    static void PopTouchableStack();
    static inline PerGame<Ref<ITouchable>> PriorityTouchable;  // if there is one, the finger finds nothing else
    static bool HoldsTouchable() { return bool(*_currentlyInteractingTouchable); }  // the finger
    static void ClearCurrentInteractingTouchable();                                 // forgets it

    // Tells in each frame how far the finger has pulled the world along z, and then how fast it rolls on.
    static inline PerGame<Event<float>> OnVerticalScrollInput;
    static inline PerGame<bool> CameraScrolling;
    static void StopRolling() { *_inertia = 0; }
    static bool IsRolling() { return *_inertia != 0; }

    // What a finger at this point may touch of the level: nothing where it presses a button of the HUD. A panel that
    // leaves can be seen through, for those who mean what lies behind.
    WorldSpaceTouchableTypes LeftByInterface(Vec2 point, bool isSeenThrough = false) const;
    Ray GetSearchRay() const;
    // Of these types; null if the ray meets none that may be touched.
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
    // On the ground under the finger, and the rays that led there.
    Vec3 _startTouchPos, _lastFrameTouchPos, _currentTouchPos;
    Ray _lastRay;
    Ref<IDraggable> _awaited;
    Ray _awaitedAt;
    bool _isTap = true;  // so far
    bool _pressesButton = false;
};

// Holds both touches and buttons back while it exists: the player watches.
struct TempBlockInput {
    static inline PerGame<BlockCount> Count;
    InputBlockerHolder Touches{*InputService::BlockTouchInputs}, Buttons{*InputService::BlockButtonInputs}, Own{*Count};
};
