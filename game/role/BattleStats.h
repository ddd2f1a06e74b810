#pragma once

#include <cmath>

#include "config/Numbers.h"
#include "GUI/include/SafeNumbers.h"

// Rounds to the nearest whole number, halves away from zero.
inline int RoundStat(double value) {
    return GUI::toWhole<int>(std::round(value));
}

// The battle values of a hero or of a piece of equipment.
struct BattleStats {
    int army = 0;
    int attack = 0;
    int defend = 0;
    int wisdom = 0;
    int speed = 0;

    int GetScore() const {
        return GUI::toWhole<int>(army + 2.4 * attack + 3.0 * defend + 1.5 * wisdom + 10.0 * speed);
    }

    // Adds the other values, each divided by `parts`.
    void Add(const BattleStats& other, int parts = 1) {
        army += other.army / parts;
        attack += other.attack / parts;
        defend += other.defend / parts;
        wisdom += other.wisdom / parts;
        speed += other.speed / parts;
    }
};

// Percentages that bonds and passive skills add to the stats.
struct StatPercents {
    // `kind` is one of RaisedStats. Any other number changes nothing.
    void Add(int kind, int percent) {
        using Raised = dravel::gsp::RaisedStats;
        switch (kind) {
            case Raised::Army:
                army += percent;
                break;
            case Raised::Attack:
                attack += percent;
                break;
            case Raised::Defence:
                defend += percent;
                break;
            case Raised::Wisdom:
                wisdom += percent;
                break;
        }
    }

    void Raise(BattleStats& stats) const {
        stats.army = Raised(stats.army, army);
        stats.attack = Raised(stats.attack, attack);
        stats.defend = Raised(stats.defend, defend);
        stats.wisdom = Raised(stats.wisdom, wisdom);
    }

    double army = 0;
    double attack = 0;
    double defend = 0;
    double wisdom = 0;

private:
    static int Raised(int stat, double percent) {
        return GUI::toWhole<int>(stat * (percent / 100 + 1));
    }
};
