#pragma once

// A panel that can be open over others without taking the back key from them.
class IOverlayPanel {
public:
    virtual bool TakesBackKey() const = 0;  // if false, the back key goes to the panel behind this one

protected:
    ~IOverlayPanel() = default;
};
