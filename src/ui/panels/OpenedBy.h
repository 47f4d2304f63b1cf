#pragma once

// A panel that a message opens. TollmarkUIPanelService makes it when the first one comes, and hands it this one and
// all that follow; the panel then shows itself.
//     class ErrorPopup : public UIPanel_Popup, public OpenedBy<UIShowErrorPopupEvent> { …
template <class Message>
class OpenedBy {
public:
    virtual void OnShowPopup(const Message& message) = 0;

protected:
    ~OpenedBy() = default;
};
