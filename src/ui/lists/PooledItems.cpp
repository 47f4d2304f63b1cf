#include "ui/lists/PooledItems.h"

#include "engine/scene/prefab.h"

CONTENT(PooledItems, "item", _item, "reserve", _reserve)

void PooledItems::Reserve(int count) {
    while (std::ssize(_items) < count) {
        SceneObject& item = spawn(_item, object().scope(), &object());
        item.name = std::to_string(_items.size());  // a unique name, so that paths can refer to the item
        item.setActive(false);
        _items.emplace_back(&item);
    }
}

void PooledItems::Next() {
    Reserve(_count + 1);
    _items[_count++]->setActive(true);
}

void PooledItems::Clear() {
    for (; _count > 0; --_count) _items[_count - 1]->setActive(false);
}
