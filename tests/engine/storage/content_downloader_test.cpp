#include "engine/storage/content_downloader.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <memory>

#include "engine/storage/fake_http.h"
#include "engine/storage/files.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

static const std::string groupsJson = R"({"Character": ["models/"], "voices": ["sounds/voices.bank"], "Nothing": []})";

class ContentDownloaderTest : public testing::Test {
protected:
    // Creates the folder of a content server. The program itself comes with groups.json only.
    ContentDownloaderTest() {
        write("groups.json", groupsJson);
        write("models/worker.json", "a round worker");
        write("models/pets/cat.json", "a cat");
        write("sounds/voices.bank", std::string(1000, 'v'));
        list();
        downloader.server = "file://" + server.path();
    }

    void write(const std::string& name, const std::string& text) const {
        const std::string path = server.path() + "/" + name;
        ASSERT_TRUE(makeFolder(std::filesystem::path(path).parent_path().string()));
        ASSERT_TRUE(writeFile(path, text));
    }
    void list() const { ASSERT_EQ(std::system(("tools/list-content " + server.path()).c_str()), 0); }

    template <class T>
    Result<T> wait(Task<Result<T>> task, double seconds = 1) {
        for (double time = 0; task.running() && time < seconds; time += 0.01) {
            http.poll();
            game.frame(0.01);
        }
        if (task.running()) return fail("still running");
        return task.result();
    }
    static std::string found(const std::string& name) {
        std::string problem;
        const std::string path = ContentFiles::find(name, "", problem);
        return path.empty() ? problem : *readFile(path);
    }

    Game game;
    ContentFolder content{{"groups.json", R"({"Character": ["groups.json"]})"}};
    TemporaryFolder server, kept;
    FakeHttp fake;
    HttpClient http{fake};
    ContentDownloader downloader{http, kept.path()};
};

using Names = std::vector<std::string>;

TEST_F(ContentDownloaderTest, WithoutAServerEverythingIsHere) {
    downloader.server = "";
    ASSERT_TRUE(wait(downloader.initialise()));
    EXPECT_EQ(*wait(downloader.locate({"Character"})), Names{"groups.json"});
    EXPECT_EQ(*wait(downloader.downloadSize("Character")), 0u);
    EXPECT_TRUE(wait(downloader.download("Character")));
    EXPECT_EQ(downloader.progress("Character"), 1);
    downloader.removeDownloads("Character");
    EXPECT_EQ(found("groups.json"), R"({"Character": ["groups.json"]})");
}

TEST_F(ContentDownloaderTest, LocatesByGroupLabelAddressAndUnion) {
    ASSERT_TRUE(wait(downloader.initialise()));
    const struct {
        Names keys, names;
    } cases[] = {
        {{"Character"}, {"models/pets/cat.json", "models/worker.json"}},
        {{"voices", "Character"}, {"models/pets/cat.json", "models/worker.json", "sounds/voices.bank"}},
        {{"models/worker"}, {"models/worker.json"}},
        {{"models/pets/cat"}, {"models/pets/cat.json"}},
        {{"models/pets/cat.json", "models/pets/cat"}, {"models/pets/cat.json"}},
        {{"at"}, {}},
        {{"Nothing"}, {}},
        {{}, {}},
    };
    for (const auto& c : cases) EXPECT_EQ(*wait(downloader.locate(c.keys)), c.names) << testing::PrintToString(c.keys);
}

TEST_F(ContentDownloaderTest, DownloadsWhatIsMissingAndKeepsIt) {
    ASSERT_TRUE(wait(downloader.initialise()));
    EXPECT_EQ(*wait(downloader.downloadSize("Character")), 19u);
    EXPECT_EQ(found("models/worker.json"), "there is no file 'models/worker.json'");
    ASSERT_TRUE(wait(downloader.download("Character")));
    EXPECT_EQ(found("models/worker.json"), "a round worker");
    EXPECT_EQ(*wait(downloader.downloadSize("Character")), 0u);

    ContentFiles::useFolder(ContentFiles::folder());
    ContentDownloader later(http, kept.path());
    later.server = "file:///gone";
    ASSERT_TRUE(wait(later.initialise())) << "what was downloaded serves without the server too";
    EXPECT_EQ(*wait(later.downloadSize("Character")), 0u);
    EXPECT_EQ(found("models/worker.json"), "a round worker");
    later.removeDownloads("Character");
    EXPECT_EQ(found("models/worker.json"), "there is no file 'models/worker.json'");
    EXPECT_EQ(*wait(later.downloadSize("Character")), 19u);
}

