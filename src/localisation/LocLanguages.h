#pragma once
#include <optional>

#include "engine/data/fields.h"

// The languages of the game, in the order in which the player chooses from them. They are stored by number.
ENUM(LocLanguages, English, Brazilian_Portuguese, Chinese_Simplified, Chinese_Traditional, French, German, Italian,
     Japanese, Korean, Spanish)
inline constexpr int LocLanguagesCount = 10;

// Of a locale like "de_AT.UTF-8"; English for all that the game does not speak.
LocLanguages LanguageOfLocale(std::string_view locale);
// By its name, in any case, or by its locale's: "Japanese", "japanese" or "ja". Nothing where neither is known.
std::optional<LocLanguages> LanguageCalled(std::string_view name);
LocLanguages GetInstalledLanguage();                  // of this device
std::string_view CultureIdOf(LocLanguages language);  // as others write it, like "pt-br"
