#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class UILocLabelTextMesh;
struct LocStruct;

// Answers a tap on something that is locked or blocked (widget LockNote): the thing wobbles, and a note beside it says
// why it is blocked, or which level unlocks it.
class LockNote : public Component {
public:
    void Tell(SceneObject& blocked, const LocStruct& why);
    void Tell(SceneObject& locked, int unlockLevel);             // without a level (0 or less), the thing only wobbles
    static void Wobble(Component& owner, SceneObject& blocked);  // lets the thing wobble without a note

protected:
    Ref<UILocLabelTextMesh> _text;

private:
    Task<> ShowForAWhile();
    void FindRoom();

    Task<> _showing;
};
