#pragma once
#include "engine/base/need.h"
#include "engine/scene/scene.h"

// Makes the items of a list or grid from one prefab, and uses them again at the next filling. A LayoutGroup on the same
// object arranges the items; see the widgets List, Grid and ScrollList.
//
//     _tiles->Fill(rewards, [](RewardTile& tile, const auto& reward) { tile.Show(reward); });
class PooledItems : public Component {
public:
    // Shows one item for each value, and calls `show` with a component of the item and the value. The type of the first
    // parameter says which component.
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
    void Reserve(int count);  // makes `count` items now, so that showing them later takes no time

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

    std::vector<Ref<SceneObject>> _items;  // the shown items come first
    int _count = 0;
};
