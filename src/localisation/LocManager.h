#pragma once
#include "localisation/LocLanguages.h"
#include "localisation/LocStruct.h"

// How a search for a text ended.
ENUM(LocStatus, Success, BadLocHashId, NoTextFoundForLanguage)

// The texts of the game in the player's language. Their tables are read when the first one is asked for.
class LocManager {
public:
    static LocLanguages CurrentLanguage();
    static std::string_view CurrentLanguageCultureID() { return CultureIdOf(CurrentLanguage()); }
    static void SetLanguage(LocLanguages language);  // changes every text that is shown

    // Without success, the text says what is wrong.
    static LocStatus TryGetTextViaLocHashID(const LocStruct& request, std::string& text,
                                            LocLanguages language = CurrentLanguage());
    // Without success, the text is empty, and the log says what is wrong.
    static std::string GetTextViaLocHashID(const LocStruct& request, LocLanguages language = CurrentLanguage());

    static void ReadTables();  // anew, after others were downloaded
};
