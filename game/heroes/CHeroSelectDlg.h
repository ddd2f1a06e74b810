#pragma once

#include <list>
#include <memory>
#include <vector>

#include "game/heroes/HeroViews.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

class BaseObjectSelectItemUnit;

// Lets the player choose heroes or souls, for example to sell them. The mode, which is kept in
// m_iEnterWay, decides what is offered, how many can be chosen, what happens to them, and which
// screen opens afterwards.
class CHeroSelectDlg : public CSingletonDialog<CHeroSelectDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militarychoose.layout"; }

    // What the choice is for. heroA and heroB are parameters of InitData() and InitTroopData().
    enum EHeroSelectType : int {
        Receiver = 1,  // receives the growth of heroA; heroB is the present choice
        Material,      // used up by the evolution of heroA; heroB is the present choice
        TroopPlace,
        EditorPlace,
        SellHeroes,
        SellSouls,
        OneVice,   // heroA is the present vice hero
        TwoVices,  // heroA and heroB are the present vice heroes
        TimeTask,
        Exchange,
    };
    using Mode = EHeroSelectType;

    void InitData(Mode mode, const CHero* heroA, const CHero* heroB);
    void InitTroopData(Mode mode, int place, const CHero* heroA, const CHero* heroB);
    void InitSoulData(Mode mode);
    void InitHeroTimeTaskData(Mode mode, int taskId, int place);  // places count from 1
    // Offers heroes with these base ids. They must have evolved at least `evolution` times; -1: no
    // limit.
    void InitHeroExchangeData(Mode mode, int tradeId, int evolution,
                              const std::vector<int>& baseIds);

    void RefreshData();
    void SetSelected(int64_t index);  // ticks this row, and no other
    void run();                       // adds the next rows, in modes that take several frames
    void OnClose() override;

protected:
    void OnCreate() override;

private:
    friend class BaseObjectSelectItemUnit;
    using Row = BaseObjectSelectItemUnit;
    struct ModeRules;

    const ModeRules& Rules() const;
    void Begin(Mode mode);
    void OnHeroesChanged();
    void RefreshIfStale();
    void SetDialogForSale();
    void OnConsumed();

    // --- The rows of the list
    std::vector<CHero*> OfferedHeroes(bool bestFirst = true) const;
    void RefreshNormalData();
    void RefreshDataAtOnce();
    void RefreshSoulData();
    void RefreshDataOfViceHero();
    bool IsAnyHero(const CHero&) const { return true; }
    bool IsMaterial(const CHero& hero) const;
    bool IsSpare(const CHero& hero) const { return !IsInLineup(hero); }
    bool IsServing(const CHero& hero) const { return IsInLineup(hero); }
    bool IsNewToEditor(const CHero& hero) const;
    bool CanBeVice(const CHero& hero) const;
    bool IsTraded(const CHero& hero) const;
    std::unique_ptr<Row> MakeRow(const CBaseObject* object);
    std::vector<Row*> Rows() const;

    // --- Ticks in the rows
    void OnCheckChanged(Row& row);
    void CheckOne(Row& row);
    void CheckAny(Row&) {}
    void CheckForSale(Row& row);
    void CheckVice(Row& row);
    int VicePlaces() const { return m_iEnterWay == TwoVices ? 2 : 1; }
    void CheckAllOfColor(int color);
    void HandleSaleAllBaiHeroClicked();
    void HandleSaleAllLvHeroClicked();
    void HandleSaleAllLanHeroClicked();

    // --- Using the choice
    void HandleConfirmBtnClicked();
    CHero* CheckedHero() const;
    std::list<int32_t> CheckedKeys() const;
    void ConfirmPartner();  // for the modes Receiver and Material
    void ConfirmTroopPlace();
    void ConfirmEditorPlace();
    void ConfirmSale();
    void ConfirmVices();
    void ConfirmTimeTask();
    void ConfirmExchange();

    // --- Going back to the screen that needed the choice
    void HandleCancelBtnClicked();
    void ToTransfer();
    void ToEvolution();
    void ToLineup();
    void ToEditor();
    void ToHeroList();
    void ToTimeTasks();
    void ToMarket();
    void Leave() { End(); }

    void HandleCreateEffectEnd();

    Kept<CHero> m_heroA;
    Kept<CHero> m_heroB;
    int m_place = -1;
    int m_subjectId = 0;  // id of the task or the trade
    int m_evolution = -1;
    // If true, OnHeroesChanged() leaves the list and its ticks as they are, unless the role has
    // lost a hero or an item that the list shows. RefreshData() sets this to true for an exchange,
    // and to false for the other modes.
    bool m_keepsTicks = true;
    std::vector<int> m_baseIds;
    ItemUnitPane m_list;
    RowQueue m_waiting;
};
