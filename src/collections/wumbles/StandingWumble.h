#pragma once
#include "core/config/ElementId.h"
#include "presentation/visuals/PooledCharacterModel.h"

class MagicWumblePresenceMarker;

// Shows a Wumble at a marker for as long as this object exists. Unless the marker is set to `LeaveActive`, the marker's
// sibling objects are hidden, and a pedestal replaces them.
class StandingWumble {
public:
    StandingWumble(ElementId id, const CharacterVisualElement& visuals, MagicWumblePresenceMarker& marker,
                   const AssetReference& presenceModel, const std::string& pedestal);
    ~StandingWumble();

    Vec3 Position() const { return _presence->object().position(); }
    void SetVisible(bool isVisible) { _presence->object().setActive(isVisible); }  // the pedestal stays visible
    void Celebrate();
    void ResetCelebration() { _character.Animator.SetIntAnimation("Celebration", -1); }

private:
    void ShowSiblings(bool areShown) const;

    Ref<MagicWumblePresenceMarker> _marker;
    PooledInstance _presence, _pedestal;
    PooledCharacterModel _character;
};
