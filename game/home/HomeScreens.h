// What the two forms of the home screen have in common. Their layouts name these windows alike.
#pragma once

class CHero;

namespace home_screens {

constexpr const char* BackpackButton = "maininterface/face/beibao";
constexpr const char* SignInMark = "maininterface/wodezhenrong/peiyuan/nxinlu";
constexpr const char* ActivitiesMark = "maininterface/wodezhenrong/peiyuan/nhuodong";
constexpr const char* FriendsMark = "maininterface/case1/nhaoyou";

const CHero* HeroAt(int place);  // of the troop; null for an empty one

void OpenEquipment();
void OpenSkills();
void OpenRewards();
bool OpenConsole();  // false for all but a game master

}  // namespace home_screens
