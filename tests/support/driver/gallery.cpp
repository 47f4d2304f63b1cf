#include "support/gallery.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <set>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"
#include "engine/canvas/image.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/title_label.h"
#include "engine/input/pointer.h"
#include "engine/sound/sound.h"
#include "hud/api/HudPanelIds.h"
#include "localisation/LocManager.h"
#include "outside/ads/LocalAdMediation.h"
#include "shop/purchases/IAPService.h"
#include "support/driver/pictures.h"
#include "support/price_wall.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/buttons/PaidButton.h"

namespace {
using Sample = GallerySample::Description;

auto& samples() {
    static std::map<std::string, std::shared_ptr<const Sample>> all;
    return all;
}

std::string nameOf(const Sample& sample) {
    std::string name = sample.panel.ToString() + (sample.state.empty() ? "" : "_" + sample.state);
    std::ranges::replace_if(name, [](unsigned char letter) { return !std::isalnum(letter); }, '_');
    return name;
}

bool hasPlaceholder(const std::string& text) {
    for (size_t i = 0; i + 2 < text.size(); ++i) {
        const bool isClosed = (text[i] == '[' && text[i + 2] == ']') || (text[i] == '{' && text[i + 2] == '}');
        if (isClosed && std::isdigit((unsigned char)text[i + 1])) return true;
    }
    return false;
}

// Checks that the panel's texts fit and have no unfilled placeholders. For the HUD, this includes the texts that float
// above the level.
void checkTexts(Driver& game, PanelID panel) {
    for (Label* label : panel == TollmarkPanelIds::HUD ? findAll<Label>() : game.find(panel).allBelow<Label>()) {
        if (!label->running()) continue;
        const auto complain = [&](const char* what) {
            ADD_FAILURE() << format("{}, {}: {} '{}'", enumName(LocManager::CurrentLanguage()), label->object().path(),
                                    what, label->text());
        };
        if (label->layout().firstOverflowing() >= 0) complain("there is no room for");
        if (hasPlaceholder(label->text())) complain("a value is missing in");
    }
}

Rect onScreen(const SceneObject& element) {
    const Rect area = element.rectangle()->rect();
    const Vec2 low = element.rectangle()->toScreen({area.x, area.y});
    const Vec2 high = element.rectangle()->toScreen({area.right(), area.top()});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool fillsTheScreen(const SceneObject& element) {
    const Rect area = onScreen(element);
    const Vec2 some = Screen::current().size() * 0.05f, most = Screen::current().size() - some;
    return area.x < some.x && area.y < some.y && area.right() > most.x && area.top() > most.y;
}

bool isSeen(const Graphic& graphic) {
    if (!graphic.running() || graphic.color().a <= 0) return false;
    for (const SceneObject* each = &graphic.object(); each; each = each->parent()) {
        const CanvasGroup* group = each->get<CanvasGroup>();
        if (group && group->shownAlpha() <= 0) return false;
    }
    return true;
}

// Checks that nothing in front of the panel overlaps its title. Uses a wide window, which leaves the least height.
void checkTitles(Driver& game, PanelID panel) {
    const Vec2 upright = Screen::current().size();
    if (!Pictures::areWanted()) Screen::current().resize({upright.y * 16 / 9, upright.y});
    SceneObject& root = game.find(panel);
    const std::vector<Canvas*>& canvases = Screen::current().canvases();
    for (Canvas* canvas : canvases) canvas->layOut();
    for (const TitleLabel* title : root.allBelow<TitleLabel>()) {
        if (!isSeen(*title)) continue;
        const Rect ribbon = onScreen(*title->object().parent());
        auto canvas = std::ranges::find(canvases, title->object().rectangle()->canvas());
        while (canvas != canvases.end() && ++canvas != canvases.end()) {
            const bool fliesBy = !(*canvas)->takesPresses();
            if (fliesBy || (*canvas)->object().path().starts_with(root.path())) continue;
            for (const Image* each : (*canvas)->object().allBelow<Image>()) {
                const Rect both = onScreen(each->object()).intersection(ribbon);
                if (!isSeen(*each) || both.width <= 0 || both.height <= 0) continue;
                ADD_FAILURE() << format("{} lies under {}", title->object().path(), each->object().path());
                break;
            }
        }
    }
    Screen::current().resize(upright);
}

// Checks that plain images that fill a portrait window, such as dimmed backgrounds, also fill a wide window.
void checkSides(Driver& game, PanelID panel) {
    const Vec2 screen = Screen::current().size();
    const float widest = screen.y * 21 / 9;
    for (const Graphic* each : game.find(panel).allBelow<Graphic>()) {
        const auto* image = dynamic_cast<const Image*>(each);
        const SceneObject& object = each->object();
        if (!each->running() || !image || !image->sprite().empty() || !fillsTheScreen(object)) continue;
        const Rect area = object.rectangle()->rect();
        EXPECT_LE(object.rectangle()->toScreen({area.x, area.y}).x, (screen.x - widest) / 2)
            << object.path() << " ends beside the column in a wide window";
    }
}

// Tests a sample in all languages. The quick version changes the language while the panel is open, which misses texts
// that are composed in code. The thorough version starts the game once in each language.
class GalleryTest : public testing::Test {
public:
    GalleryTest(const Sample& sample, bool isThorough) : _sample(sample), _isThorough(isThorough) {}

private:
    void TestBody() override {
        if (!_isThorough) return visit(Pictures::areWanted() ? Pictures::language() : "German");
        for (int language = 0; language < LocLanguagesCount; ++language)
            visit(std::string(enumName(LocLanguages(language))));
    }

    void visit(const std::string& language) {
        Player player = _sample.player;
        player.language = language;
        Driver game(player);
        if (_sample.show) _sample.show(game);
        game.waitFor(_sample.panel);
        game.wait(_sample.after);
        if (!game.shows(_sample.panel)) game.fail("The panel has gone before its picture; see the sample's 'after'");
        game.picture(nameOf(_sample));
        const LocLanguages first = LocManager::CurrentLanguage();
        checkTexts(game, _sample.panel);
        checkSides(game, _sample.panel);
        checkTitles(game, _sample.panel);
        for (int i = 1; i < LocLanguagesCount && !_isThorough && !Pictures::areWanted(); ++i) {
            LocManager::SetLanguage(LocLanguages((int(first) + i) % LocLanguagesCount));
            Game::current().frame(0);
            checkTexts(game, _sample.panel);
        }
        if (_sample.stays) game.close();
    }

    const Sample& _sample;
    bool _isThorough;
};

// Describes the button's appearance: the sprites, vertical positions and scales of the button and its children. A press
// should change it.
std::string lookOf(const SceneObject& button) {
    std::string look;
    const auto add = [&](const SceneObject& part) {
        const Image* face = part.get<Image>();
        const Vec2 place = part.rectangle() ? part.rectangle()->anchoredPosition() : Vec2();
        look += format("{} {:.2f} {:.3f};", face ? face->overrideSprite() : "", place.y, part.localScale().x);
    };
    add(button);
    for (const SceneObject* child : button.children()) add(*child);
    return look;
}

// Presses the buttons of a panel one after the other. Each must react at once: visibly when pressed, and with a sound
// when released. Buttons that spend gems, or start a purchase or an ad, must be PaidButtons, which ignore presses right
// after they appear. A quick second click must buy nothing, neither there nor behind the panel. If a press leaves the
// panel, the game is restarted for the remaining buttons.
class AnswerTest : public testing::Test {
public:
    explicit AnswerTest(const Sample& sample) : _sample(sample) {}

private:
    struct Heard : LivingObject {
        explicit Heard(SoundSystem& sound) {
            on(sound.onCreated, [this](SoundId) { ++count; });
        }
        ~Heard() override { end(); }
        int count = 0;
    };

    void TestBody() override {
        while (pressNewOnes()) {
        }
    }

    bool pressNewOnes() {
        Driver game(PriceWall::in(_sample.player));
        game.grant(CurrencyTypes::Gem, 50'000);
        if (_sample.show) _sample.show(game);
        game.waitFor(_sample.panel);
        std::optional<PriceWall> wall;
        if (_sample.panel != TollmarkPanelIds::HUD) wall.emplace(game);
        game.wait(_sample.after);
        bool hasPressed = false;
        while (game.shows(_sample.panel)) {
            SceneObject* button = newOne(game);
            if (!button) break;
            const std::string path = button->path();
            press(game, *button);
            EXPECT_EQ(wall ? wall->Sold : 0, 0) << "the second click on " << path << " buys what lay behind";
            hasPressed = true;
        }
        wall.reset();
        game.kill();
        return hasPressed;
    }

    SceneObject* newOne(const Driver& game) {
        const std::string panel = game.find(_sample.panel).path() + "/";
        for (SceneObject* each : game.pressables()) {
            const std::string path = each->path();
            const bool isSeen = !fillsTheScreen(*each);  // a full-screen button is invisible, and takes taps anywhere
            if (!each->get<Button>() || !path.starts_with(panel) || !isSeen) continue;
            if (_pressed.insert(path).second) return each;
        }
        return nullptr;
    }

    void press(Driver& game, SceneObject& button) {
        const std::string path = button.path(), before = lookOf(button);
        const bool rests = button.get<PaidButton>();
        const double gems = game.wallet(CurrencyTypes::Gem);
        const Vec2 place = button.rectangle()->toScreen(button.rectangle()->rect().center());
        Pointer::current().press(place);
        game.frame();
        game.frame();  // an animation that started in the first frame is visible in the second
        EXPECT_NE(lookOf(button), before) << path << " does not answer by sight";
        const Heard heard(game.service<SoundSystem>());
        Pointer::current().release();
        game.frame();
        EXPECT_GT(heard.count, 0) << path << " does not answer by sound";
        const double left = game.wallet(CurrencyTypes::Gem);
        static constexpr double pauses[] = {0.05, 0.15, 0.25, 0.4};
        game.wait(pauses[_pressed.size() % std::size(pauses)]);
        game.tapScreen(place);
        game.wait(0.5);
        EXPECT_GE(game.wallet(CurrencyTypes::Gem), left) << path << " is paid twice by two clicks";
        const bool isPaid = game.wallet(CurrencyTypes::Gem) < gems || game.service<IAPService>().IsPurchasing() ||
                            game.service<LocalAdMediation>().Screen();
        EXPECT_TRUE(rests || !isPaid) << path << " spends something, also when it has just appeared";
    }

    const Sample& _sample;
    std::set<std::string> _pressed;  // the paths of the buttons that have been pressed
};
}  // namespace

GallerySample::GallerySample(Description description) {
    const auto sample = std::make_shared<const Sample>(std::move(description));
    samples()[nameOf(*sample)] = sample;
    for (const bool isThorough : {false, true}) {
        testing::RegisterTest(isThorough ? "LongGallery" : "Gallery", nameOf(*sample).c_str(), nullptr, nullptr,
                              __FILE__, __LINE__,
                              [=]() -> GalleryTest* { return new GalleryTest(*sample, isThorough); });
    }
    testing::RegisterTest("LongAnswers", nameOf(*sample).c_str(), nullptr, nullptr, __FILE__, __LINE__,
                          [=]() -> AnswerTest* { return new AnswerTest(*sample); });
}

bool GallerySample::existsFor(PanelID panel) {
    return std::ranges::any_of(samples(), [panel](const auto& each) { return each.second->panel == panel; });
}

const std::map<std::string, std::shared_ptr<const Sample>>& GallerySample::all() { return samples(); }
