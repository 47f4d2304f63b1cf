#pragma once
#include "core/text/LocID.h"
#include "engine/scene/scene.h"

class AddressableImage;
class UILocLabelTextMesh;

// The header of a shop section (widget shop/Header). Shows and hides the section. PinnedHeaders moves the header.
class ShopHeader : public Component {
public:
    void SetActive(bool isActive);
    bool IsActive() const;
    void AssignBackground(const std::string& address);
    void AssignFontMaterial(const std::string& material);
    void AssignTitle(LocID title);
    void AssignInfo(LocID info);  // `info` may be empty

    Ref<Rectangle> ParentGroup;  // the header's slot in the list, at the start of the section

protected:
    Ref<SceneObject> _contentRoot;
    Ref<AddressableImage> _backgroundImage;
    Ref<UILocLabelTextMesh> _titleDisplay, _infoDisplay;
};
