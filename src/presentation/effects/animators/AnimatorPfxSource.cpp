#include "presentation/effects/animators/AnimatorPfxSource.h"

#include "engine/base/log.h"

CONTENT(AnimatorPfxSource, Entries)

void AnimatorPfxSource::Loaded(const Json&, FieldReader&) {
    if (int(Entries.size()) < MAX_ENTRIES) return;
    logError("[{}] Reached the maximum number of PFX entries per source ({}), need to reduce the count",
             "AnimatorPfxSource", MAX_ENTRIES);
    Entries.clear();
}
