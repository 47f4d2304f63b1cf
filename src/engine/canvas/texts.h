#pragma once
#include <string>

#include "engine/base/living.h"

// Where labels find their texts: localisation says how a key becomes a text, and when the language changes.
class Texts : public Living {
public:
    ~Texts() override { end(); }
    static Texts& current();

    // Writes the text of a key; without it the key itself is shown.
    Callback<std::string_view, std::string&> find;
    std::string operator()(std::string_view key) const;

    void setLanguage(std::string_view name);  // as fonts.json calls it
    Event<> onLanguageChanged;
};
