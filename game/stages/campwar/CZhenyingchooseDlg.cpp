#include "game/stages/campwar/CZhenyingchooseDlg.h"

#include <algorithm>

#include "game/stages/campwar/CZhenyingDlg.h"
#include "GUI/include/elements/Checkbox.h"

void CZhenyingchooseDlg::OnCreate() {
    CDialog::OnCreate();
    for (size_t i = 0; i < m_boxes.size(); ++i) {
        const std::string panel = "zhenyingchoose/case/image/faction" + std::to_string(i + 1);
        Child(panel + "/flag")->setProperty("Image", FactionFlags[i]);
        GUI::Checkbox* const box = m_boxes[i] = Child<GUI::Checkbox>(panel + "/check");
        box->setSelected(i == 0);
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
        changed->setSelected(true);
    }
}
