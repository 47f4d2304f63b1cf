#include "engine/canvas/texts.h"

#include <memory>

#include "engine/canvas/screen.h"
#include "engine/text/fonts.h"

Texts& Texts::current() {
    static PerGame<std::shared_ptr<Texts>> texts;
    if (!texts.get()) texts = std::make_shared<Texts>();
    return *texts.get();
}

std::string Texts::operator()(std::string_view key) const {
    std::string text(key);
    find(key, text);
    return text;
}

void Texts::setLanguage(std::string_view name) {
    Screen::current().fonts().setLanguage(name);
    onLanguageChanged();
}
