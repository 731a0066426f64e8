#include "engine/files/Files.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/files/Preferences.h"
#include "engine/files/SafeFile.h"
#include "support/TestFolder.h"

#include <atomic>
#include <filesystem>
#include <gtest/gtest.h>
#include <pthread.h>
#include <random>
#include <signal.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <thread>

namespace {

constexpr auto AcceptAll = [](std::string_view) { return true; };

TEST(FilesTest, SafeNamesStayBelowTheirFolder)
{
    for (const char* name : { "ui/ui_hud", "a", "Room-1.v2/x_y" })
        EXPECT_TRUE(Files::IsSafeName(name)) << name;
    for (const char* name :
        { "", "/etc", "../x", "a/../b", "a//b", "a/", "a\\b", "a b", "%2e", "a\nb", "\xC3\xA4" })
        EXPECT_FALSE(Files::IsSafeName(name)) << name;
}

TEST(FilesTest, ReadsWholeFilesOfAnyKind)
{
    const TestFolder folder;
    const std::string bytes("a\0b\n", 4);
    ASSERT_TRUE(Files::Write(folder / "some", bytes));
    ASSERT_TRUE(Files::Write(folder / "empty", ""));
    EXPECT_EQ(Files::Read(folder / "some"), bytes);
    EXPECT_EQ(Files::Read(folder / "empty"), "");
    EXPECT_EQ(Files::Read(folder / "none"), std::nullopt);
    EXPECT_EQ(Files::Read(folder / "."), std::nullopt);
    EXPECT_NE(Files::Read("/proc/self/status").value_or(""), ""); // it claims to be empty
}

// State number N is N followed by as many letters as make it hard to write at once.
std::string StateText(int number)
{
    return std::to_string(number) + ":" + std::string(200'000 + number, 'x');
}

bool ReadState(std::string_view text, int& number)
{
    number = std::atoi(std::string(text.substr(0, text.find(':'))).c_str());
    return text == StateText(number);
}

// Writes states one after another and tells their numbers, once each is on the disk, through the pipe.
[[noreturn]] void WriteStatesUntilKilled(const std::string& file, int firstNumber, int pipe)
{
    SafeFile safe;
    safe.Open(file, AcceptAll);
    for (int number = firstNumber;; ++number) {
        safe.Write([number] { return StateText(number); });
        if (!safe.Finish() || write(pipe, &number, sizeof number) != sizeof number)
            _exit(1);
    }
}

TEST(SafeFileTest, AWriterKilledAtAnyMomentLosesAtMostTheStateItWasWriting)
{
    const TestFolder folder;
    const std::string file = folder / "save";
    std::mt19937 random { 7 };
    int last = 0;
    for (int round = 0; round < 100; ++round) {
        int pipe[2];
        ASSERT_EQ(::pipe(pipe), 0);
        const pid_t writer = fork();
        if (writer == 0)
            WriteStatesUntilKilled(file, last + 1, pipe[1]);
        close(pipe[1]);
        int written = 0;
        ASSERT_EQ(read(pipe[0], &written, sizeof written), static_cast<ssize_t>(sizeof written));
        usleep(random() % 3000);
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        for (int number = 0; read(pipe[0], &number, sizeof number) > 0;)
            written = number;
        close(pipe[0]);

        SafeFile safe;
        ASSERT_TRUE(safe.Open(file, [&](std::string_view text) { return ReadState(text, last); })) << round;
        ASSERT_GE(last, written);
        ASSERT_LE(last, written + 1);
    }
    for (const std::string& name : Files::List(folder / ""))
        EXPECT_EQ(name.find("broken"), std::string::npos) << name;
}

// Damage to one must leave the other whole.
TEST(SafeFileTest, TheTwoVersionsAreNeverOneFile)
{
    const TestFolder folder(TestFolder::FastParent());
    const std::string file = folder / "save";
    std::atomic<bool> isOver = false, wereOne = false;
    std::thread watch([&] {
        struct stat status { };
        while (!isOver)
            wereOne = wereOne || (stat(file.c_str(), &status) == 0 && status.st_nlink > 1);
    });
    for (int i = 0; i < 3000; ++i)
        Files::WriteSafely(file, std::to_string(i));
    isOver = true;
    watch.join();
    EXPECT_FALSE(wereOne);
    EXPECT_EQ(Files::Read(file), "2999");
    EXPECT_EQ(Files::Read(file + ".old"), "2998");
}

TEST(SafeFileTest, ReadsTheVersionBeforeABrokenOneAndKeepsTheBrokenOneAside)
{
    const TestFolder folder;
    const std::string file = folder / "save";
    auto open = [&](SafeFile& safe, std::string& read) {
        return safe.Open(file, [&](std::string_view text) { return read = text, text.starts_with("good"); });
    };
    std::string read;
    {
        SafeFile safe;
        EXPECT_FALSE(open(safe, read));
        for (const char* text : { "good 1", "good 2" }) {
            safe.Write([text] { return std::string(text); });
            EXPECT_TRUE(safe.Finish());
        }
    }
    ASSERT_TRUE(Files::Write(file, "go"));
    SafeFile safe;
    EXPECT_TRUE(open(safe, read));
    EXPECT_EQ(read, "good 1");
    EXPECT_EQ(Files::Read(file + ".broken"), "go");

    safe.Write([] { return std::string("good 3"); });
    EXPECT_TRUE(safe.Finish());
    EXPECT_EQ(Files::Read(file), "good 3");
    EXPECT_EQ(Files::Read(file + ".old"), "good 1");
}

// A limit on the size of files fails in the same place as a full disk.
class FullDisk {
public:
    explicit FullDisk(rlim_t bytes)
    {
        signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        const rlimit limit { bytes, before.rlim_max };
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before); }

private:
    rlimit before {};
};

TEST(SafeFileTest, AFullDiskLosesNothing)
{
    const TestFolder folder;
    SafeFile safe;
    safe.Open(folder / "save", AcceptAll);
    safe.Write([] { return std::string("small"); });
    EXPECT_TRUE(safe.Finish());
    {
        const FullDisk full(1000);
        safe.Write([] { return std::string(5000, 'x'); });
        EXPECT_FALSE(safe.Finish());
        EXPECT_TRUE(safe.HasFailed());
    }
    EXPECT_EQ(Files::Read(folder / "save"), "small");
    safe.Write([] { return std::string("large"); });
    EXPECT_TRUE(safe.Finish());
    EXPECT_EQ(Files::Read(folder / "save"), "large");
}

// A phone may have none left.
TEST(SafeFileTest, IsWrittenWithoutAThreadOfItsOwn)
{
    const TestFolder folder;
    SafeFile safe;
    safe.Open(folder / "save", AcceptAll);
    pthread_attr_t usual, impossible;
    pthread_getattr_default_np(&usual);
    pthread_attr_init(&impossible);
    pthread_attr_setstacksize(&impossible, std::size_t { 1 } << 50);
    pthread_setattr_default_np(&impossible);
    safe.Write([] { return std::string("text"); });
    pthread_setattr_default_np(&usual);
    EXPECT_TRUE(safe.IsStored());
    EXPECT_EQ(BackgroundWork::RunningCount(), 0);
    EXPECT_EQ(Files::Read(folder / "save"), "text");
}

TEST(PreferencesTest, KeepTypesApartAndSurviveARestart)
{
    const TestFolder folder;
    Preferences::Open(folder / "preferences");
    Preferences::SetInt("count", 3);
    Preferences::SetFloat("share", 1);
    Preferences::SetString("name", "Größe \xFF");
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
    EXPECT_TRUE(Preferences::Save());
    Preferences::Open(folder / "preferences");
    EXPECT_EQ(Preferences::GetInt("count"), 3);
    EXPECT_EQ(Preferences::GetFloat("count", 0.5f), 0.5f);
    EXPECT_EQ(Preferences::GetFloat("share"), 1);
    EXPECT_EQ(Preferences::GetInt("share", 9), 9);
    EXPECT_EQ(Preferences::GetString("name"), "Größe \xEF\xBF\xBD");
    EXPECT_FALSE(Preferences::Has("gone"));
    Preferences::SetString("count", "three");
    EXPECT_EQ(Preferences::GetInt("count", 9), 9);
    Preferences::Open(folder / "others");
    EXPECT_FALSE(Preferences::Has("count"));
}

TEST(PreferencesTest, ADamagedFileGivesWayToTheOneBefore)
{
    const TestFolder folder;
    const std::string file = folder / "preferences";
    Preferences::Open(file);
    for (const int count : { 3, 4 }) {
        Preferences::SetInt("count", count);
        Preferences::Save();
        BackgroundWork::WaitForAll();
    }
    std::string damaged = *Files::Read(file);
    damaged.replace(damaged.find("\"count\": 4") + 9, 1, "5");
    Files::Write(file, damaged);
    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetInt("count"), 3);

