#pragma once
#include "engine/data/fields.h"

// A password of which only the digest is kept, so that a save does not give it away.
class PasswordDigest {
public:
    PasswordDigest() = default;
    PasswordDigest(const std::string& password);
    bool Matches(const std::string& password) const;  // none matches nothing

    Json toJson() const;
    bool fromJson(const Json& json);  // older files hold the password itself

private:
    std::string _digest;
};
