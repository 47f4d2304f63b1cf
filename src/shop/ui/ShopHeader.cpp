#include "shop/ui/ShopHeader.h"

#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(ShopHeader, ParentGroup, _contentRoot, _backgroundImage, _titleDisplay, _infoDisplay)

void ShopHeader::SetActive(bool isActive) {
    ParentGroup->object().setActive(isActive);
    _contentRoot->setActive(isActive);
}

bool ShopHeader::IsActive() const { return ParentGroup->object().active(); }

void ShopHeader::AssignBackground(const std::string& address) { _backgroundImage->SetSprite(address); }

void ShopHeader::AssignFontMaterial(const std::string& material) {
    _titleDisplay->TextMesh().setMaterial(material);
    _infoDisplay->TextMesh().setMaterial(material);
}

void ShopHeader::AssignTitle(LocID title) { _titleDisplay->Set(title); }

void ShopHeader::AssignInfo(LocID info) {
    _infoDisplay->Set(info);
    _infoDisplay->object().setActive(bool(info));
}
