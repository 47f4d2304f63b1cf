#include "presentation/effects/animators/AnimationEventID.h"

#include "core/util/Hash.h"

CONTENT(AnimationEventID)

void AnimationEventID::Loaded(const Json&, FieldReader&) { _hashedName = Hash(name()); }
