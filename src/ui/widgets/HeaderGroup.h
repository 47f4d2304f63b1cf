#pragma once
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "ui/widgets/AddressableImage.h"

// A section header in a list (InfoGroup), and the placeholder that reserves its position (ParentGroup). See
// PinnedHeaders.
struct HeaderGroup {
    Ref<Rectangle> ParentGroup, InfoGroup;
    Ref<AddressableImage> BgImage;
    Ref<Label> Text;
    FIELDS(ParentGroup, InfoGroup, BgImage, Text)
};
