#pragma once
#include "core/text/LocID.h"
#include "engine/math/math.h"

// The value of a placeholder ([0], [1] and so on) in a text: either another localised text or a literal.
struct LocSubstring {
    LocID locHashId;
    std::string userDefinedSubstringText;  // the literal, used if there is no locHashId
    // The values of the placeholders in the text of locHashId.
    std::vector<LocSubstring> locSubstringsForLocId;

    LocSubstring() = default;
    LocSubstring(LocID id) : locHashId(id) {}
    LocSubstring(std::string text) : userDefinedSubstringText(static_cast<std::string&&>(text)) {}
    LocSubstring(const char* text) : userDefinedSubstringText(text) {}
    LocSubstring(const struct LocStruct& text);  // takes the text without its colours
    friend bool operator==(const LocSubstring&, const LocSubstring&) = default;
    FIELDS(locHashId, userDefinedSubstringText, locSubstringsForLocId)
};

// A localised text with the values of its placeholders:
//     {LocID("Race_NextPlace_poofuxc"), {"12", LocID("Bracket_First")}}
// The first colour applies to the words between {0} and {/}.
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