// Until the server responds, content comes from the downloads of the previous run, unless the program has been updated.
TEST_F(ContentDownloaderTest, TheNextStartBeginsWithWhatWasDownloaded) {
    const std::string own = ContentFiles::folder();
    const auto start = [&] {
        ContentFiles::useFolder(own);
        auto started = std::make_unique<ContentDownloader>(http, kept.path());
        started->findEarlierDownloads();
        started->server = downloader.server;
        return started;
    };
    const auto bring = [&](ContentDownloader& started) {
        EXPECT_TRUE(wait(started.initialise()));
        EXPECT_TRUE(wait(started.download("Character")));
    };
    ASSERT_TRUE(makeFolder(own + "/models"));
    ASSERT_TRUE(writeFile(own + "/models/worker.json", "an old worker"));
    bring(*start());
    EXPECT_EQ(found("models/worker.json"), "a round worker");

    auto offline = start();
    EXPECT_EQ(found("models/worker.json"), "a round worker");
    offline->server = "";
    ASSERT_TRUE(wait(offline->initialise()));
    EXPECT_EQ(found("models/worker.json"), "a round worker");

    start();
    EXPECT_EQ(found("models/worker.json"), "a round worker");
    auto rescued = start();
    EXPECT_EQ(found("models/worker.json"), "an old worker") << "a download may have ended the last start at once";
    bring(*rescued);

    ASSERT_TRUE(writeFile(kept.path() + "/models/worker.json", "a round"));
    auto torn = start();
    EXPECT_EQ(found("models/worker.json"), "an old worker");
    EXPECT_EQ(found("models/pets/cat.json"), "a cat");
    bring(*torn);
    EXPECT_EQ(found("models/worker.json"), "a round worker");

    ASSERT_TRUE(writeFile(own + "/models/worker.json", "a brand-new worker"));
    for (const char* away : {"", "file:///gone", ""}) {
        auto updated = start();
        updated->server = away;
        ASSERT_TRUE(wait(updated->initialise()));
        EXPECT_EQ(found("models/worker.json"), "a brand-new worker") << "until the server was asked";
    }
    bring(*start());
    start();
    EXPECT_EQ(found("models/worker.json"), "a round worker");

    ASSERT_TRUE(removeFile(server.path() + "/models/worker.json"));
    list();
    bring(*start());
    EXPECT_EQ(found("models/worker.json"), "a brand-new worker") << "the server offers none any more";
}

TEST_F(ContentDownloaderTest, UsesNoDamagedFile) {
    ASSERT_TRUE(wait(downloader.initialise()));
    write("models/worker.json", "A round worker");  // different content of the same length
    const Result<> result = wait(downloader.download("Character"));
    EXPECT_NE(result.error.find("models/worker.json is not the file that files.json names"), std::string::npos)
        << result.error;
    EXPECT_EQ(found("models/worker.json"), "there is no file 'models/worker.json'");

    write("models/worker.json", "a round worker");
    ASSERT_TRUE(wait(downloader.download("Character")));
    ASSERT_TRUE(writeFile(kept.path() + "/models/worker.json", "a round"));
    ContentDownloader later(http, kept.path());
    later.server = downloader.server;
    ASSERT_TRUE(wait(later.initialise()));
    EXPECT_EQ(*wait(later.downloadSize("Character")), 14u) << "only the torn one";
    ASSERT_TRUE(wait(later.download("Character")));
    EXPECT_EQ(found("models/worker.json"), "a round worker");
}

TEST_F(ContentDownloaderTest, RefusesListsThatLeadOutOfTheFolder) {
    ASSERT_TRUE(writeFile(server.path() + "/files.json", R"({"../../evil": {"size": 1, "sha256": ""}})"));
    const Result<> result = wait(downloader.initialise());
    EXPECT_EQ(result.error.substr(0, 12), "\"../../evil\"");
}

