// The names of windows in the camp war's dialog, for its source files.
#pragma once

namespace campwar_windows {

constexpr const char* PreviousButton = "zhenying/case/up";
constexpr const char* NextButton = "zhenying/case/down";
constexpr const char* WarScore = "zhenying/case/image/infocase/recent";
constexpr const char* LastWarScore = "zhenying/case/image/infocase/recent2";
constexpr const char* Points =
    "zhenying/case/image/zhandou/zimage/zhenyingzhaninfo/nextzhenyingtime2";

// This branch, weikaiqi, is separate from zhandou below. Both have a check box with the same last
// name, so only the full path tells them apart.
constexpr const char* PrizeButton = "zhenying/case/image/weikaiqi/flag/choosebutton";
constexpr const char* WaitingAutoBox = "zhenying/case/image/weikaiqi/flag/autocostfightcheck";

// These paths already contain the prefix that OnPage in CampWarRound.cpp adds, so pass them to
// Child directly.
constexpr const char* JoinButton = "zhenying/case/image/zhandou/zimage/go";
constexpr const char* CheerButton = "zhenying/case/image/zhandou/zimage/guwu";
constexpr const char* WarAutoBox = "zhenying/case/image/zhandou/zimage/autocostfightcheck";
constexpr const char* Enemies = "zhenying/case/image/zhandou/zimage/zhanbao/army";

}  // namespace campwar_windows
