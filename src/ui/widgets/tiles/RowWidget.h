#pragma once
#include "engine/scene/scene.h"
#include "localisation/LocStruct.h"
#include "ui/widgets/buttons/ButtonColor.h"

class Image;
class UILocLabelTextMesh;

// One thing in a list, with what can be done about it (widget Row).
class RowWidget : public Component {
public:
    struct Content {
        std::string Icon;
        LocStruct Heading, Note, ButtonText;
        ButtonColor Color = ButtonColor::Green;
        bool IsEnabled = true;
        Callback<> OnClick;  // without one there is no button
    };
    void Show(const Content& content);

protected:
    void Awake() override;

    Ref<Image> _icon;
    Ref<UILocLabelTextMesh> _heading, _note, _buttonText;
    Ref<Button> _button;

private:
    Callback<> _onClick;
};
