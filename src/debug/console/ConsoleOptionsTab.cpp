#include <utility>

#include "debug/console/ConsoleRow.h"
#include "engine/base/game.h"
#include "engine/base/need.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/scroll_view.h"

// The options tab of the debug console. Lists the categories, or the options of the chosen category.
class ConsoleOptionsTab : public Component {
protected:
    void Awake() override { on(_rowList->onScrolled, &ConsoleOptionsTab::ReadRowsInSight); }
    void Update() override;
    void UI_Back() { Open(""); }

    Ref<ScrollView> _categoryList, _rowList;
    Ref<Label> _title;

private:
    static constexpr double ReadSeconds = 0.1;

    void Open(std::string category);
    void ListCategories();
    void ListRows();
    void ReadRowsInSight();
    void FinishTyping();

    std::vector<std::string> _categories;
    std::string _category;  // the chosen category; empty while the categories are listed
    std::vector<Ref<ConsoleRow>> _rows;
    int _listedVersion = -1;
    double _nextRead = 0;
    Inject<DebugOptionRegistry> _registry;
};
CONTENT(ConsoleOptionsTab, _categoryList, _rowList, _title, ACTION(UI_Back))

static void DestroyChildren(SceneObject& parent) {
    for (SceneObject* child : std::vector(parent.children())) child->destroy();
}

static const char* PrefabOf(const DebugOption& option) {
    switch (option.Kind) {
        case DebugOption::Kinds::Button: return option.IsDrastic ? "debug/DrasticRow" : "debug/KeyRow";
        case DebugOption::Kinds::Switch: return "debug/SwitchRow";
        case DebugOption::Kinds::Field: return "debug/FieldRow";
        case DebugOption::Kinds::Stepper: return "debug/StepperRow";
        default: return "debug/ValueRow";
    }
}

// Refreshes the lists and the visible values. The chosen category stays open even if its page has been destroyed,
// because the next level may create the page again.
void ConsoleOptionsTab::Update() {
    if (_listedVersion != _registry->Version()) {
        _listedVersion = _registry->Version();
        ListCategories();
        ListRows();
    }
    if (Game::current().realTime() >= _nextRead) ReadRowsInSight();
}

void ConsoleOptionsTab::Open(std::string category) {
    _category = std::move(category);
    _title->setText(_category);
    _categoryList->object().setActive(_category.empty());
    _rowList->object().parent()->setActive(!_category.empty());
    ListRows();
    _rowList->content().layOut();
    _rowList->setVerticalPosition(1);
}

void ConsoleOptionsTab::ListCategories() {
    if (std::vector<std::string> now = _registry->Categories(); std::exchange(_categories, now) == now) return;
    SceneObject& list = _categoryList->content().object();
    DestroyChildren(list);
    for (size_t i = 0; i < _categories.size(); ++i) {
        SceneObject& item = spawn("debug/Category", object().scope(), &list);
        item.name = _categories[i];
        item.getBelow<Label>()->setText(_categories[i]);
        on(item.get<Button>()->onClick, [this, i] { Open(_categories[i]); });
    }
}

void ConsoleOptionsTab::ListRows() {
    FinishTyping();
    SceneObject& list = _rowList->content().object();
    DestroyChildren(list);
    _rows.clear();
    for (const auto& option : _registry->OptionsIn(_category)) {
        ConsoleRow& row = need(spawn(PrefabOf(*option), object().scope(), &list).get<ConsoleRow>());
        row.Show(*option);
        // Apply the typed text first: a quick tap can arrive before the text field has lost focus.
        on(row.OnUsing, &ConsoleOptionsTab::FinishTyping);
        on(row.OnUsed, [this] { _nextRead = 0; });
        _rows.push_back(&row);
    }
}

void ConsoleOptionsTab::ReadRowsInSight() {
    _nextRead = Game::current().realTime() + ReadSeconds;
    const Rectangle& window = _rowList->viewport();
    for (const Ref<ConsoleRow>& row : _rows) {
        const Rectangle& place = *row->object().rectangle();
        const float middle = window.toLocal(place.toScreen(place.rect().center())).y - window.rect().center().y;
        if (std::abs(middle) < (window.size().y + place.size().y) / 2) row->Refresh();
    }
}

void ConsoleOptionsTab::FinishTyping() {
    for (const Ref<ConsoleRow>& row : _rows) row->FinishTyping();
}
