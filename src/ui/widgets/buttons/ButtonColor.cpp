#include "ui/widgets/buttons/ButtonColor.h"

#include <cctype>

#include "engine/base/need.h"
#include "engine/canvas/button.h"

// Returns the name of the same sprite in another colour. Sprite names end in the colour: "button_large_green".
static std::string Recolored(const std::string& sprite, ButtonColor color) {
    if (sprite.empty()) return sprite;
    std::string name = enumName(color);
    name[0] = char(std::tolower(name[0]));
    return sprite.substr(0, sprite.rfind('_') + 1) + name;
}

void SetButtonColor(Button& button, ButtonColor color) {
    Image& face = need(button.object().get<Image>());
    face.setSprite(Recolored(face.sprite(), color));
    ButtonSprites sprites = button.sprites();
    sprites.pressed = Recolored(sprites.pressed, color);
    button.setSprites(sprites);
}
