#pragma once
#include <map>
#include <memory>

#include "core/config/ElementId.h"
#include "engine/base/scope.h"
#include "presentation/visuals/PooledCharacterModel.h"

class GlobalElementRegister;

// A Wumble's model that several users share. It stands in the world, behind the interface.
struct CharacterInstance : PooledCharacterModel {
    CharacterInstance(ElementId id, const CharacterVisualElement& element, Scope& scope)
        : PooledCharacterModel(element, scope), Id(id) {}

    const ElementId Id;
    bool IsLocked = false;  // a display moves the model just now, so its other users leave it alone
};

// Returns the rotation with which a Wumble looks in this direction. If the direction has no length, the Wumble looks at
// the player.
inline Quat FacingAlong(Vec3 direction) { return length(direction) > 1e-5f ? Quat::lookAt(-direction) : Quat(); }

// Keeps the model loaded for as long as anybody holds a claim to it.
using ModelClaim = std::shared_ptr<CharacterInstance>;

// Shares one model of a Wumble, such as the dragon or the ghost, among all who load it here.
class ModelCache : public LivingObject {
public:
    bool HasModelLoaded(ElementId characterId) const;
    ModelClaim LoadModel(ElementId characterId);  // null if there is no model; the log says why

private:
    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
    std::map<ElementId, std::weak_ptr<CharacterInstance>> _loadedInstances;
};
