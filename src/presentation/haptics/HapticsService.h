#pragma once
#include "engine/base/scope.h"
#include "engine/data/content.h"
#include "presentation/haptics/Vibration.h"

class Preferences;
struct HapticsSettings;

// Vibrates the device on many game events. Other code can also trigger a vibration:
//     HapticsService::PlayHaptic(ImpactFeedbackStyle::Heavy);
class HapticsService : public LivingObject {
public:
    HapticsService();

    static void PlayHaptic(ImpactFeedbackStyle style = *DefaultHapticProfile) { Bridge->Vibrate(style); }
    static inline PerGame<ImpactFeedbackStyle> DefaultHapticProfile = ImpactFeedbackStyle::Light;
    static inline PerGame<Vibration> Bridge;

    // The player can turn vibration off. The setting is saved on this device.
    static bool HapticsEnabled() { return !Bridge->IsPaused(); }
    void ToggleHaptics(bool value);

private:
    template <class Message>
    void Play(ImpactFeedbackStyle style, bool (*when)(const Message&) = nullptr);

    Asset<HapticsSettings> _settings{"settings/presentation/Haptics"};
    Inject<Preferences> _preferences;
};
