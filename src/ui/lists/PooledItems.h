#pragma once
#include "engine/base/need.h"
#include "engine/scene/scene.h"

// Fills a list or grid with items spawned from one prefab, and recycles the items the next time it is filled. A
// LayoutGroup on the same object arranges them; see the widgets List, Grid and ScrollList.
//
//     _tiles->Fill(rewards, [](RewardTile& tile, const auto& reward) { tile.Show(reward); });
class PooledItems : public Component {
public:
    // Shows one item per value, and calls `show(component, value)` for each. The type of `show`'s first parameter
    // selects which of the item's components is passed.
    template <class Values, class Show>
    void Fill(const Values& values, Show show) {
        Clear();
        for (const auto& value : values) show(Add<typename HandlerTraits<Show>::Message>(), value);
    }
    template <class T = SceneObject>
    T& Add() {
        Next();
        return At<T>(_count - 1);
    }
    void Clear();             // hides all items
    void Reserve(int count);  // spawns items in advance, until there are `count`

    int Count() const { return _count; }
    template <class T = SceneObject>
    T& At(int index) const {
        if constexpr (std::is_same_v<T, SceneObject>) {
            return *_items.at(index);
        } else {
            return need(_items.at(index)->get<T>());
        }
    }

protected:
    void Awake() override { Reserve(_reserve); }

    std::string _item;  // the address of the prefab
    int _reserve = 0;

private:
    void Next();

    std::vector<Ref<SceneObject>> _items;  // visible items first
    int _count = 0;
};
