// What the two home screens have in common. The windows with these names are in both layouts.
#pragma once

class CHero;

namespace home_screens {

constexpr const char* BackpackButton = "maininterface/face/beibao";
constexpr const char* SignInMark = "maininterface/wodezhenrong/peiyuan/nxinlu";
constexpr const char* ActivitiesMark = "maininterface/wodezhenrong/peiyuan/nhuodong";
constexpr const char* FriendsMark = "maininterface/case1/nhaoyou";

const CHero* HeroAt(int place);  // the hero in this place of the troop; null when it is empty

void OpenEquipment();
void OpenSkills();
void OpenRewards();
bool OpenConsole();  // false for all but a game master

}  // namespace home_screens
