#include "ui/widgets/SpansWindow.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/scene/template.h"

CONTENT(SpansWindow)

void SpansWindow::Awake() { on(Screen::current().onResized, &SpansWindow::Fit); }

void SpansWindow::Fit() {
    Rectangle& area = Rectangle::of(object());
    area.setWidth(Screen::current().size().x / area.canvas()->restingUnit());
}
