#pragma once
#include "engine/canvas/rectangle.h"

ENUM(Direction, Horizontal, Vertical)

// Puts its active children in a row or column, and leaves their sizes as they are. With a negative size or spacing, the
// next child overlaps. After a change, the children are placed anew before the next drawing.
//
// With "columns", the group is a grid that has this many children in each row.
class LayoutGroup : public Component {
public:
    Vec2 preferredSize() const;  // the size in which all children have room, with the padding
    void rebuild();              // places the children now, instead of before the next drawing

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
