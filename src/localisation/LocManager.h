#pragma once
#include "localisation/LocLanguages.h"
#include "localisation/LocStruct.h"

// The result of a text lookup.
ENUM(LocStatus, Success, BadLocHashId, NoTextFoundForLanguage)

// Looks up the game's texts in the player's language. The text tables are read on first use.
class LocManager {
public:
    static LocLanguages CurrentLanguage();
    static std::string_view CurrentLanguageCultureID() { return CultureIdOf(CurrentLanguage()); }
    static void SetLanguage(LocLanguages language);  // also updates the texts on screen

    // Looks up a text. On failure, `text` is the error message.
    static LocStatus TryGetTextViaLocHashID(const LocStruct& request, std::string& text,
                                            LocLanguages language = CurrentLanguage());
    // Returns a text. On failure, logs a warning and returns the English text, or an empty one if there is none.
    static std::string GetTextViaLocHashID(const LocStruct& request, LocLanguages language = CurrentLanguage());

    static void ReadTables();  // reads the text tables again, after new ones were downloaded
};
