#pragma once
#include <optional>

#include "engine/data/fields.h"

// The languages of the game, in the order in which the player chooses from them. They are stored by number.
ENUM(LocLanguages, English, Brazilian_Portuguese, Chinese_Simplified, Chinese_Traditional, French, German, Italian,
     Japanese, Korean, Spanish)
inline constexpr int LocLanguagesCount = 10;

// Returns the language of a locale like "de_AT.UTF-8"; English if the game does not speak it.
LocLanguages LanguageOfLocale(std::string_view locale);
// Finds a language by its name, in upper or lower case, or by the name of its locale: "Japanese", "japanese" or "ja".
// Returns nothing if no language is called that.
std::optional<LocLanguages> LanguageCalled(std::string_view name);
LocLanguages GetInstalledLanguage();                  // returns the language of this device
std::string_view CultureIdOf(LocLanguages language);  // returns the language's name in other programs, like "pt-br"
