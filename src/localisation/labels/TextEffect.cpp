#include "localisation/labels/TextEffect.h"

#include "core/text/LetterCase.h"
#include "engine/base/log.h"
#include "localisation/labels/TextMeshEffect.h"

namespace {
struct Tag {
    size_t start, length;
    const TextMeshEffect* effect;
    bool isClosing;
    int partner = -1;  // index of the matching tag, or -1 if there is none
};
}  // namespace

static const TextMeshEffect* FindEffect(std::string_view code) {
    const Asset<TextMeshEffectSet> set = TextMeshEffectSet::ofTheGame();
    if (!set) return nullptr;
    for (const auto& effect : set->Effects) {
        if (effect && EqualsIgnoringCase(effect->code, code)) return effect.get();
    }
    return nullptr;
}

static std::vector<Tag> FindTags(std::string_view text) {
    std::vector<Tag> tags;
    for (size_t start = 0; (start = text.find('{', start)) != text.npos; ++start) {
        const size_t end = text.find('}', start);
        if (end == text.npos) break;
        std::string_view code = text.substr(start + 1, end - start - 1);
        const bool isClosing = code.starts_with('/');
        code = isClosing ? code.substr(1) : code.substr(0, code.find(':'));
        const TextMeshEffect* effect = FindEffect(code);
        if (effect) tags.push_back({start, end + 1 - start, effect, isClosing});
    }
    // A closing tag matches the nearest unclosed tag of the same effect before it.
    for (size_t i = 0; i < tags.size(); ++i) {
        for (size_t k = i; tags[i].isClosing && k-- > 0;) {
            if (tags[k].isClosing || tags[k].partner >= 0 || tags[k].effect != tags[i].effect) continue;
            tags[k].partner = int(i);
            tags[i].partner = int(k);
            break;
        }
    }
    return tags;
}

std::string ParseTextEffects(std::string_view text, std::vector<TextEffect>& effects) {
    effects.clear();
    std::vector<Tag> tags = FindTags(text);
    std::string result;
    std::vector<int> places(tags.size());  // the position of each matched tag in the result
    size_t copied = 0;
    for (size_t i = 0; i < tags.size(); ++i) {
        const Tag& tag = tags[i];
        if (tag.partner < 0) continue;
        result += text.substr(copied, tag.start - copied);
        copied = tag.start + tag.length;
        places[i] = int(result.size());
        const std::string_view slash = tag.isClosing ? "/" : "";
        if (tag.effect->bold) result += format("<{}b>", slash);
        if (tag.effect->italic) result += format("<{}i>", slash);
    }
    result += text.substr(copied);
    for (size_t i = 0; i < tags.size(); ++i) {
        if (tags[i].partner > int(i)) effects.push_back({tags[i].effect, places[i], places[tags[i].partner]});
    }
    if (result.find('{') != result.npos)
        logWarning("May not have successfully replaced all text tags in text: {}", result);
    return result;
}
