#include <array>
#include <utility>

#include "debug/console/ConsoleRow.h"
#include "debug/console/KeptLog.h"
#include "engine/base/scope.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/scroll_view.h"
#include "ui/lists/InfiniteScroller.h"

// The log tab of the debug console. Lists the log entries, newest last. Tapping an entry shows it in full.
class ConsoleLogTab : public Component {
protected:
    void Awake() override { on(_list->OnObjectAdded, &ConsoleLogTab::Fill); }
    void Update() override;
    void UI_Back() { ShowList(true); }

    Ref<InfiniteScrollerPooledItemSpawner> _list;
    Ref<ScrollView> _entry;
    std::array<Color, 4> _colors;  // one for each LogLevel

private:
    void Fill(int index, SceneObject& row);
    void Open(int index);
    void ShowList(bool shows);

    int _listedVersion = -1;
    Inject<KeptLog> _log;
};
CONTENT(ConsoleLogTab, _list, _entry, _colors, ACTION(UI_Back))

// Refreshes the list when the log has changed. If the list was scrolled to its end, it stays there.
void ConsoleLogTab::Update() {
    if (!_list->running() || _listedVersion == _log->Version()) return;
    _listedVersion = _log->Version();
    ScrollView& view = *_list->object().get<ScrollView>();
    const float below = view.normalizedPosition().y * (view.content().size().y - view.viewport().size().y);
    const bool wasAtEnd = _list->ItemCount == 0 || below < _list->ItemHeight;
    _list->ClearScrollItems();
    _list->ItemCount = _log->Count();
    _list->RefreshScrollItems();
    if (wasAtEnd) view.setVerticalPosition(0);
    _list->UpdateScrollItems();
}

void ConsoleLogTab::Fill(int index, SceneObject& row) {
    constexpr size_t mostBytes = 160;  // more than fits in a row
    const KeptLog::Entry entry = _log->At(index);
    std::string text = entry.Message.substr(0, mostBytes);
    for (char& letter : text) letter = letter == '\n' ? ' ' : letter;
    Label& label = *row.child("Text")->get<Label>();
    label.setText(text);
    label.setColor(_colors[size_t(entry.Level)]);
    row.child("Count")->get<Label>()->setText(entry.Count > 1 ? format("×{}", entry.Count) : "");
    Event<>& click = row.get<Button>()->onClick;
    click.clear();
    on(click, [this, index] { Open(index); });
}

void ConsoleLogTab::Open(int index) {
    const KeptLog::Entry entry = _log->At(index);
    Label& label = *_entry->content().object().get<Label>();
    label.setText(format("{}\n\n{}", WithWideTabs(entry.Message), entry.Location.text()));
    label.setColor(_colors[size_t(entry.Level)]);
    ShowList(false);
    _entry->content().layOut();
    _entry->setVerticalPosition(1);
}

void ConsoleLogTab::ShowList(bool shows) {
    _list->object().setActive(shows);
    _entry->object().parent()->setActive(!shows);
}
