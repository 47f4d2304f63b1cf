#include "localisation/labels/UILocLabelTextMesh.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "engine/canvas/label.h"
#include "engine/canvas/texts.h"
#include "localisation/LocManager.h"
#include "localisation/labels/TextAnimation.h"
#include "localisation/labels/TextScroller.h"

CONTENT(UILocLabelTextMesh, _autoScrollSettings)

void UILocLabelTextMesh::Awake() {
    on(Texts::current().onLanguageChanged, &UILocLabelTextMesh::Refresh);
    if (const std::string key = TextMesh().key(); !key.empty()) Set(LocID(key));
}

Label& UILocLabelTextMesh::TextMesh() {
    if (_textMesh) return *_textMesh;
    _textMesh = object().get<Label>();
    if (!_textMesh) {
        logError("Could not find Text component attached to '{}'", object().path());
        _textMesh = &object().add<Label>();
    }
    on(_textMesh->onTextGiven, &UILocLabelTextMesh::LetGo);
    return *_textMesh;
}

// Called when other code sets the label's text. That text then stays, even if the language changes.
void UILocLabelTextMesh::LetGo() {
    if (_isShowing) return;
    _isUsingLocString = false;
    if (auto* animation = object().get<TextAnimation>()) animation->SetEffects({});
    UpdateScrolling();
}

void UILocLabelTextMesh::Set(LocStruct request) {
    if (_isUsingLocString && request == _request) return;
    _request = std::move(request);
    _isUsingLocString = true;
    Refresh();
}

void UILocLabelTextMesh::SetSubstituteStrings(std::vector<LocSubstring> substrings) {
    Set({_request.locId, std::move(substrings), _request.highlightedTextColours});
}

void UILocLabelTextMesh::SetTextDirectly(std::string_view text) {
    if (!_isUsingLocString && text == TextMesh().text()) return;
    _isUsingLocString = false;
    Show(text);
}

void UILocLabelTextMesh::Refresh() {
    if (_isUsingLocString) Show(LocManager::GetTextViaLocHashID(_request));
}

void UILocLabelTextMesh::Show(std::string_view text) {
    std::vector<TextEffect> effects;
    {
        const ScopedFlag showing(_isShowing);
        TextMesh().setText(text.find('{') == text.npos ? text : std::string_view(ParseTextEffects(text, effects)));
    }
    auto* animation = object().get<TextAnimation>();
    if (!animation && !effects.empty()) animation = &object().add<TextAnimation>();
    if (animation) animation->SetEffects(std::move(effects));
    UpdateScrolling();
}

CulledTextResolutionChart UILocLabelTextMesh::GetCulledTextResolutionChart() {
    const std::string& text = TextMesh().text();
    const TextLayout& layout = TextMesh().layout();
    if (layout.firstOverflowing() < 0) return {text, text, text, ""};
    const size_t end = layout.characters[layout.firstOverflowing()].source;
    const size_t space = text.substr(0, end).find_last_of(" \n");
    if (space == text.npos) return {text, text.substr(0, end), text.substr(0, end), text.substr(end)};
    return {text, text.substr(0, end), text.substr(0, space), text.substr(space + 1)};
}

// Returns whether the text is too wide even at its smallest font size.
bool UILocLabelTextMesh::IsTooLong() {
    const TextStyle& style = _scroller ? _scroller->StyleAtRest() : TextMesh().style();
    const Rectangle& room = _scroller ? *_scroller->object().rectangle() : TextMesh().rectangle();
    const float smallest = style.smallestSize > 0 ? style.smallestSize / style.size : 1;
    return TextMesh().preferredSize().x * smallest > room.rect().width;
}

void UILocLabelTextMesh::UpdateScrolling() {
    if (!running() || _autoScrollSettings.empty()) return;
    const auto settings =
        std::ranges::find(_autoScrollSettings, LocManager::CurrentLanguage(), &AutoScrollSettings::Language);
    const bool scrolls = _isUsingLocString && settings != _autoScrollSettings.end() && IsTooLong();
    if (scrolls && !_scroller) _scroller = &TextScroller::StartScrolling(TextMesh());
    if (scrolls) _scroller->settings = *settings;
    if (!scrolls && _scroller) _scroller->StopScrolling();
}
