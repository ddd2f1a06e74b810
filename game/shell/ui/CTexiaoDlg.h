#pragma once

#include <string>

#include "game/shell/ui/CSingletonDialog.h"

namespace Vendrake {
class IEffect;
}

// Plays one effect above all windows. Until it ends, the dialog keeps touches from the windows
// below.
class CTexiaoDlg : public CSingletonDialog<CTexiaoDlg> {
public:
    CTexiaoDlg();
    GUI::String GetLayoutFileName() const override { return "texiao.layout"; }

    // Null when there is no such effect. Then the dialog closes at once.
    Vendrake::IEffect* PlayTexiaoEffect(const std::wstring& name);

protected:
    void OnCreate() override;
};
