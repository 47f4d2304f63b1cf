#include "core/save/data/PasswordDigest.h"

#include "engine/storage/ciphers.h"
#include "engine/storage/codecs.h"

static const std::string mark = "sha256:";

PasswordDigest::PasswordDigest(const std::string& password) : _digest(mark + toHex(sha256(password))) {}

bool PasswordDigest::Matches(const std::string& password) const { return _digest == PasswordDigest(password)._digest; }

Json PasswordDigest::toJson() const { return _digest.empty() ? Json() : Json(_digest); }

bool PasswordDigest::fromJson(const Json& json) {
    const std::string& text = json.asText();
    if (text.empty())
        _digest.clear();
    else
        _digest = text.starts_with(mark) ? text : PasswordDigest(text)._digest;
    return json.isText() || json.isNull();
}
