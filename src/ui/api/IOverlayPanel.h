#pragma once

// A panel that may lie over others without being in their way.
class IOverlayPanel {
public:
    virtual bool TakesBackKey() const = 0;  // if false, the key is for what lies behind the panel

protected:
    ~IOverlayPanel() = default;
};
