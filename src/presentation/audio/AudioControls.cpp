#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "engine/canvas/toggle.h"
#include "engine/scene/prefab.h"
#include "presentation/audio/OneShotSoundPlayer.h"

namespace {
ENUM(ButtonTypes, Default, Exit, Custom)

// Plays a custom sound for a UI control, if its button type is Custom.
template <class Target>
class AudioUIComponent : public Component {
protected:
    void Awake() override {
        if (!_targetToExtend) _targetToExtend = object().template get<Target>();
        if (_targetToExtend) return AddListener();
        logError("Audio Component [{}] '{}' cannot find {} component! on {}", typeName<Target>(), object().name,
                 typeName<Target>(), object().path());
    }
    virtual void AddListener() = 0;
    void OnButtonClick() {
        if (_buttonType == ButtonTypes::Custom) OneShotSoundPlayer{object()}.Play(_customEvent);
    }

    ButtonTypes _buttonType = ButtonTypes::Default;
    SoundId _customEvent;
    Ref<Target> _targetToExtend;  // the control that triggers the sound; defaults to the one on the same object
};

class AudioButton : public AudioUIComponent<Button> {
    void AddListener() override {
        on(_targetToExtend->onClick, [this] { OnButtonClick(); });
    }
};
CONTENT(AudioButton, "buttonType", _buttonType, "customEvent", _customEvent, "targetToExtend", _targetToExtend)

// Plays the sound whenever the toggle is switched on or off.
class AudioUIToggleExtension : public AudioUIComponent<Toggle> {
    void AddListener() override {
        on(_targetToExtend->onChanged, [this](bool) { OnButtonClick(); });
    }
};
CONTENT(AudioUIToggleExtension, "buttonType", _buttonType, "customEvent", _customEvent, "targetToExtend",
        _targetToExtend)
}  // namespace
