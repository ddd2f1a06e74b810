// Tests calls from C++ to Java, with DesktopJava in place of Java, and with a real Java virtual
// machine.
#include "platform/JavaBridge.h"

#include <gtest/gtest.h>

#include <thread>

#include "platform/DesktopJava.h"
#include "tests/platform/Command.h"
#include "tests/TemporaryFolder.h"

namespace platform {
namespace {

constexpr const char* Device = "com/kestrom/orvel/dravel/SystemUIUtil";

TEST(JavaBridge, PassesEveryTypeAndAnswersByIt) {
    DesktopJava java;
    std::string seen;
    java.add(Device, "openUrl", [&](const std::string& address) { seen = address; });
    java.add(Device, "isWifiEnabled", [] { return true; });
    // The price is multiplied by 4 so that a fraction shows in a whole number: 2.5 has to arrive
    // as 10.
    java.add(Device, "join", [](const std::string& text, int count, float price, bool last) {
        return text + "|" + std::to_string(count) + "|" + std::to_string(int(price * 4)) +
               (last ? "|last" : "");
    });

    // The umlaut takes two bytes in UTF-8 and the emoji four, so text beyond ASCII and beyond 16
    // bits has to pass unchanged.
    JavaMethod<void(std::string)>(Device, "openUrl")("https://example.org/?a=\u00e4\U0001F600");
    EXPECT_EQ(seen, "https://example.org/?a=\u00e4\U0001F600");
    EXPECT_TRUE(JavaMethod<bool()>(Device, "isWifiEnabled")());
    const JavaMethod<std::string(std::string, int, float, bool)> join(Device, "join");
    EXPECT_EQ(join("", -7, 2.5f, true), "|-7|10|last");

    // DesktopJava can be called on any thread.
    std::thread([] { EXPECT_TRUE(JavaMethod<bool()>(Device, "isWifiEnabled")()); }).join();
}

TEST(JavaBridge, MissingMethodsAnswerNothing) {
    // No DesktopJava exists yet, so there is nothing to call. The answer is the empty value of the
    // return type.
    EXPECT_EQ(JavaMethod<std::string()>(Device, "getVersionStr")(), "") << "without a machine";

    DesktopJava java;
    java.add(Device, "is3GEnabled", [] { return true; });
    const JavaMethod<std::string(std::string)> text(Device, "getTimeStr");
    EXPECT_FALSE(text);
    EXPECT_EQ(text("1"), "");
    EXPECT_FALSE(JavaMethod<bool()>("no/such/Class", "is3GEnabled")());
    // A method is found by its name together with its signature. The one that was added is "()Z",
    // the one asked for is "(I)Z".
    EXPECT_FALSE(JavaMethod<bool(int)>(Device, "is3GEnabled")(1)) << "another signature";
}

TEST(JavaBridge, SignaturesAreThoseOfJava) {
    using Text = std::string;
    // The inner parentheses keep the commas of the template arguments from splitting the macro's
    // arguments. In the result each text is "Ljava/lang/String;", int is I, float is F, and the
    // return type void follows as V.
    EXPECT_EQ((javaSignature<void, Text, int, Text, int, float, int, Text, Text>()),
              "(Ljava/lang/String;ILjava/lang/String;IFILjava/lang/String;Ljava/lang/String;)V");
    EXPECT_EQ(javaSignature<bool>(), "()Z");
}

TEST(JavaBridge, WorksWithARealVirtualMachine) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "a Java virtual machine loads no library that is built with sanitizers";
#endif
    // The shell returns a non-zero status if it finds no javac, and the test is then skipped.
    if (std::system("command -v javac >/dev/null") != 0) GTEST_SKIP() << "no Java here";
    const TemporaryFolder folder;
    const std::string classes = folder.path;
    // Compiles the Java class into the temporary folder and runs it with the path of the library
    // as its argument. If the compiler fails, java does not start and the result is empty. Only
    // the errors of java go into the file, which lies in the same folder and is deleted with it.
    const std::string result =
        outputOf("javac -d '" + classes +
                 "' '" SOURCE_DIR "/tests/platform/java/Bridge.java' && java -cp '" + classes +
                 "' Bridge '" BINARY_DIR "/libjavabridge.so' 2>'" + classes + "/errors'");
    EXPECT_EQ(result, "\u00e4\U0001F600 ready \U0001F600|-3|1.5 \U0001F600|-3|1.5");
    // The run has to report an error as well, and the file shows that it was written.
    EXPECT_NE(bytesOf(folder.path / "errors").find("expected by the test"), std::string::npos);
}

}  // namespace
}  // namespace platform
