#pragma once

class SceneObject;

// A level object's model, to which visuals can be attached.
class IGridModel {
public:
    // Returns the child that visuals are attached to, or null if they are attached to the object itself.
    virtual SceneObject* ArtParent() const = 0;

protected:
    ~IGridModel() = default;
};
