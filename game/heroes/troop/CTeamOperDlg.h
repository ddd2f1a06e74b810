#pragma once

#include <array>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

class CHero;

// The windows of one place in the troop editor.
struct STroopOperItemUnit {
    void Reset();
    void Init(const CHero* hero, int place, const CHero* vice1, const CHero* vice2);
    void SetViceHero(const CHero* vice1, const CHero* vice2);

    int place = -1;
    bool hasHero = false;
    GUI::Window* background = nullptr;
    GUI::Window* picture = nullptr;
    GUI::Window* name = nullptr;
    GUI::Window* change = nullptr;
    GUI::Window* light = nullptr;
    GUI::Window* lock = nullptr;
    GUI::Window* camp = nullptr;
    GUI::Window* viceArea = nullptr;
    std::array<GUI::Window*, 2> viceNames{};
};

// Edits the troop: who stands in which place, with which vice heroes. The edited troop is kept in
// static members, because the dialog closes while the player chooses a hero.
class CTeamOperDlg : public CSingletonDialog<CTeamOperDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "teamoperation.layout"; }

    enum Return { Nowhere, ToLineup, ToHome };
    static constexpr int Places = 5;  // places that are shown; the role's troop may have more

    void InitData(Return back);
    void Refresh();
    void OperClose();
    void HandleClick_ShareBtnClicked();

    static void RefreshPosAndKey();  // copies the role's troop into the edited one
    static void RemoveViceHero(int key);
    static void SetViceHero(int place, int firstKey, int secondKey);
    static int GetViceHeroPos(int key);   // index in m_nViceHeroKeys, or -1
    static int GetTroopHeroPos(int key);  // the hero's place in the edited troop, 0 to 4, or -1

    // For each place of the edited troop, the place of the role's troop whose equipment and skills
    // it takes over; -1: none.
    static inline std::array<int, 7> m_nShowPos{};
    static inline std::array<int, 7> m_nShowKeys{};
    static inline std::array<int, 7> m_nShowBaseIDs{};
    // The first vice hero of each place, then the second one of each.
    static inline std::array<int, 2 * Places> m_nViceHeroKeys{};

protected:
    void OnCreate() override;

private:
    void CreateRow(int place);
    void ShowHeroes();
    void ChooseHero(int place);
    int FirstFreePlace(int otherwise) const;

    void HandleClickChange(int place);
    void HandleClickSelect(int place);
    void HandleClickChangeVice(int place);
    void HandleClickOk();
    void HandleClickCancle();

    std::array<STroopOperItemUnit, Places> m_rows;
    Return m_return = Nowhere;
};

// Updates the edited troop when the server sends the role's troop.
std::vector<dravel::gsp::MessageBinding> BindTroopMessages();
