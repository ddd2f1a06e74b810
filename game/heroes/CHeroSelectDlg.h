#pragma once

#include <list>
#include <memory>
#include <vector>

#include "game/heroes/HeroViews.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

class BaseObjectSelectItemUnit;

// Lets the player choose heroes or souls, for whichever screen needs some. The mode, which is its
// enter way, says what is offered, how many can be chosen, what becomes of them, and where the
// player returns to.
class CHeroSelectDlg : public CSingletonDialog<CHeroSelectDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militarychoose.layout"; }

    enum EHeroSelectType : int {
        Receiver = 1,  // of a transfer from hero A; B is the present one
        Material,      // for the evolution of A; B is the present one
        TroopPlace,
        EditorPlace,
        SellHeroes,
        SellSouls,
        OneVice,   // A is the present one
        TwoVices,  // A and B are the present ones
        TimeTask,
        Exchange,
    };
    using Mode = EHeroSelectType;

    void InitData(Mode mode, const CHero* heroA, const CHero* heroB);
    void InitTroopData(Mode mode, int place, const CHero* heroA, const CHero* heroB);
    void InitSoulData(Mode mode);
    void InitHeroTimeTaskData(Mode mode, int taskId, int place);  // places count from 1
    // The heroes must have evolved so often; -1 takes any.
    void InitHeroExchangeData(Mode mode, int tradeId, int evolution,
                              const std::vector<int>& baseIds);

    void RefreshData();
    void SetSelected(int64_t index);  // that row alone
    void run();                       // adds the next row, in the modes that add one a frame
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

    // What is offered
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

    // What a tick in a row does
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

    // What becomes of the choice
    void HandleConfirmBtnClicked();
    CHero* CheckedHero() const;
    std::list<int32_t> CheckedKeys() const;
    void ConfirmPartner();  // of hero A
    void ConfirmTroopPlace();
    void ConfirmEditorPlace();
    void ConfirmSale();
    void ConfirmVices();
    void ConfirmTimeTask();
    void ConfirmExchange();

    // Where the player returns to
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
    int m_subjectId = 0;  // the task or the trade
    int m_evolution = -1;
    bool m_keepsTicks = true;  // when heroes change, until the list is made anew
    std::vector<int> m_baseIds;
    ItemUnitPane m_list;
    RowQueue m_waiting;
};
