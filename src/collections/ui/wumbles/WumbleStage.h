#pragma once
#include "engine/animation/motions.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class AddressableImage;
class CharacterImage;
class ConfigService;
class Image;
struct MetaWumbleData;

// Shows a Wumble in front of the background and glow of its rarity, and can spin it (widget
// collections/wumbles/WumbleStage).
class WumbleStage : public Component {
public:
    struct Spin {
        float Degrees = 360;
        double Seconds = 1;
        int Punches = 1;
        Ease Pace = Ease::Linear;
        float ScaleAfter = 1;
        FIELDS(Degrees, Seconds, Punches, Pace, ScaleAfter)
    };

    void Show(const MetaWumbleData& wumble, NameHash animation = {});
    void Clear();
    CharacterImage& Picture() const { return *rawImage; }
    // Until the stage has been on screen for a frame, a spin is invisible, and Cheer does nothing.
    void PlaySpinSequence(const Spin& spin);  // starts with the Wumble facing the player
    void Cheer();

protected:
    Ref<AddressableImage> gradientBackgroundImage, speedLinesImage;
    Ref<Image> glowImage;
    Ref<CharacterImage> rawImage;

private:
    Inject<ConfigService> _configService;
    Motion _spin;
};
