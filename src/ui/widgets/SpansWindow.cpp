#include "engine/canvas/canvas.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"

namespace {
// Keeps an element as wide as the window, so that its parts can stand at the window's own edges. An element that merely
// reaches beyond its canvas has "isWide" instead; see Rectangle.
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
