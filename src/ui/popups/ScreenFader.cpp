#include "engine/animation/tween.h"
#include "engine/canvas/group.h"
#include "engine/canvas/image.h"
#include "engine/scene/prefab.h"
#include "presentation/api/FadeMessages.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/panels/UIPanelService.h"

namespace {
// Fades the whole screen to a colour, and back. Fades bypass the popup queue: each starts immediately, and replaces the
// previous one.
class ScreenFader : public UIPanel_Popup {
public:
    void OnShowPopup(const FadeScreenInEvent& fade) { Fade(fade.Color, {fade.Duration}, 0, 1); }
    void OnShowPopup(const FadeScreenOutEvent& fade) {
        Fade(fade.Color, {.seconds = fade.Duration, .delay = fade.Delay}, 1, 0);
        _fading.then([this] { PanelService().Hide(PanelId()); });
    }

protected:
    Ref<CanvasGroup> _canvasGroup;
    Ref<Image> _fadeImage;

private:
    void Fade(Color colour, const Timing& timing, float from, float to) {
        if (!IsShown()) PanelService().Show(PanelId());
        _fadeImage->setColor(colour);
        _canvasGroup->setAlpha(from);
        _fading.stop();
        _fading = tween(*this, timing, from, to, [this](float alpha) { _canvasGroup->setAlpha(alpha); });
    }

    Motion _fading;
};
}  // namespace

CONTENT(ScreenFader, BASE(UIPanel_Popup), _canvasGroup, _fadeImage)
OPENED_BY(ScreenFader, POPUP_SCREENFADER, FadeScreenInEvent, FadeScreenOutEvent)
