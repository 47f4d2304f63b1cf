#pragma once
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "ui/widgets/AddressableImage.h"

// The heading of a section in a list (InfoGroup), and the element that keeps the heading's place in the list
// (ParentGroup). See PinnedHeaders.
struct HeaderGroup {
    Ref<Rectangle> ParentGroup, InfoGroup;
    Ref<AddressableImage> BgImage;
    Ref<Label> Text;
    FIELDS(ParentGroup, InfoGroup, BgImage, Text)
};
