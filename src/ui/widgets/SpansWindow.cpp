#include "engine/canvas/canvas.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"

namespace {
// Keeps an element as wide as the window, so that its children can be anchored to the window's edges. If an element
// only has to extend beyond its canvas, use "isWide" instead; see Rectangle.
class SpansWindow : public Component {
protected:
    void Awake() override;
    void OnEnable() override { Fit(); }

private:
    void Fit();
};
}  // namespace

CONTENT(SpansWindow)

void SpansWindow::Awake() { on(Screen::current().onResized, &SpansWindow::Fit); }

void SpansWindow::Fit() {
    Rectangle& area = Rectangle::of(object());
    area.setWidth(Screen::current().size().x / area.canvas()->restingUnit());
}
