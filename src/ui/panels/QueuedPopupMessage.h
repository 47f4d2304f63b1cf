#pragma once
#include <memory>

class UIPanel;
class UIPanelService;

// A message that requests a popup, queued because another popup is open. It is delivered when its turn comes, unless it
// is dropped first.
class QueuedPopupMessage {
public:
    virtual ~QueuedPopupMessage() = default;
    virtual void Deliver() const = 0;
    virtual void Drop() const = 0;

    // Queues the message if its popup has to wait. Returns false if the popup can take the message immediately.
    template <class Panel, class Message>
    static bool Keep(UIPanelService& service, Panel& panel, const Message& message) {
        if (!MustWait(service, panel)) return false;
        Enter(service, panel, std::make_unique<For<Panel, Message>>(panel, message));
        return true;
    }

private:
    template <class Panel, class Message>
    struct For;
    static bool MustWait(const UIPanelService& service, const UIPanel& panel);
    static void Enter(UIPanelService& service, UIPanel& panel, std::unique_ptr<const QueuedPopupMessage> message);
};

template <class Panel, class Message>
struct QueuedPopupMessage::For : QueuedPopupMessage {
    For(Panel& panel, const Message& message) : popup(panel), content(message) {}
    void Deliver() const override { popup.OnShowPopup(content); }
    void Drop() const override {
        if constexpr (requires { content.OnNotAsked(); }) content.OnNotAsked();
    }

    Panel& popup;
    const Message content;
};
