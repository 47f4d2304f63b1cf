#pragma once
#include <optional>

#include "engine/data/fields.h"

// The game's languages, in the order in which the player can choose them. They are saved by number.
ENUM(LocLanguages, English, Brazilian_Portuguese, Chinese_Simplified, Chinese_Traditional, French, German, Italian,
     Japanese, Korean, Spanish)
inline constexpr int LocLanguagesCount = 10;

// Returns the language of a locale like "de_AT.UTF-8", or English if the game does not support it.
LocLanguages LanguageOfLocale(std::string_view locale);
// Finds a language by its name, ignoring case, or by its locale: "Japanese", "japanese" or "ja". Returns nothing if
// there is no match.
std::optional<LocLanguages> LanguageCalled(std::string_view name);
LocLanguages GetInstalledLanguage();                  // returns the language of this device
std::string_view CultureIdOf(LocLanguages language);  // returns the language's culture code, like "pt-br"
