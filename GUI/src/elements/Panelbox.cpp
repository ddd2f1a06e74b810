#include "GUI/include/elements/Panelbox.h"

#include <optional>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/Font.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/src/CreateWindowOf.h"
#include "GUI/src/elements/ClickSound.h"
#include "GUI/src/elements/ScrollPages.h"

namespace GUI {

namespace {

const Image* findPicture(const char* name) {
    return ImagesetManager::getSingleton().findImage("MainControl15", name);
}

}  // namespace

// --- A row

const Image* PanelItem::getBackground() const {
    if (isActive()) return findPicture(d_open ? "AchievementNormalBig" : "AchievementNormalSmall");
    return findPicture(d_open ? "AchievementDisableBig" : "AchievementDisableSmall");
}

Size PanelItem::getSize() const {
    const Image* const background = d_hidden ? nullptr : getBackground();
    return background ? background->getSize() : Size();
}

void PanelItem::draw(GeometryBuffer& buffer, const Rect& row, float alpha,
                     const Rect& clipper) const {
    getBackground()->draw(buffer, row, &clipper, colour(1, 1, 1, alpha));
    drawTexts({buffer, row, alpha, clipper});
}

void PanelItem::Canvas::drawImage(const char* name, const Vector2& offset) const {
    if (const Image* const image = findPicture(name))
        image->draw(buffer, row.getPosition() + offset, &clipper, colour(1, 1, 1, alpha));
}

void PanelItem::Canvas::drawLine(const String& text, float top, const Style& style) const {
    if (Font* const font = System::getSingleton().getDefaultFont())
        drawText(text, {(row.getWidth() - font->getTextExtent(text)) / 2, top}, style);
}

void PanelItem::Canvas::drawText(const String& text, const Vector2& offset,
                                 const Style& style) const {
    Font* const font = System::getSingleton().getDefaultFont();
    if (!font) return;
    ColourRect colours(style.top, style.top, style.bottom, style.bottom);
    colours.modulateAlpha(alpha);
    font->drawText(buffer, text, row.getPosition() + offset, &clipper, colours, 0, 1, 1, false,
                   style.outline != 0, colour(style.outline));
}

bool PanelChengJiuItem::operator<(const PanelItem& other) const {
    const auto* const achievement = dynamic_cast<const PanelChengJiuItem*>(&other);
    if (achievement && d_finishTime != achievement->d_finishTime)
        return d_finishTime > achievement->d_finishTime;
    return PanelItem::operator<(other);
}

void PanelChengJiuItem::drawTexts(const Canvas& canvas) const {
    constexpr Style NotFinishedStyle{0xFF7A7A7A, 0xFF7A7A7A, 0xFF131A21};
    const bool achieved = isActive();
    const Image* const light =
        findPicture(isOpen() ? "AchievementHoverBig" : "AchievementHoverSmall");
    if (light && isMouseOn())
        light->draw(canvas.buffer, canvas.row, &canvas.clipper, colour(1, 1, 1, canvas.alpha));
    if (!achieved) canvas.drawImage("AchievementDisable", {7, 2});
    canvas.drawLine(getText(), 5, achieved ? NameStyle : NotFinishedStyle);
    canvas.drawLine(d_introduction, 25, achieved ? IntroductionStyle : NotFinishedStyle);
    if (!isOpen()) return;
    if (achieved) canvas.drawLine(d_tips, 50, TipsStyle);
    canvas.drawLine(d_extra, achieved || d_showsProgress ? 70 : 50, TipsStyle);
}

void PanelChengWeiItem::drawTexts(const Canvas& canvas) const {
    canvas.drawLine(getText(), 5, NameStyle);
    canvas.drawLine(d_introduction, 25, IntroductionStyle);
    if (!isOpen()) return;
    canvas.drawLine(d_tips, 45, TipsStyle);
    canvas.drawLine(d_extra, 65, TipsStyle);
}

void PanelQiYuanItem::drawTexts(const Canvas& canvas) const {
    constexpr Style IntroductionStyle{0xFF00B2FF, 0xFF00B2FF, 0xFF3030E0};
    constexpr Style TipsStyle{0xFF08BA00, 0xFF08BA00, 0};
    canvas.drawLine(getText(), 5, NameStyle);
    canvas.drawLine(d_introduction, 25, IntroductionStyle);
    if (!isOpen()) return;
    if (d_state == 0) {
        canvas.drawText("gui_error", {20, 45}, TipsStyle);
        canvas.drawText(d_tips, {150, 45}, TipsStyle);
    } else {
        canvas.drawLine(d_tips, 45, TipsStyle);
    }
    canvas.drawLine(d_extra, 70, TipsStyle);
}

// --- The box

Panelbox::Panelbox(const String& type, const String& name) : RowList(type, name, EventNamespace) {
    setShowVertScrollbar(true);
}

void Panelbox::initialiseComponents() {
    RowList::initialiseComponents();
    const auto add = [this](auto& control, const char* type, float width, float height) {
        using Control = std::remove_pointer_t<decltype(control.get())>;
        if (control) return;
        Control* const made = createWindowOf<Control>(type, String());
        if (!made) return;
        made->setSize({{0, width}, {0, height}});
        made->hide();
        made->setWritingXMLAllowed(false);
        addChildWindow(made);
        control = made;
    };
    add(d_progressBar, "GameLook/ProgressBar", 140, 15);
    add(d_combobox, "GameLook/Combobox", 100, 100);
    add(d_button, "GameLook/Button", 60, 22);
    if (d_progressBar) d_progressBar->SetFrameEnable(true);
    if (d_combobox) d_combobox->setReadOnly(true);
}

Panelbox::Place Panelbox::findPlace(std::vector<PanelItem*>& rows, const PanelItem& item, Place) {
    return std::upper_bound(rows.begin(), rows.end(), &item, lbi_less<PanelItem>);
}

void Panelbox::resortList() {
    std::stable_sort(d_items.begin(), d_items.end(), lbi_less<PanelItem>);
}

void Panelbox::resetList() {
    if (d_opened) d_opened->toggleIsOpen();
    RowList::resetList();
}

void Panelbox::forget(const RowItem& row) {
    RowList::forget(row);
    if (d_opened != &row) return;
    d_opened = nullptr;
    hideControls();
}

PanelItem* Panelbox::findFirstItemWithID(int32_t id) const {
    return findRow(d_items, false, [&](const PanelItem& item) {
        return item.getID() == static_cast<uint32_t>(id);
    });
}

// --- One open row

void Panelbox::onMouseButtonDown(MouseEventArgs& e) {
    RowList::onMouseButtonDown(e);
    if (PanelItem* const item = getItemAtPoint(CoordConverter::screenToWindow(*this, e.position)))
        tap(*item);
}

void Panelbox::tap(PanelItem& item) {
    System::getSingleton().PlayUISound(DefaultClickSound);
    if (d_opened && d_opened != &item) d_opened->toggleIsOpen();
    item.toggleIsOpen();
    d_opened = item.isOpen() ? &item : nullptr;
    hideControls();
    rowsChanged();
    PanelboxEventArgs e(this, d_opened);
    fire(EventSelectionChanged, e);
}

void Panelbox::hideControls() {
    for (Window* control :
         std::initializer_list<Window*>{d_progressBar.get(), d_combobox.get(), d_button.get()})
        if (control) control->hide();
}

void Panelbox::placeControls(const Vector2& row) {
    const auto place = [&](Window* control, bool shown, float x, float y) {
        if (!control) return;
        control->setPosition({{0, row.d_x + x}, {0, row.d_y + y}});
        control->setVisible(shown);
    };
    // The open row is examined first, because handlers of the controls' events may remove it.
    const auto* const achievement = dynamic_cast<const PanelChengJiuItem*>(d_opened);
    const auto* const adventure = dynamic_cast<const PanelQiYuanItem*>(d_opened);
    const bool running = d_panelType == Progress && achievement && !achievement->isActive() &&
                         achievement->isProgressShown();
    const int32_t state = d_panelType == Choice && adventure ? adventure->getState() : -1;
    place(d_progressBar.get(), running, 112, 45);
    place(d_combobox.get(), state == 0, 52, 42);
    if (d_panelType == Button)
        place(d_button.get(), true, 290, 70);
    else
        place(d_button.get(), state >= 0 && state <= 2, state == 0 ? 312 : 280, 67);
}

// --- Drawing

void Panelbox::layScrollbars() {
    constexpr float Step = 48;
    const float document = getTotalItemsHeight(), page = getTreeRenderArea().getHeight();
    getVertScrollbar()->setVisible(isVertScrollbarAlwaysShown() || document > page);
    layPage(*getVertScrollbar(), document, page, Step);
}

void Panelbox::populateGeometryBuffer() {
    const Rect& area = getTreeRenderArea();
    float y = area.d_top - getVertScrollbar()->getScrollPosition();
    std::optional<Vector2> opened;  // set if the open row is in view
    for (const PanelItem* item : d_items) {
        const Rect row({area.d_left, y}, {area.getWidth(), getRowHeight(*item)});
        const Rect visible = row.getIntersection(area);
        y = row.d_bottom;
        if (visible.getHeight() <= 0) continue;
        item->draw(getGeometryBuffer(), row, getEffectiveAlpha(), visible);
        if (item == d_opened) opened = row.getPosition();
    }
    if (opened)
        placeControls(*opened);
    else
        hideControls();
}

}  // namespace GUI
