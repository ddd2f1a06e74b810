#pragma once

#include "game/home/shared/Kept.h"
#include "game/shell/ui/CSingletonDialog.h"

class CHero;

// The number of steps of the next evolution. Each step uses up a copy of the hero.
int StepsOfEvolution(int evolutionsDone);
// What one step adds to a stat. The last step adds at least half of the whole gain; the steps
// before it share the rest.
int GainOfStep(int wholeGain, int steps, int stepsDone);

// Evolves a hero: shows what the next step adds, and the copy that the step uses up.
class CHeroUpgradeDlg : public CSingletonDialog<CHeroUpgradeDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militaryevolution.layout"; }

    void InitData(const CHero* hero, const CHero* material);  // null hero: the present one stays
    void RefreshData();

protected:
    void OnCreate() override;

private:
    void ShowHero(const CHero& hero);
    void ShowNextStep(const CHero& hero);
    void ShowMaterial(const CHero& hero, const CHero& material);
    void AskForMaterial();
    void HandleHeadCellClicked();
    void HandleConfirmBtnClicked();
    void HandleCancelBtnClicked();
    void OnEvolved();

    Kept<CHero> m_hero;
    Kept<CHero> m_material;
};
