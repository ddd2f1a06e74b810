// Tests SystemUIUtil, CFileUtil and PlatformWeiboAdapter.
#include "util/SystemUIUtil.h"

#include <gtest/gtest.h>

#include "platform/DesktopJava.h"
#include "util/CFileUtil.h"
#include "util/PlatformWeiboAdapter.h"

namespace {

// The Java classes under which the tests register their answers. A call finds its answer by the
// names of class and method.
constexpr const char* Device = "com/kestrom/orvel/dravel/SystemUIUtil";
constexpr const char* Share = "com/kestrom/orvel/dravel/WeiBoAdapter";

TEST(SystemUIUtil, AsksTheJavaSide) {
    platform::DesktopJava java;
    std::string calls;
    // Joins the arguments in the order of the calls, so that one comparison at the end checks both
    // what reached the Java side and when.
    const auto note = [&](const std::string& text) { calls += text + ";"; };
    java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
             [] { return std::string("/data/\u5251"); });
    java.add(Device, "isWifiEnabled", [] { return true; });
    java.add(Device, "getTimeStr", [](const std::string& time) { return "at " + time; });
    java.add(Device, "getVersionStr", [] { return std::string("1.0"); });
    java.add(Device, "showDefaultAlert", note);
    java.add(Device, "openUrl", note);
    java.add(Device, "restartApp", [&] { note("restart"); });
    java.add(Share, "sendWeibo", note);
    java.add(Share, "repostWeibo",
             [&](const std::string& text, const std::string& post) { note(text + "|" + post); });
    java.add("com/kestrom/orvel/engine/GLSurfaceViewScreenShotUtil", "startScreenShot",
             [&] { note("picture"); });

    EXPECT_EQ(BWLD_UTILS::GetRootDir(), L"/data/\u5251");
    EXPECT_EQ(CFileUtil::GetDocDir(), "/data/\u5251");
    EXPECT_EQ(CFileUtil::GetTempDir(), "/data/\u5251/temp");
    EXPECT_TRUE(SystemUIUtil::testConnectWeb(L""));
    // The time goes to Java as text, and 2^40 shows that it is not cut to 32 bits on the way.
    EXPECT_EQ(SystemUIUtil::getTimeStr(1LL << 40), L"at 1099511627776");
    EXPECT_EQ(SystemUIUtil::getVersionStr(), L"1.0");

    SystemUIUtil::showDefaultAlert(L"\u5251");
    SystemUIUtil::openUrl(L"http://x");
    // This reaches the Java side as restartApp, which is why "restart" comes third in the list.
    SystemUIUtil::showNewVersionMessage();
    PlatformWeiboAdapter::sendWeibo(L"text");
    PlatformWeiboAdapter::repostWeibo(L"text", L"id");
    PlatformWeiboAdapter::cutOutImage();
    EXPECT_EQ(calls, "\u5251;http://x;restart;text;text|id;picture;");
}

// No DesktopJava exists here, so texts come back empty and answers are false. The cache directory
// is then only its last part, "/cache".
TEST(SystemUIUtil, WithoutAJavaSideThereIsNothing) {
    EXPECT_EQ(CFileUtil::GetCacheDir(), "/cache");
    EXPECT_EQ(SystemUIUtil::getVersionStr(), L"");
    EXPECT_FALSE(SystemUIUtil::testConnectWeb(L""));
}

TEST(SystemUIUtil, DeviceIdHasSixBytesAtLeast) {
    // The id is appended, so the "x" stays in front. As long as none is set, six times the
    // character "1" stands in for it. One that is set comes back as its characters, twelve here,
    // and not as the six bytes they spell.
    std::vector<unsigned char> id{'x'};
    EXPECT_TRUE(SystemUIUtil::getMacAddr(id));
    EXPECT_EQ(std::string(id.begin(), id.end()), "x111111");
    SystemUIUtil::setMacAddr("0011223344ff");
    id.clear();
    SystemUIUtil::getMacAddr(id);
    EXPECT_EQ(std::string(id.begin(), id.end()), "0011223344ff");
    // The id is kept outside the test, so the one set above is overwritten before other tests run.
    SystemUIUtil::setMacAddr("");
}

TEST(CFileUtil, PathsHaveOneSlashBetweenTheirParts) {
    for (const char* directory : {"/data/x", "/data/x/"})
        for (const char* name : {"a", "/a"})
            EXPECT_EQ(CFileUtil::MakePath(directory, name), "/data/x/a");
    // Without a directory there is no path at all, rather than one that starts at the root.
    EXPECT_EQ(CFileUtil::MakePath("", "a"), "");
}

}  // namespace
