#pragma once
#include "engine/base/need.h"
#include "engine/scene/scene.h"

// The items of a list or grid: children made from one template, and used again at the next filling. A LayoutGroup
// beside it puts them in their places; see the widgets List, Grid and ScrollList.
//
//     _tiles->Fill(rewards, [](RewardTile& tile, const auto& reward) { tile.Show(reward); });
class PooledItems : public Component {
public:
    // Shows one item for each value. The first parameter of `show` names the component that it wants of the item.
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

    std::string _item;  // the address of the template
    int _reserve = 0;

private:
    void Next();

    std::vector<Ref<SceneObject>> _items;  // the shown ones first
    int _count = 0;
};
