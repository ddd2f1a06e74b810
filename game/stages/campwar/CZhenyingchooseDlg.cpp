/*
 * Makes the checkboxes of the factions behave like one group: OnCreate() collects them and checks
 * the first, and a common handler keeps one checked after each change.
 */
#include "game/stages/campwar/CZhenyingchooseDlg.h"

#include <algorithm>

#include "GUI/include/elements/Checkbox.h"

void CZhenyingchooseDlg::OnCreate() {
    CDialog::OnCreate();
    for (const char* name :
         {"zhenyingchoose/case/image/faction1/check", "zhenyingchoose/case/image/faction2/check",
          "zhenyingchoose/case/image/faction3/check"}) {
        auto* const box = FindChild<GUI::Checkbox>(name);
        if (!box) continue;
        // True for the first box found only, since the list is still empty then.
        box->setSelected(m_boxes.empty());
        m_boxes.push_back(box);
        On(box, GUI::Checkbox::EventCheckStateChanged,
           [this, box] { HandleCheckStateChanged(box); });
    }
    OnClick("zhenyingchoose/case/image/out", &CZhenyingchooseDlg::OnClose);
}

void CZhenyingchooseDlg::HandleCheckStateChanged(GUI::Checkbox* changed) {
    if (changed->isSelected()) {
        for (GUI::Checkbox* box : m_boxes) box->setSelected(box == changed);
    } else if (std::none_of(m_boxes.begin(), m_boxes.end(),
                            std::mem_fn(&GUI::Checkbox::isSelected))) {
        // The player cannot uncheck the last box, or no faction would be chosen.
        changed->setSelected(true);
    }
}
