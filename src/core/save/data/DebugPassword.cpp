#include "core/save/data/DebugPassword.h"

#include "engine/storage/ciphers.h"
#include "engine/storage/codecs.h"

static const std::string mark = "sha256:";

DebugPassword::DebugPassword(const std::string& password) : _digest(mark + toHex(sha256(password))) {}

bool DebugPassword::DebugEnabled(bool alwaysCheck) const {
    if (!alwaysCheck && TempDisableDebugCheck) return false;
    return IsWanted() && _digest == DebugPassword(*Wanted)._digest;
}

Json DebugPassword::toJson() const { return _digest.empty() ? Json() : Json(_digest); }

bool DebugPassword::fromJson(const Json& json) {
    const std::string& text = json.asText();
    if (text.empty())
        _digest.clear();
    else
        _digest = text.starts_with(mark) ? text : DebugPassword(text)._digest;
    return json.isText() || json.isNull();
}
