#pragma once
#include "engine/canvas/rectangle.h"

ENUM(Direction, Horizontal, Vertical)

// Arranges its active children in a row or column without resizing them. If a child's size or the spacing is negative,
// the next child overlaps. After a change, the children are rearranged before the next draw.
//
// With "columns", the group is a grid with this many children in each row.
class LayoutGroup : public Component {
public:
    Vec2 preferredSize() const;  // the size that fits all children and the padding
    void rebuild();              // arranges the children now instead of before the next draw

    float spacing() const { return _spacing; }
    void setSpacing(float spacing);
    void setColumns(int columns);
    const Margins& padding() const { return _padding; }

protected:
    void Awake() override;
    void OnEnable() override;

    Direction _direction = Direction::Horizontal;
    Corner _align = Corner::Center;
    float _spacing = 0;
    Margins _padding;
    int _columns = 0;

private:
    struct Row;
    Row rowFrom(size_t first) const;
    Vec2 contentSize() const;
    static Rectangle* placed(const SceneObject& child);
};
