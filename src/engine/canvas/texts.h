#pragma once
#include <string>

#include "engine/base/living_object.h"

// Looks up the localised text for a label's key. The localisation module sets `find`, and calls `setLanguage` when the
// language changes.
class Texts : public LivingObject {
public:
    ~Texts() override { end(); }
    static Texts& current();

    // Writes the text of a key into the string. Until this is set, labels show the key itself.
    Callback<std::string_view, std::string&> find;
    std::string operator()(std::string_view key) const;

    void setLanguage(std::string_view name);  // `name` is the language's name in fonts.json
    Event<> onLanguageChanged;
};
