#pragma once
#include "engine/canvas/rectangle.h"

ENUM(Direction, Horizontal, Vertical)

// Puts its active children in a row or column, in the size that they have. Both sizes and spacing may be negative; the
// next one then overlaps. Changes are followed before the next drawing.
//
// With "columns" it is a grid: a row is full after so many, and the next begins below it.
class LayoutGroup : public Component {
public:
    Vec2 preferredSize() const;  // that all have room in, with the padding
    void rebuild();              // now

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
