#pragma once
#include "engine/data/fields.h"

// The languages of the game, in the order in which the player chooses from them. They are stored by number.
ENUM(LocLanguages, English, Brazilian_Portuguese, Chinese_Simplified, Chinese_Traditional, French, German, Italian,
     Japanese, Korean, Spanish)
inline constexpr int LocLanguagesCount = 10;

// Of a locale like "de_AT.UTF-8"; English for all that the game does not speak.
LocLanguages LanguageOfLocale(std::string_view locale);
LocLanguages GetInstalledLanguage();                  // of this device
std::string_view CultureIdOf(LocLanguages language);  // as others write it, like "pt-br"
