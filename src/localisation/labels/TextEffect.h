#pragma once
#include <string>
#include <string_view>
#include <vector>

struct TextMeshEffect;

// A range of text with an effect. Start and End are byte offsets.
struct TextEffect {
    const TextMeshEffect* Effect;
    int Start, End;
};

// Removes effect tags ({code} or {code:anything}, and {/code}) from a text, and stores the ranges between them in
// `effects`. Bold and italic effects become <b> and <i> tags. Unknown and unmatched tags stay in the text, and a
// warning is logged.
std::string ParseTextEffects(std::string_view text, std::vector<TextEffect>& effects);
