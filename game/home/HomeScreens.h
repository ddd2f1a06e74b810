// Shared by the two home screens, CMainInterfaceDialog and CMainInterfaceNewDlg. The layouts of
// both have the windows that are named here.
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
bool OpenConsole();  // only for game masters; returns false for other players

}  // namespace home_screens
