/*
 * Checks what a DefaultLogger writes to its file, to the console and to a FlawWatcher. The fixture
 * gives each test a fresh logger and a file name that is set in SetUp() and deleted in TearDown().
 * written() reads the file back through a stream of its own, so a line counts only once it has
 * left the logger's buffers. The last test hands no logger to the exception, which finds the
 * fixture's one itself.
 */
#include "GUI/include/Logger.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>
#include <regex>
#include <sstream>
#include <thread>

#include "GUI/include/Exceptions.h"
#include "platform/Flaws.h"

namespace GUI {
namespace {

class LoggerTest : public testing::Test {
protected:
    void SetUp() override { logger.setLogFilename(path); }
    void TearDown() override { std::remove(path.c_str()); }

    std::string written() const {
        std::ostringstream text;
        text << std::ifstream(path).rdbuf();
        return text.str();
    }

    // The process id keeps test programs that run at the same time from writing to one file.
    const std::string path = testing::TempDir() + "GUI-" + std::to_string(getpid()) + ".log";
    DefaultLogger logger;
};

TEST_F(LoggerTest, WritesDatedLinesUpToItsLevel) {
    logger.setLoggingLevel(Standard);
    // The % signs must come out as they went in: the text is a message, not a format string.
    logger.logEvent("100%d sure", Standard);
    logger.logEvent("too much", Informative);
    EXPECT_TRUE(std::regex_match(
        written(), std::regex(R"(\d\d/\d\d/\d{4} \d\d:\d\d:\d\d \(Std\) \t100%d sure\n)")))
        << written();
    EXPECT_TRUE(Logger::writes(Standard));
    EXPECT_FALSE(Logger::writes(Informative));
}

TEST_F(LoggerTest, EchoesToTheConsoleWhenAsked) {
    testing::internal::CaptureStdout();
    logger.logEvent("%s and %n", Logger::ToConsole | Errors);
    logger.logEvent("silent", Errors);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "GUI: %s and %n\n");
    EXPECT_NE(written().find("(Error)\t%s and %n\n"), std::string::npos);
}

TEST_F(LoggerTest, OnlyErrorsAreFlaws) {
    platform::FlawWatcher flaws;
    logger.logEvent("a warning", Warnings);
    logger.logEvent("an error", Errors);
    const std::vector<platform::Flaw> found = flaws.take();
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].text, "an error");
    EXPECT_EQ(found[0].kind, platform::Flaw::Error);
}

TEST_F(LoggerTest, IsSilentWithoutAFile) {
    logger.setLogFilename("/nowhere/GUI.log");
    logger.logEvent("lost", Errors);
    logger.setLogFilename(path, true);
    logger.logEvent("kept", Errors);
    EXPECT_EQ(written().find("lost"), std::string::npos);
    EXPECT_NE(written().find("kept"), std::string::npos);
}

TEST_F(LoggerTest, KeepsLinesOfSeveralThreadsWhole) {
    std::vector<std::thread> threads;
    for (int t = 0; t < 4; ++t)
        threads.emplace_back([this] {
            for (int i = 0; i < 200; ++i) logger.logEvent("0123456789", Errors);
        });
    for (std::thread& thread : threads) thread.join();
    std::istringstream lines(written());
    int count = 0;
    // The date and time take 10 + 1 + 8 = 19 characters; what follows must be one whole message,
    // so lines mixed by two threads fail here.
    for (std::string line; std::getline(lines, line); ++count)
        ASSERT_EQ(line.substr(19), " (Error)\t0123456789");
    EXPECT_EQ(count, 800);
}

TEST_F(LoggerTest, ExceptionsLogThemselvesWhereTheyAreThrown) {
    testing::internal::CaptureStdout();
    // Must stay directly above the exception, whose message names the line that constructs it.
    const int line = __LINE__ + 1;
    const UnknownObjectException exception("No window");
    const std::string text = "GUI::UnknownObjectException in file LoggerTest.cpp(" +
                             std::to_string(line) + ") : No window";
    EXPECT_EQ(exception.what(), text);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), text);
    EXPECT_NE(written().find("(Error)\t" + text + "\n"), std::string::npos);
}

}  // namespace
}  // namespace GUI
