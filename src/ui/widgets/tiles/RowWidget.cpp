#include "ui/widgets/tiles/RowWidget.h"

#include "engine/canvas/button.h"
#include "localisation/labels/UILocLabelTextMesh.h"

CONTENT(RowWidget, _icon, _heading, _note, _buttonText, _button)

void RowWidget::Awake() {
    on(_button->onClick, [this] { _onClick(); });
}

void RowWidget::Show(const Content& content) {
    _icon->setSprite(content.Icon);
    _heading->Set(content.Heading);
    _note->Set(content.Note);
    _buttonText->Set(content.ButtonText);
    _onClick = content.OnClick;
    _button->object().setActive(bool(_onClick));
    _button->setInteractable(content.IsEnabled);
    SetButtonColor(*_button, content.Color);
}
