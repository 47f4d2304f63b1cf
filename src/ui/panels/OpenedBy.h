#pragma once
#include "engine/base/living_object.h"
#include "ui/api/PanelID.h"
#include "ui/panels/QueuedPopupMessage.h"

// Declares which messages open a panel. Put this line into the panel's .cpp file:
//     OPENED_BY(ErrorPopup, POPUP_ERROR, UIShowErrorPopupEvent, SlowInternetEvent)
// The first message creates the panel, if it does not exist yet. UIPanel::ShowPopup describes how the panel receives
// the messages.
#define OPENED_BY(Class, id, ...) \
    static const PanelOpenTrigger Class##Trigger##id(TollmarkPanelIds::id, PanelOpenTrigger::Of<Class, __VA_ARGS__>());

// Created by OPENED_BY. Opens the panel when one of its messages is published.
class PanelOpenTrigger {
public:
    template <class Panel, class... Messages>
    struct Of {};
    template <class Panel, class... Messages>
    PanelOpenTrigger(PanelID id, Of<Panel, Messages...>)
        : Id(id),
          ClassName(typeName<Panel>()),
          _fits([](const UIPanel& panel) { return dynamic_cast<const Panel*>(&panel) != nullptr; }),
          _listen([](const PanelOpenTrigger& self, UIPanelService& service, const Life& life) {
              (self.Listen<Panel, Messages>(service, life), ...);
          }) {
        Enter();
    }
    PanelOpenTrigger(const PanelOpenTrigger&) = delete;

    static const std::vector<const PanelOpenTrigger*>& All();
    static void ListenForAll(UIPanelService& service);
    UIPanel& Load(UIPanelService& service) const;  // throws if the panel cannot be used

    const PanelID Id;
    const char* const ClassName;

private:
    template <class Panel, class Message>
    void Listen(UIPanelService& service, const Life& life) const {
        channel<Message>->add({life, [this, &service](const Message& message) {
                                   Ask(service, static_cast<Panel&>(Load(service)), message);
                               }});
    }
    template <class Panel, class Message>
    static void Ask(UIPanelService& service, Panel& panel, const Message& message) {
        if constexpr (requires { panel.OnAsked(message); }) {
            if (const auto content = panel.OnAsked(message)) ShowInTurn(service, panel, *content);
        } else {
            ShowInTurn(service, panel, message);
        }
    }
    template <class Panel, class Content>
    static void ShowInTurn(UIPanelService& service, Panel& panel, const Content& content) {
        if (!QueuedPopupMessage::Keep(service, panel, content)) panel.OnShowPopup(content);
    }
    void Enter();

    bool (*_fits)(const UIPanel& panel);
    void (*_listen)(const PanelOpenTrigger& self, UIPanelService& service, const Life& life);
};
