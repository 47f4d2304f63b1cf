#pragma once
#include "debug/console/DebugOptionRegistry.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"

class Label;
class TextField;
class Toggle;

// Replaces each tab with four spaces, because labels draw tabs too narrow.
std::string WithWideTabs(std::string_view text);

// Shows one option in the debug console. Its prefab depends on the kind of option, so some of the controls may be null.
class ConsoleRow : public Component {
public:
    void Show(const DebugOption& option);
    void Refresh();       // shows the current value, unless the tester is typing
    void FinishTyping();  // sets the option to the typed value

    Event<> OnUsing, OnUsed;

protected:
    void Awake() override;
    void Update() override;
    void OnDisable() override { FinishTyping(); }
    void UI_Press();
    void UI_Step(int direction);

    Ref<Label> _name, _value;
    Ref<TextField> _field;
    Ref<Toggle> _toggle;

private:
    template <class Use>
    void Using(Use use);

    DebugOptionRegistry::Address _address;
    std::optional<std::string> _shown;
    bool _isTyped = false;
    Inject<DebugOptionRegistry> _registry;
};
