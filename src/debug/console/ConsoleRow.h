#pragma once
#include "debug/console/DebugOptionRegistry.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"

class Label;
class TextField;
class Toggle;

std::string WithWideTabs(std::string_view text);  // turns tabs into four spaces, as labels draw tabs too narrow

// Shows one option. Each kind has a prefab with the parts that it needs.
class ConsoleRow : public Component {
public:
    void Show(const DebugOption& option);
    void Refresh();       // shows the present value, except while the tester types
    void FinishTyping();  // writes the typed value into the option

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
