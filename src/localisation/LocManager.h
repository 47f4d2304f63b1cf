#pragma once
#include "localisation/LocLanguages.h"
#include "localisation/LocStruct.h"

// The result of a search for a text.
ENUM(LocStatus, Success, BadLocHashId, NoTextFoundForLanguage)

// Gives the texts of the game in the player's language. Their tables are read when the first text is asked for.
class LocManager {
public:
    static LocLanguages CurrentLanguage();
    static std::string_view CurrentLanguageCultureID() { return CultureIdOf(CurrentLanguage()); }
    static void SetLanguage(LocLanguages language);  // also changes the texts that are shown

    // Finds a text. Without success, `text` says what is wrong.
    static LocStatus TryGetTextViaLocHashID(const LocStruct& request, std::string& text,
                                            LocLanguages language = CurrentLanguage());
    // Returns a text. Without success, this is the English text or an empty one, and the log says what is wrong.
    static std::string GetTextViaLocHashID(const LocStruct& request, LocLanguages language = CurrentLanguage());

    static void ReadTables();  // reads the texts again, after others were downloaded
};
