#pragma once
#include "engine/animation/motions.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class AddressableImage;
class CharacterImage;
class ConfigService;
class Image;
struct MetaWumbleData;

// A Wumble in the limelight of its rarity (widget collections/wumbles/WumbleStage), where it can be spun.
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
    // These two do nothing before the end of the frame in which it is first seen.
    void PlaySpinSequence(const Spin& spin);  // it ends facing the player
    void Cheer();

protected:
    Ref<AddressableImage> gradientBackgroundImage, speedLinesImage;
    Ref<Image> glowImage;
    Ref<CharacterImage> rawImage;

private:
    Inject<ConfigService> _configService;
    Motion _spin;
};