TEST_F(ContentDownloaderTest, AListThatCannotBeReadLeavesTheLastOne) {
    ASSERT_TRUE(wait(downloader.initialise()));
    for (const char* list : {"groups.json", "files.json"}) {
        const std::string right = *readFile(server.path() + "/" + list);
        write(list, "<html>Please log in</html>");
        EXPECT_EQ(wait(downloader.initialise()).error, std::string(list) + " is damaged");
        write(list, right);

        ContentDownloader later(http, kept.path());
        later.server = "file:///gone";
        EXPECT_TRUE(wait(later.initialise())) << list;
        EXPECT_EQ(*wait(later.downloadSize("Character")), 19u) << list;
    }
}

TEST_F(ContentDownloaderTest, GoesOnWithALostDownload) {
    downloader.server = "https://content";
    const auto answer = [&](const std::string& name) {
        fake.answer("https://content/" + name, {.status = 200, .body = *readFile(server.path() + "/" + name)});
    };
    const Result<> offline = [&] {
        fake.answer("https://content/groups.json", {.error = "no route"});
        return wait(downloader.initialise());
    }();
    EXPECT_EQ(offline.error, "https://content/groups.json: no route");

    answer("groups.json");
    answer("files.json");
    ASSERT_TRUE(wait(downloader.initialise()));
    answer("models/worker.json");
    Task<Result<>> download = downloader.download("Character");
    for (int i = 0; i < 10; ++i) {
        http.poll();
        game.frame(0.01);
    }
    EXPECT_TRUE(download.running());
    EXPECT_NEAR(downloader.progress("Character"), 14 / 19., 1e-9);
    fake.answer("https://content/models/pets/cat.json", {.error = "connection lost"});
    EXPECT_EQ(wait(std::move(download)).error, "https://content/models/pets/cat.json: connection lost");

    fake.requests.clear();
    answer("models/pets/cat.json");
    ASSERT_TRUE(wait(downloader.download("Character")));
    EXPECT_EQ(fake.requests.size(), 1u) << "the other file is here already";
    EXPECT_EQ(found("models/pets/cat.json"), "a cat");
}

TEST_F(ContentDownloaderTest, FailsAsItIsTold) {
    downloader.server = "";
    ASSERT_TRUE(wait(downloader.initialise()));
    using Fault = SimulatedContentFault;
    const struct {
        Fault fault;
        const char *locate, *size, *download;
    } cases[] = {
        {{.step = Fault::Locate, .error = "broken"}, "broken", "", ""},
        {{.step = Fault::Size, .error = "broken"}, "", "broken", "broken"},
        {{.step = Fault::Download, .error = "broken"}, "", "", "broken"},
        {{.step = Fault::Download, .delay = 3}, "", "", "still running"},
        {{.step = Fault::Download, .delay = 0.5}, "", "", ""},
        {{.step = Fault::Locate, .answers = false}, "still running", "", ""},
    };
    for (const auto& c : cases) {
        downloader.faults["Character"] = c.fault;
        const std::string name = std::to_string(c.fault.step) + c.fault.error;
        EXPECT_EQ(wait(downloader.locate({"Character"})).error, c.locate) << name;
        const Result<uint64_t> size = wait(downloader.downloadSize("Character"));
        EXPECT_EQ(size.error, c.size) << name;
        EXPECT_EQ(*size > 0, c.fault.step == Fault::Download) << name;
        EXPECT_EQ(wait(downloader.download("Character")).error, c.download) << name;
    }
    EXPECT_EQ(wait(downloader.locate({"Character"}), 30).error, "Character did not answer in time");
}

TEST(ContentDownloader, TheGroupsOfTheGameNameWhatExists) {
    Game game;
    FakeHttp fake;
    HttpClient http(fake);
    ContentDownloader downloader(http, "");
    const LogRecorder log;
    Task<Result<>> task = downloader.initialise();
    EXPECT_TRUE(task.result());
    EXPECT_EQ(log.text(), "");
}
