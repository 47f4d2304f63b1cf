#include "rewards/ui/cards/CollectionSection.h"

#include "localisation/labels/UILocLabelTextMesh.h"

void CollectionSection::Show(int tileCount) {
    HeaderPlace->setActive(tileCount > 0);
    Grid->setActive(tileCount > 0);
    Count->SetTextDirectly(std::to_string(tileCount));
}

void CollectionSection::Put(SceneObject& tile, const std::string& name, int place) {
    tile.name = name;
    if (tile.parent() != Grid.get()) tile.setParent(Grid.get(), false);
    tile.setSiblingIndex(place);
}
