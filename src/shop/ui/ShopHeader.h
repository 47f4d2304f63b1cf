#pragma once
#include "core/text/LocID.h"
#include "engine/scene/scene.h"

class AddressableImage;
class UILocLabelTextMesh;

// The header of one section of the shop (widget shop/Header), which shows and hides that section. PinnedHeaders moves
// the header.
class ShopHeader : public Component {
public:
    void SetActive(bool isActive);
    bool IsActive() const;
    void AssignBackground(const std::string& address);
    void AssignFontMaterial(const std::string& material);
    void AssignTitle(LocID title);
    void AssignInfo(LocID info);  // `info` may be empty

    Ref<Rectangle> ParentGroup;  // the header's place in the list, where the section begins

protected:
    Ref<SceneObject> _contentRoot;
    Ref<AddressableImage> _backgroundImage;
    Ref<UILocLabelTextMesh> _titleDisplay, _infoDisplay;
};
