#include "collections/ui/wumbles/WumbleStage.h"

#include <cmath>
#include <numbers>

#include "collections/api/MetaWumbleSettings.h"
#include "collections/ui/wumbles/WumbleLooks.h"
#include "engine/scene/prefab.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/rigs/PetWumbleRenderGroup.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(WumbleStage, gradientBackgroundImage, speedLinesImage, glowImage, rawImage)

static constexpr float SpinSwell = 0.25f;

void WumbleStage::Show(const MetaWumbleData& wumble, NameHash animation) {
    const MetaWumbleRarityGroup& rarity = RarityLookOf(wumble, *_configService);
    gradientBackgroundImage->SetSprite(rarity.GradientBackgroundImage);
    speedLinesImage->SetSprite(rarity.SpeedLinesImage);
    glowImage->setColor(rarity.glowColor);
    _spin.stop();
    rawImage->setColor({});
    rawImage->SetRigPrefab(wumble.WumblePedestalAddress);
    rawImage->Show(wumble.CharacterVisualElement(), animation);
}

void WumbleStage::Clear() {
    _spin.stop();
    rawImage->Clear();
}

void WumbleStage::PlaySpinSequence(const Spin& spin) {
    _spin.stop();
    _spin = tween(*this, {spin.Seconds, spin.Pace}, 0.f, 1.f, [this, spin](float share) {
        DynamicMonoManager* model = rawImage->Rig() ? rawImage->Rig()->CurrentWorkerVisuals() : nullptr;
        if (!model) return;
        const float swell = SpinSwell * std::abs(std::sin(share * float(spin.Punches) * std::numbers::pi_v<float>));
        model->object().setLocalRotation(Quat::fromEuler({0, share * spin.Degrees, 0}));
        model->object().setLocalScale(Vec3{1, 1, 1} * (lerp(1.f, spin.ScaleAfter, share) + swell));
    });
}

void WumbleStage::Cheer() {
    if (rawImage->Rig()) rawImage->Rig()->SetWumbleAnimation("RewardClaim");
}
