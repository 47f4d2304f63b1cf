#include "engine/canvas/image.h"
#include "engine/data/content.h"

// Pulses the image on the same object between two colours.
class PulseColourEffect : public Component {
protected:
    void Start() override { _imgComponent = object().get<Image>(); }
    void Update() override {
        _timeSpent += float(Game::current().frameTime());
        if (_timeSpent > _fadeDuration) {
            _timeSpent = 0;
            _goingDown = !_goingDown;
        }
        const float share = _fadeDuration > 0 ? _timeSpent / _fadeDuration : 0;
        if (_imgComponent) {
            _imgComponent->setColor(_goingDown ? lerp(_highestColor, _lowestColor, share)
                                               : lerp(_lowestColor, _highestColor, share));
        }
    }

    Color _lowestColor{1, 0, 0, 0.33f}, _highestColor{1, 0, 0, 0.75f};
    float _fadeDuration = 0.2f;

private:
    Ref<Image> _imgComponent;
    float _timeSpent = 0;
    bool _goingDown = true;
};
CONTENT(PulseColourEffect, _lowestColor, _highestColor, _fadeDuration)
