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

// Routes touches to the touchable objects in the world. Scrolls the world when a drag starts on the ground, or on an
// object that cannot be dragged.
class InputService : public LivingObject, public Tickable {
public:
    InputService();
    void Tick() override;

    // The number of active blocks on touches in the world, on UI buttons, and on scrolling. To block one, keep a
    // holder, such as InputBlockerHolder(*InputService::BlockMapScroll).
    static inline PerGame<InputBlockerCount> BlockTouchInputs, BlockButtonInputs, BlockMapScroll;
    static InputBlockerHolder GetInputBlockerHolder() { return InputBlockerHolder(*BlockTouchInputs); }
    static void EndAllBlocks();  // removes all blocks on touches and buttons; existing holders no longer have an effect

    // Returns whether taps are currently accepted. Many buttons check this before they act.
    static bool CanTap(bool ignoreTouch = false, bool ignoreButtons = false,
                       WorldSpaceTouchableTypes touchInput = WorldSpaceTouchableTypes::UI);

    // Returns the types of objects that may be touched: the intersection of all masks on the stack.
    static WorldSpaceTouchableTypes AllowedTouchableTypes();
    static void PushTouchableType(WorldSpaceTouchableTypes type);
    static void PopTouchableStack();
    static inline PerGame<Ref<ITouchable>> PriorityTouchable;  // if set, the only object that can be touched
    static bool HoldsTouchable() { return bool(*_currentlyInteractingTouchable); }
    static void ClearCurrentInteractingTouchable();  // drops the held object without calling its OnTouchUp

    // Raised in each frame of a scroll. The argument is how far the world lags behind the finger along z. While the
    // world scrolls by inertia, the argument is the scroll speed instead.
    static inline PerGame<Event<float>> OnVerticalScrollInput;
    static inline PerGame<bool> CameraScrolling;
    static void StopRolling() { *_inertia = 0; }
    static bool IsRolling() { return *_inertia != 0; }

    // Returns the types of level objects that a touch at this point can reach past the UI. With `isSeenThrough`, panels
    // that are closing do not block the touch.
    WorldSpaceTouchableTypes LeftByInterface(Vec2 point, bool isSeenThrough = false) const;
    Ray GetSearchRay() const;
    // Returns the object of these types that the ray hits, or null if there is none that can be touched.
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
    // Positions on the ground that the finger has touched, and the most recent touch ray.
    Vec3 _startTouchPos, _lastFrameTouchPos, _currentTouchPos;
    Ray _lastRay;
    Ref<IDraggable> _awaited;
    Ray _awaitedAt;
    bool _isTap = true;  // whether the current touch can still be a tap
    bool _pressesButton = false;
};

// Blocks touches and buttons for as long as this object exists, so that the player can only watch. To end the block
// early, keep it in a std::optional.
struct TempBlockInput {
    static inline PerGame<InputBlockerCount> Count;
    InputBlockerHolder Touches{*InputService::BlockTouchInputs}, Buttons{*InputService::BlockButtonInputs}, Own{*Count};
    TempBlockInput& operator=(TempBlockInput&&) = delete;  // assigning {} would begin another block
};
