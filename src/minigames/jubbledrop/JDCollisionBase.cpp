#include "minigames/jubbledrop/JDCollisionBase.h"

#include "engine/physics/collider.h"
#include "engine/scene/prefab.h"
#include "minigames/jubbledrop/JDBall.h"
#include "minigames/jubbledrop/JDManager.h"

CONTENT(JDCollisionBase, _contact)

JDManager& JDCollisionBase::Board() const { return dynamic_cast<JDManager&>(object().scope().get<MiniGameManager>()); }

void JDCollisionBase::Awake() {
    if (!_contact) return;
    on(_contact->onEnter, [this](Collider& other) {
        if (auto* ball = other.object().get<JDBall>()) OnEnterCollide(*ball);
    });
    on(_contact->onExit, [this](Collider& other) {
        if (auto* ball = other.object().get<JDBall>()) OnExitCollide(*ball);
    });
}
