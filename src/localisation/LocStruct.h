#pragma once
#include "core/text/LocID.h"
#include "engine/math/math.h"

// What a text has in the place of [0], [1] and so on: another text in the player's language, or a literal.
struct LocSubstring {
    LocID locHashId;
    std::string userDefinedSubstringText;             // used without an id
    std::vector<LocSubstring> locSubstringsForLocId;  // of its own text

    LocSubstring() = default;
    LocSubstring(LocID id) : locHashId(id) {}
    LocSubstring(std::string text) : userDefinedSubstringText(static_cast<std::string&&>(text)) {}
    LocSubstring(const char* text) : userDefinedSubstringText(text) {}
    LocSubstring(const struct LocStruct& text);  // without its colours
    friend bool operator==(const LocSubstring&, const LocSubstring&) = default;
    FIELDS(locHashId, userDefinedSubstringText, locSubstringsForLocId)
};

// A text with all that belongs into it: {LocID("Race_NextPlace_poofuxc"), {"12", LocID("Bracket_First")}}. With
// colours, the first one is that of what stands between {0} and {/}.
struct LocStruct {
    LocID locId;
    std::vector<LocSubstring> locSubstrings;
    std::vector<Color> highlightedTextColours;

    LocStruct(LocID id = {}, std::vector<LocSubstring> substrings = {}, std::vector<Color> colours = {})
        : locId(id),
          locSubstrings(static_cast<std::vector<LocSubstring>&&>(substrings)),
          highlightedTextColours(static_cast<std::vector<Color>&&>(colours)) {}
    friend bool operator==(const LocStruct&, const LocStruct&) = default;
};

inline LocSubstring::LocSubstring(const LocStruct& text)
    : locHashId(text.locId), locSubstringsForLocId(text.locSubstrings) {}
