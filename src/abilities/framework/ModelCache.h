#pragma once
#include <map>
#include <memory>

#include "core/config/ElementId.h"
#include "engine/base/scope.h"
#include "presentation/visuals/PooledCharacterModel.h"

class GlobalElementRegister;

// A Wumble's model that several systems share. It is drawn in the world, behind the UI.
struct CharacterInstance : PooledCharacterModel {
    CharacterInstance(ElementId id, const CharacterVisualElement& element, Scope& scope)
        : PooledCharacterModel(element, scope), Id(id) {}

    const ElementId Id;
    bool IsLocked = false;  // true while one system animates the model, so that the others do not move it
};

// Returns the rotation that makes a Wumble face this direction, or face the player if the direction is zero.
inline Quat FacingAlong(Vec3 direction) { return length(direction) > 1e-5f ? Quat::lookAt(-direction) : Quat(); }

// A reference to a shared model. The model stays loaded while any references to it exist.
using ModelClaim = std::shared_ptr<CharacterInstance>;

// Loads one model per Wumble, such as the dragon or the ghost, and shares it between all callers.
class ModelCache : public LivingObject {
public:
    bool HasModelLoaded(ElementId characterId) const;
    ModelClaim LoadModel(ElementId characterId);  // returns null and logs an error if there is no model

private:
    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
    std::map<ElementId, std::weak_ptr<CharacterInstance>> _loadedInstances;
};