    Files::Write(file, damaged);
    Files::Remove(file + ".old");
    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetInt("count"), 5);
    Files::Write(file, R"({ "count": 6 })");
    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetInt("count"), 6);
}

TEST(SecureStoreTest, NobodyElseReadsOrMovesASecret)
{
    const TestFolder folder;
    const std::string file = folder / "secrets";
    SecureStore::Open(file);
    SecureStore::Set("token", "very secret");
    SecureStore::Set("empty", "");
    SecureStore::Open(file);
    EXPECT_EQ(SecureStore::Get("token"), "very secret");
    EXPECT_EQ(SecureStore::Get("empty"), "");
    EXPECT_EQ(SecureStore::Get("other"), "");

    std::string stored = *Files::Read(file);
    EXPECT_EQ(stored.find("very"), std::string::npos);
    struct stat status { };
    for (const std::string& path : { file, file + ".key" }) {
        ASSERT_EQ(stat(path.c_str(), &status), 0);
        EXPECT_EQ(status.st_mode & 0777, 0600u);
    }

    stored.replace(stored.find("token"), 5, "other");
    Files::Write(file, stored);
    SecureStore::Open(file);
    EXPECT_EQ(SecureStore::Get("other"), "");

    Files::Remove(file + ".key");
    SecureStore::Open(file);
    EXPECT_EQ(SecureStore::Get("token"), "");
    SecureStore::Set("token", "new");
    EXPECT_EQ(SecureStore::Get("token"), "new");
}

TEST(SecureStoreTest, AKeyThatCannotBeWrittenAtFirstIsWrittenLater)
{
    const TestFolder folder;
    const std::string file = folder / "secrets";
    std::filesystem::create_directory(file + ".key.tmp"); // is in its way
    SecureStore::Open(file);
    SecureStore::Set("token", "secret");
    std::filesystem::remove(file + ".key.tmp");
    Clock::BeginFrame(11);
    Routine::RunFrame();
    SecureStore::Open(file);
    EXPECT_EQ(SecureStore::Get("token"), "secret");
}

}
