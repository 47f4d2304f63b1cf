#pragma once
#include <string>
#include <string_view>
#include <vector>

struct TextMeshEffect;

// A part of a text with an effect. Start and End count bytes.
struct TextEffect {
    const TextMeshEffect* Effect;
    int Start, End;
};

// Removes the tags of effects from a text, {code} or {code:anything} and {/code}, and lists in `effects` what stood
// between them. Bold and italic effects leave <b> and <i> in the text. Unknown tags stay, and so do those without a
// partner; the log names the text then.
std::string ParseTextEffects(std::string_view text, std::vector<TextEffect>& effects);
