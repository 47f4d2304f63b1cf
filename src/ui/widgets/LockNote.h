#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class UILocLabelTextMesh;
struct LocStruct;

// Responds to a tap on a locked or blocked element (widget LockNote): the element wobbles, and a note explains why it
// is blocked, or which level unlocks it.
class LockNote : public Component {
public:
    void Tell(SceneObject& blocked, const LocStruct& why);
    void Tell(SceneObject& locked, int unlockLevel);  // if `unlockLevel` is 0 or less, the element only wobbles
    static void Wobble(Component& owner, SceneObject& blocked);  // wobbles the element without a note

protected:
    Ref<UILocLabelTextMesh> _text;

private:
    Task<> ShowForAWhile();
    void FindRoom();

    Task<> _showing;
};
