#include "collections/wumbles/StandingWumble.h"

#include "collections/wumbles/PresenceWumbleModel.h"
#include "core/util/Random.h"
#include "engine/base/format.h"
#include "engine/base/need.h"
#include "presentation/effects/SceneMarkers.h"

static constexpr Vec3 OnThePedestal{0, 0.25f, 0};
static constexpr float TurnToTheMiddle = 45;  // degrees
static constexpr int Celebrations = 3;

static PooledInstance PlacedBelow(SceneObject& parent, const std::string& address) {
    PooledInstance instance(AddressableFactory::GetPooledAsset(address, parent.scope(), &parent));
    if (instance) instance->object().setLocalPosition({});
    return instance;
}

StandingWumble::StandingWumble(ElementId id, const CharacterVisualElement& visuals, MagicWumblePresenceMarker& marker,
                               const AssetReference& presenceModel, const std::string& pedestal)
    : _marker(&marker),
      _presence(PlacedBelow(*marker.WumbleParent, presenceModel.Address)),
      _character(visuals, marker.object().scope()) {
    need(_presence->object().get<PresenceWumbleModel>()).Init(id);
    if (!marker.LeaveActive && !pedestal.empty()) _pedestal = PlacedBelow(marker.object(), pedestal);
    ShowSiblings(false);
    if (!_character.Visual) return;
    _character.SetInFront(false);
    SceneObject& character = _character.Visual->object();
    character.setParent(&_presence->object(), false);
    character.setLocalPosition(OnThePedestal);
    character.setLocalRotation(Quat::fromEuler({0, Position().x < 2 ? -TurnToTheMiddle : TurnToTheMiddle, 0}));
}

StandingWumble::~StandingWumble() { ShowSiblings(true); }

void StandingWumble::ShowSiblings(bool areShown) const {
    if (!_marker || _marker->LeaveActive) return;
    for (SceneObject* sibling : _marker->object().parent()->children()) {
        if (sibling != &_marker->object()) sibling->setActive(areShown);
    }
}

void StandingWumble::Celebrate() {
    const int which = LooksRandom->NextInt(Celebrations);
    _character.Animator.PlayAnimationAtTime(NameHash(format("Celebrate {}", which + 1)), LooksRandom->NextFloat());
    _character.Animator.SetIntAnimation("Celebration", which);
}
