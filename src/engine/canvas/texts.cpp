#include "engine/canvas/texts.h"

#include "engine/base/one_per_game.h"
#include "engine/canvas/screen.h"
#include "engine/text/fonts.h"

Texts& Texts::current() { return onePerGame<Texts>(); }

std::string Texts::operator()(std::string_view key) const {
    std::string text(key);
    find(key, text);
    return text;
}

void Texts::setLanguage(std::string_view name) {
    Screen::current().fonts().setLanguage(name);
    onLanguageChanged();
}
