#include "engine/canvas/button.h"
#include "engine/canvas/toggle.h"
#include "presentation/audio/AudioUIComponent.h"

class AudioButton : public AudioUIComponent<Button> {
    void AddListener() override {
        on(_targetToExtend->onClick, [this] { OnButtonClick(); });
    }
};
CONTENT(AudioButton, "buttonType", _buttonType, "customEvent", _customEvent, "targetToExtend", _targetToExtend)

// Heard each time that it is switched, on or off.
class AudioUIToggleExtension : public AudioUIComponent<Toggle> {
    void AddListener() override {
        on(_targetToExtend->onChanged, [this](bool) { OnButtonClick(); });
    }
};
CONTENT(AudioUIToggleExtension, "buttonType", _buttonType, "customEvent", _customEvent, "targetToExtend",
        _targetToExtend)
