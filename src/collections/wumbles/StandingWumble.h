#pragma once
#include "core/config/ElementId.h"
#include "presentation/visuals/HeldVisuals.h"

class MagicWumblePresenceMarker;

// A Wumble on its marker, for as long as this value is kept. Unless the marker is set to `LeaveActive`, a pedestal
// takes the place of what stands there.
class StandingWumble {
public:
    StandingWumble(ElementId id, const CharacterVisualElement& visuals, MagicWumblePresenceMarker& marker,
                   const AssetReference& presenceModel, const std::string& pedestal);
    ~StandingWumble();

    Vec3 Position() const { return _presence->object().position(); }
    void SetVisible(bool isVisible) { _presence->object().setActive(isVisible); }  // the pedestal stays
    void Celebrate();

private:
    void ShowSiblings(bool areShown) const;

    Ref<MagicWumblePresenceMarker> _marker;
    PooledInstance _presence, _pedestal;
    HeldVisuals _character;
};
