#pragma once

#include "game/home/shared/Kept.h"
#include "game/shell/ui/CSingletonDialog.h"

class CHero;

// An evolution goes in steps, each of which takes a copy of the hero.
int StepsOfEvolution(int evolutionsDone);
// The early steps share half of what the whole evolution gives, the last one brings the rest.
int GainOfStep(int wholeGain, int steps, int stepsDone);

// Evolves a hero: shows what the next step gives, and the copy that goes for it.
class CHeroUpgradeDlg : public CSingletonDialog<CHeroUpgradeDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militaryevolution.layout"; }

    void InitData(const CHero* hero, const CHero* material);  // without a hero, the present one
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
