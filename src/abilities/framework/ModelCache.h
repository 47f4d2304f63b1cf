#pragma once
#include <map>
#include <memory>

#include "core/config/ElementId.h"
#include "engine/base/scope.h"
#include "presentation/visuals/HeldVisuals.h"

class GlobalElementRegister;

// A Wumble's model that several users share. It stands in the world, behind the interface.
struct CharacterInstance : HeldVisuals {
    CharacterInstance(ElementId id, const CharacterVisualElement& element, Scope& scope)
        : HeldVisuals(element, scope), Id(id) {}

    const ElementId Id;
    bool IsLocked = false;  // for the users: a display moves it just now, and nobody else should
};

// The rotation with which a Wumble looks that way. Without any, it looks at the player.
inline Quat FacingAlong(Vec3 direction) { return length(direction) > 1e-5f ? Quat::lookAt(-direction) : Quat(); }

// While anybody keeps one, the model stays loaded.
using ModelClaim = std::shared_ptr<CharacterInstance>;

// Gives everybody who shows a Wumble in the level for long the same model of it.
class ModelCache : public Living {
public:
    bool HasModelLoaded(ElementId characterId) const;
    ModelClaim LoadModel(ElementId characterId);  // null, and a line in the log, if there can be none

private:
    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
    std::map<ElementId, std::weak_ptr<CharacterInstance>> _loadedInstances;
};
