"""The looks of all widgets, the scheme that binds them to window types, and the fonts."""

import pathlib
import shutil
import struct

import gallery

WHITE, PALE, MUTED, GOLD_TEXT, GREYED = "FFFFFFFF", "FFD5DCEC", "FFA9B7D6", "FFF3DC9C", "FF9AA3B8"
SMALL, BODY, LARGE = "small-10", "simhei-12", "hkhb-14"
TOP_BAR, BOTTOM_BAR = 128, 100  # their heights


# --- XML of a look -------------------------------------------------------------------------------

def element(tag, /, *inside, **attributes):
    head = "<%s%s" % (tag, "".join(' %s="%s"' % item for item in attributes.items()))
    body = "".join(inside)
    return head + (">%s</%s>" % (body, tag) if body else "/>")


def dimension(kind, value):
    scale, offset = value if isinstance(value, tuple) else (0, value)
    return element("Dim", element("UnifiedDim", scale=scale, offset=offset, type=kind), type=kind)


def area(x=0, y=0, width=(1, 0), height=(1, 0)):
    """Each side in pixels, or as (part of the window, pixels)."""
    return element("Area", *map(dimension, ("LeftEdge", "TopEdge", "Width", "Height"), (x, y, width, height)))


def inset(margin, top=None):
    top = margin if top is None else top
    return area(margin, top, (1, -2 * margin), (1, -margin - top))


FRAME_PARTS = {"": "Background", "TopLeft": "TopLeftCorner", "TopRight": "TopRightCorner",
               "BottomLeft": "BottomLeftCorner", "BottomRight": "BottomRightCorner",
               "Left": "LeftEdge", "Right": "RightEdge", "Top": "TopEdge", "Bottom": "BottomEdge"}


def frame(name, where=area(), imageset="skin"):
    images = (element("Image", imageset=imageset, image=name + part, type=kind)
              for part, kind in FRAME_PARTS.items())
    return element("FrameComponent", where, *images, element("VertFormat", type="Stretched"),
                   element("HorzFormat", type="Stretched"))


def image(name, where=area(), imageset="skin", vertical="Stretched", horizontal="Stretched"):
    return element("ImageryComponent", where, element("Image", imageset=imageset, image=name),
                   element("VertFormat", type=vertical), element("HorzFormat", type=horizontal))


def image_of(property_name, where=area(), tint=WHITE):
    return element("ImageryComponent", where, element("ImageProperty", name=property_name),
                   element("Colour", colour=tint),
                   element("VertFormat", type="Stretched"), element("HorzFormat", type="Stretched"))


def text(colour=WHITE, where=area(), horizontal="CentreAligned", vertical="CentreAligned"):
    return element("TextComponent", where, element("Colour", colour=colour),
                   element("VertFormat", type=vertical), element("HorzFormat", type=horizontal))


def look(name, *parts, states=None, areas=None):
    """`states` maps names to components, or to the name of an earlier state that looks the same."""
    made = list(parts)
    if name.endswith(("Button", "Checkbox")):
        made.append(settings(EnableSound=True))
    for area_name, where in (areas or {}).items():
        made.append(element("NamedArea", where, name=area_name))
    sections, imagery = [], []
    for state, components in (states or {}).items():
        if isinstance(components, str):
            section = components
        else:
            section = state
            sections.append(element("ImagerySection", *components, name=state))
        imagery.append(element("StateImagery",
                               element("Layer", element("Section", section=section)), name=state))
    return element("WidgetLook", *made, *sections, *imagery, name="GameLook/" + name)


def child(kind, suffix, where, **properties):
    return element("Child", where, *(element("Property", name=key, value=value)
                                     for key, value in properties.items()),
                   type="GameLook/" + kind, nameSuffix=suffix)


def definition(name, value="", redraw="true"):
    return element("PropertyDefinition", name=name, initialValue=value, redrawOnWrite=redraw)


def setting(name, value):
    return element("Property", name=name, value=value)


def settings(**values):
    return "".join(setting(name, value) for name, value in values.items())


def placed(*sides):
    """The area of a window whose layout gives none: left, top, right and bottom, each as in area()."""
    pairs = (side if isinstance(side, tuple) else (0, side) for side in sides)
    return setting("UnifiedAreaRect", "{%s}" % ",".join("{%g,%g}" % pair for pair in pairs))


def section(name, *components):
    return element("ImagerySection", *components, name=name)


# --- The widgets ---------------------------------------------------------------------------------
# Window type: (widget, renderer, look). Types that share a look name it.

NOTHING = {"Enabled": (), "Disabled": "Enabled"}
VERTICAL_BAR = child("VerticalScrollbar", "__auto_vscrollbar__", area((1, -14), 4, 12, (1, -8)))
HORIZONTAL_BAR = child("HorizontalScrollbar", "__auto_hscrollbar__", area(4, (1, -14), (1, -8), 12))
BARS = (VERTICAL_BAR, HORIZONTAL_BAR)


def in_well(name):
    return {"Enabled": (frame(name),), "Disabled": "Enabled"}


DECORATION = settings(MousePassThroughEnabled=True)
ROOT = settings(DisplaySizeChangePosEnabled=False)  # stays where its layout puts it
WHOLE = placed(0, 0, (1, 0), (1, 0))
BARE = settings(FrameEnabled=False, BackgroundEnabled=False)
TINTS = {"Normal": WHITE, "Pushed": "FFB0B0B0", "Disabled": "FF707070"}


def showing(*components):
    return {"Enabled": components, "Disabled": "Enabled"}


def written(name, font, colour, horizontal="LeftAligned", vertical="VertCentred"):
    """A text without a ground. A dark edge keeps it readable on pictures."""
    return look(name, DECORATION, BARE, WHOLE,
                settings(Font=font, TextColours=colour, HorzFormatting=horizontal, VertFormatting=vertical,
                         BorderEnable=True, BorderColour="FF0A0E18"),
                states=NOTHING, areas={"WithFrameTextRenderArea": area()})


def pictured(name, *defaults):
    return look(name, ROOT, BARE, *defaults, states={**NOTHING, "WithFrameImage": (image_of("Image"),)},
                areas={"ImageArea": area()})


def button(name, frame_name, font):
    return look(name, setting("Font", font), states={
        state: (frame(frame_name + state), text(WHITE if state != "Disabled" else GREYED,
                                                area(4, 1 if state == "Pushed" else 0, (1, -8), (1, -2))))
        for state in TINTS})


def round_button(name, picture, *defaults):
    return look(name, *defaults, states={
        state: (element("ImageryComponent", area(), element("Image", imageset="skin", image=picture),
                        element("Colour", colour=tint), element("VertFormat", type="Stretched"),
                        element("HorzFormat", type="Stretched")),) for state, tint in TINTS.items()})


def tab(name, frames, *defaults, icon=(), caption=inset(6, 2)):
    """`frames` are those of the tab at rest and of the chosen tab."""
    normal, chosen = ((frame(each),) if each else () for each in frames)
    return look(name, *defaults, definition("NormalTextColour", PALE),
                *(definition(state + "TextColour", WHITE) for state in ("Hover", "Pushed", "Selected")),
                *(definition(state + "BorderColour", "FF0A0E18")
                  for state in ("Normal", "Hover", "Pushed", "Disabled", "Selected")),
                states={"Normal": normal + icon, "SelectedNormal": chosen + icon,
                        "Disabled": (frame("TabDisabled"),) + icon, "SelectedDisabled": "Disabled"},
                areas={"TextRenderArea": caption})


def picture_button(name):
    """Draws the pictures that its properties name, and its text over them."""
    pictures = ("Normal", "Pushed", "Disabled")
    return look(name, *(definition(state + "Image") for state in pictures),
                states={state: (image_of(state + "Image"), text()) for state in pictures})


def toggle(name, off, on, size=36):
    mark = area(0, (0.5, -size / 2), size, size)
    caption = text(PALE, area(size + 8, 0, (1, -size - 8)), "LeftAligned")
    return look(name, setting("Font", BODY),
                states={"Normal": (image(off, mark), caption), "SelectedNormal": (image(on, mark), caption)})


def scrollbar(name, vertical):
    buttons = [child("ScrollThumb", "__auto_thumb__",
                     area(0, 0, (1, 0), 40) if vertical else area(0, 0, 40, (1, 0)),
                     **{"VertFree" if vertical else "HorzFree": "True"})]
    for suffix in ("__auto_incbtn__", "__auto_decbtn__"):
        buttons.append(child("Invisible", suffix, area(0, 0, 0, 0)))
    return look(name, setting("VerticalScrollbar", str(vertical)), *buttons, states=in_well("Track"),
                areas={"ThumbTrackArea": area()})


def caret(width):
    return section("Caret", image("Caret", area(0, 2, width, (1, -4)))) + \
           section("Carat", image("Caret", area(0, 2, width, (1, -4))))


def typed(name, *children, margin=12, states=None, caret_width=2):
    states = states or {"Enabled": (frame("Well"),), "ReadOnly": "Enabled", "Disabled": "Enabled"}
    return look(name, *children, definition("SelectedTextColour", GOLD_TEXT), caret(caret_width),
                states={**states, "ActiveSelection": (image("Selection"),),
                        "InactiveSelection": (image("SelectionPale"),)},
                areas=dict.fromkeys(("TextArea", "TextAreaVScroll"), area(margin, 4, (1, -2 * margin), (1, -8))))


def rows(name, *extra, area_name="ItemRenderingArea", bars=BARS):
    return look(name, *bars, *extra, states=in_well("Well"), areas={area_name: inset(8)})


def tree(name, *bars):
    buttons = {"OpenTreeButton": "TreeClose", "CloseTreeButton": "TreeOpen", "OpenInfoButton": "Info",
               "CloseInfoButton": "Wrong"}
    return rows(name, *(section(button, image(picture, imageset="component")) for button, picture in buttons.items()),
                bars=bars)


STATIC = {"Enabled": (), "Disabled": "Enabled", "EnabledFrame": (frame("Card"),), "DisabledFrame": "EnabledFrame",
          "WithFrameEnabledBackground": (frame("Well"),), "WithFrameDisabledBackground": (frame("Well"),),
          "NoFrameEnabledBackground": (frame("Well"),), "NoFrameDisabledBackground": (frame("Well"),)}

# Name: font, colour and alignment.
TEXTS = {
    "Title": (LARGE, GOLD_TEXT, "HorzCentred"),
    "Name": (BODY, GOLD_TEXT),
    "Label": (BODY, PALE),
    "Value": (BODY, WHITE),
    "Amount": (BODY, WHITE, "RightAligned"),
    "Caption": (BODY, WHITE, "HorzCentred"),
    "Note": (SMALL, MUTED),
    "SmallCaption": (SMALL, PALE, "HorzCentred"),
    "Paragraph": (BODY, PALE, "WordWrapLeftAligned", "TopAligned"),
    "Message": (BODY, WHITE, "WordWrapCentred"),
}

# Windows that hold other windows. Name: what they draw, and their defaults.
GROUNDS = {
    "Screen": ((), WHOLE),
    "Page": ((image("Shade"),), definition("KeepsTop"), placed(0, TOP_BAR, (1, 0), (1, -BOTTOM_BAR))),
    "TallPage": ((image("Shade"),), definition("KeepsTop"), placed(0, 0, (1, 0), (1, -BOTTOM_BAR))),
    "Popup": ((image("Veil"),), WHOLE),
    "TopBar": ((frame("TopBar"),), placed(0, 0, (1, 0), TOP_BAR)),
    "BottomBar": ((frame("BottomBar"), image("Veil", area(0, 3, (1, 0), 20))),
                  placed(0, (1, -BOTTOM_BAR), (1, 0), (1, 0))),
    "Row": ((frame("Card", area(0, 3, (1, 0), (1, -6))),), placed(0, 0, 608, 116)),
    "Panel": ((frame("Panel"),), placed(40, 280, 600, 680)),
    "Speech": ((frame("Tip"),), DECORATION, WHOLE),
    # An effect on a window lies under its children, so the root itself draws the plate behind it.
    "Waiting": ((frame("Panel", area((0.5, -112), (0.5, -104), 224, 248)),), WHOLE),
    "Pane": ((), DECORATION, WHOLE),
    "Card": ((frame("Card"),), DECORATION, WHOLE),
    "Well": ((frame("Well"),), DECORATION, WHOLE),
    "Paper": ((frame("Paper"),), DECORATION, WHOLE),
    # The home screen's carousel and its pictures are squares; what they show keeps its own shape.
    "Scenery": ((image_of("Image", area(0, (0.5, -220), (1, 0), 440)),), definition("Image")),
    "Figure": ((image_of("Image", area((91 / 512, 0), (46 / 512, 0), (330 / 512, 0), (420 / 512, 0))),),
               definition("Image"), DECORATION),
    "Line": ((image("Line", area(0, (0.5, -1), (1, 0), 2)),), DECORATION),
    "Heading": ((frame("Title"), text("FF132842")), DECORATION, settings(Font=LARGE, ClippedByParent=False),
                placed((0.5, -160), -22, (0.5, 160), 26)),
}

# Name: defaults.
PICTURES = {
    "Picture": (DECORATION, WHOLE),
    "TapPicture": (WHOLE,),
    "Mark": (DECORATION, settings(Image="set:skin image:Mark", ClippedByParent=False, AlwaysOnTop=True),
             placed((1, -22), -2, (1, 2), 22)),
}

# Name: frame and font.
BUTTONS = {"Button": ("Button", LARGE), "SecondaryButton": ("Secondary", LARGE),
           "SmallButton": ("Button", BODY), "SmallSecondaryButton": ("Secondary", BODY)}

RICH = settings(Font=BODY, ReadOnly=True, BackGroundEnable=False)
CLEAR = {**NOTHING, "ReadOnly": "Enabled"}

LOOKS = [
    *(written(name, *style) for name, style in TEXTS.items()),
    *(look(name, ROOT, *defaults, states=showing(*drawn)) for name, (drawn, *defaults) in GROUNDS.items()),
    *(pictured(name, *defaults) for name, defaults in PICTURES.items()),
    *(button(name, *style) for name, style in BUTTONS.items()),
    look("IconButton", definition("Image"), setting("Font", SMALL),
         states={state: (image_of("Image", area(11, 0, (1, -22), (1, -22)), tint),
                         text(GOLD_TEXT, area(0, (1, -24), (1, 0), 24))) for state, tint in TINTS.items()}),
    look("PictureButton", definition("Image"), setting("Font", BODY),
         states={state: (image_of("Image", tint=tint), text()) for state, tint in TINTS.items()}),
    # Looks like a tab. The game disables the one whose page is shown.
    look("PageButton", setting("Font", BODY),
         states={"Normal": (frame("TabNormal"), text(PALE)), "Pushed": "Normal",
                 "Disabled": (frame("TabSelected"), text())}),
    round_button("PlusButton", "Plus"), round_button("MinusButton", "Minus"),
    round_button("PreviousButton", "Previous"), round_button("NextButton", "Next"),
    round_button("CloseButton", "Close", placed((1, -60), 8, (1, -8), 60)),
    tab("GroupButton", ("TabNormal", "TabSelected"), setting("Font", BODY)),
    tab("IconGroupButton", (None, "TabSelected"), definition("Image"), setting("Font", "msyh-9"),
        icon=(image_of("Image", area((0.5, -25), 4, 50, 50)),), caption=area(0, (1, -24), (1, 0), 22)),
    typed("RichText", *BARS, RICH, DECORATION, WHOLE, margin=0, states=CLEAR),
    typed("RichPage", *BARS, RICH, WHOLE, margin=6, states=CLEAR),
    # A tap brings the keyboard, but the typing is shown elsewhere.
    typed("Field", setting("Font", BODY), caret_width=0),
    look("List", *BARS, placed(16, 72, (1, -16), (1, -8)), states=NOTHING, areas={"ViewableArea": area()}),
    look("Invisible", states={"Normal": (), "Enabled": ()}),
    # Most texts are short, so only the one that scrolls has bars, which take eight more windows.
    look("StaticText", states=STATIC,
         areas={"NoFrameTextRenderArea": area(), "WithFrameTextRenderArea": inset(10)}),
    look("ScrolledText", *BARS, states=STATIC,
         areas={"NoFrameTextRenderArea": area(), "NoFrameTextRenderAreaVScroll": area(0, 0, (1, -18)),
                "WithFrameTextRenderArea": inset(10),
                "WithFrameTextRenderAreaVScroll": area(10, 10, (1, -28), (1, -20))}),
    look("StaticImage",
         states={**STATIC, "WithFrameImage": (image_of("Image", inset(8)),), "NoFrameImage": (image_of("Image"),)},
         areas={"ImageArea": area()}),
    # A group that is tapped as one, in a list or on a card.
    look("CardButton", setting("Font", BODY),
         states={"Normal": (frame("SecondaryNormal"), text()), "Pushed": (frame("SecondaryPushed"), text()),
                 "Disabled": (frame("Vacant"), text(GREYED))}),
    picture_button("ImageButton"),
    toggle("Checkbox", "Checkbox", "CheckboxOn"),
    toggle("RadioButton", "Radio", "RadioOn"),
    look("Switch", states={"ONNormal": (image("SwitchOn"),), "OFFNormal": (image("SwitchOff"),)}),
    typed("Editbox", setting("Font", BODY)),
    typed("MultiLineEditbox", *BARS, definition("NormalTextColour", WHITE),
          definition("ActiveSelectionColour", WHITE), definition("InactiveSelectionColour", PALE),
          setting("SelectionBrushImage", "set:skin image:Selection")),
    typed("RichEditbox", *BARS, margin=6),
    look("Combobox", child("Editbox", "__auto_editbox__", area(0, 0, (1, -40), 40)),
         child("ComboDropList", "__auto_droplist__", area(0, 42, (1, 0), (1, -42))),
         child("ArrowButton", "__auto_button__", area((1, -38), 2, 36, 36)), states={"Enabled": ()}),
    look("ArrowButton", states={"Normal": (image("ArrowDown"),)}),
    look("ArrowUpButton", states={"Normal": (image("ArrowUp"),)}),
    rows("Listbox"), rows("ComboDropList"),
    rows("ItemListbox", area_name="ItemRenderArea"),
    look("ItemEntry", states={"Enabled": (text(PALE, inset(6, 0), "LeftAligned"),), "Disabled": "Enabled",
                              "SelectedEnabled": (image("Selection"), text(WHITE, inset(6, 0), "LeftAligned")),
                              "SelectedDisabled": "SelectedEnabled"},
         areas={"ContentSize": area(0, 0, 160, 36)}),
    look("ListHeader", setting("SegmentWidgetType", "GameLook/ListHeaderSegment"),
         states=NOTHING),
    look("ListHeaderSegment", states={"Normal": (frame("TabNormal"), text(GOLD_TEXT)), "Hover": "Normal",
                                      "SplitterHover": "Normal", "DragGhost": "Normal", "Disabled": "Normal",
                                      "GhostAscendingSortIcon": (), "GhostDescendingSortIcon": (),
                                      "AscendingSortIcon": (image("ArrowUp", area((1, -26), (0.5, -10), 20, 20)),),
                                      "DescendingSortIcon": (image("ArrowDown", area((1, -26), (0.5, -10), 20, 20)),)}),
    look("MultiColumnList", *BARS, child("ListHeader", "__auto_listheader__", area(4, 4, (1, -8), 36)),
         states=in_well("Well"), areas={"ItemRenderingArea": area(6, 42, (1, -12), (1, -48))}),
    look("Menubar", states=in_well("Card"), areas={"ItemRenderArea": inset(4)}),
    look("PopupMenu", states=in_well("Card"), areas={"ItemRenderArea": inset(6)}),
    look("MenuItem", states={
        **{prefix + state: ((image("Selection"),) if state in ("Hover", "Pushed", "PopupOpen") else ())
           + (text(PALE, inset(8, 0), "LeftAligned"),)
           for prefix in ("Enabled", "Disabled") for state in ("Normal", "Hover", "Pushed", "PopupOpen")},
        "PopupClosedIcon": (image("TreeClose", area((1, -24), (0.5, -8), 16, 16), "component"),),
        "PopupOpenIcon": "PopupClosedIcon"},
         areas={"ContentSize": area(0, 0, 140, 36), "HasPopupContentSize": area(0, 0, 160, 36)}),
    look("ProgressBar", DECORATION, settings(Font=SMALL, FrameEnable=True),
         states={"FrameBack": (frame("Bar"),), "Enabled": (frame("BarFill", inset(3)),),
                 "LabelText": (text(WHITE),)},
         areas={"ProgressAreaFrameEnable": area()}),
    look("ProgressBarTwoValue",
         states={"Frame": (frame("Bar"),), "LabelText": (text(WHITE),),
                 "EnabledRedProgress_WithFrame": (frame("BarFillRed", inset(3)),),
                 "EnabledWhiteProgress": (frame("BarFill", inset(3)),),
                 "EnabledRedProgress_NoFrame": (frame("BarFillRed"),),
                 "EnabledWhiteProgress_NoFrame": (frame("BarFill"),), "DisabledRedProgress": (frame("Track"),)},
         areas={"ProgressAreaFrameEnable": area(), "ProgressAreaFrameDisable": area()}),
    look("ScrollablePane", *BARS, states=NOTHING, areas={"ViewableArea": area()}),
    scrollbar("VerticalScrollbar", True), scrollbar("HorizontalScrollbar", False),
    look("ScrollThumb", states={"Normal": (frame("Thumb"),)}),
    look("Slider", child("ScrollThumb", "__auto_thumb__", area(0, 0, 28, (1, 0)), HorzFree="True"),
         states={"Enabled": (frame("Track", area(0, (0.5, -6), (1, 0), 12)),), "Disabled": "Enabled"},
         areas={"ThumbTrackArea": area()}),
    look("Spinner", child("Editbox", "__auto_editbox__", area(0, 0, (1, -40), (1, 0))),
         child("ArrowUpButton", "__auto_incbtn__", area((1, -36), 0, 32, (0.5, -1))),
         child("ArrowButton", "__auto_decbtn__", area((1, -36), (0.5, 1), 32, (0.5, -1))), states={"Enabled": ()}),
    look("TabControl", setting("TabButtonType", "GameLook/TabButton"), setting("TabHeight", "{0,44}"),
         child("TabContentPane", "__auto_TabPane__", area(0, 48, (1, 0), (1, -48))),
         child("TabButtonPane", "__auto_TabPane__Buttons", area(0, 0, (1, 0), 48)), states=NOTHING),
    look("TabContentPane", *(definition(name, "0") for name in ("EnableTop", "EnableBottom", "EnableLeft")),
         states=in_well("Card")),
    look("TabButtonPane", *(definition(name, "0") for name in ("EnableTop", "EnableBottom", "EnableLeft")),
         states=NOTHING),
    look("TabButton", states={"Normal": (frame("TabNormal"),), "Selected": (frame("TabSelected"),),
                              "Disabled": (frame("TabDisabled"),)}, areas={"TextRenderArea": inset(6, 2)}),
    # The title lies on the panel's upper edge; the content has the whole window.
    look("FrameWindow", child("Titlebar", "__auto_titlebar__", area(30, 0, (1, -90), 44)),
         child("CloseButton", "__auto_closebutton__", area((1, -50), 4, 44, 44)),
         states={activity + title + edge: (frame("Panel", area(0, 16, (1, 0), (1, -16))),)
                 for activity in ("Active", "Inactive", "Disabled")
                 for title in ("WithTitle", "NoTitle") for edge in ("WithFrame", "NoFrame")},
         areas={"Client" + title + edge: area()
                for title in ("WithTitle", "NoTitle") for edge in ("WithFrame", "NoFrame")}),
    look("Titlebar", states={"Active": (frame("Title"), text(WHITE)), "Inactive": "Active",
                             "Disabled": "Active"}),
    look("Tooltip", states={"Enabled": (frame("Tip"), text(PALE, inset(10), "LeftAligned")), "Disabled": "Enabled"},
         areas={"TextArea": inset(10)}),
    look("CompnentTip", states={"Enabled": (frame("Tip"), text(PALE, inset(10), "LeftAligned")),
                                "Disabled": "Enabled"}, areas={"TextArea": inset(10)}),
    # A tip is 14 pixels wider and at least 7 higher than its text.
    look("MessageTip", child("TipText", "__auto_richeditbox__", inset(7, 3)), states=in_well("Tip")),
    look("TipText", *BARS, states={**NOTHING, "ReadOnly": "Enabled"}, areas={"TextArea": area()}),
    look("GroupBox", child("Invisible", "__auto_contentpane__", inset(10, 34)),
         states={"Enabled": (frame("Card"), text(GOLD_TEXT, area(12, 4, (1, -24), 26), "LeftAligned")),
                 "Disabled": "Enabled"}),
    tree("Tree", *BARS), *(tree(name, VERTICAL_BAR) for name in ("SpecialTree", "GroupBtnTree", "Panelbox")),
    look("ItemTable", states=in_well("Well"), areas={"TableRenderingArea": inset(6)}),
    *(look(name, setting("Font", SMALL),
           states={"Enabled": (frame("Well"),), "ItemInCell": "Enabled", "BackGroundDisable": (),
                   "SelectedEnabled": (frame("CellSelected"),), "SelectedBackGround": "SelectedEnabled",
                   "SelectedMouseEnabled": "SelectedEnabled", "SelectedMouseBackGround": "SelectedEnabled",
                   "MouseOnEnabled": ()},  # the pointer stays where the last finger has left
           areas={"ItemCellRenderingArea": area()}) for name in ("ItemCell", "BufferCell")),
    *(look(name, states={"Enabled": (frame("Well"),), "Disabled": "Enabled",
                         "MouseOnBackGround": (frame("CellOver"),)},
           areas={"SkillBoxRenderingArea": inset(4), "SkillBoxEmptyRenderingArea": area()})
      for name in ("ItemCellGeneral", "SkillBox")),
    look("GameBox", states=in_well("Well"), areas={"GameBoxRenderingArea": inset(4)}),
    look("IrregularFigure", areas={"IrregularFigureRenderingArea": area()}),
    look("IrregularButton", areas={"IrregularButtonRenderingArea": area()}),
    look("AnimationButton", areas={"AniBtnRenderingArea": area()}),
    look("LinkText", areas={"LinkTextRenderingArea": area()}),
]

# Window type: widget, renderer, and the look where its name differs.
TYPES = {
    **dict.fromkeys(TEXTS, ("DefaultWindow", "StaticText")),
    **dict.fromkeys(GROUNDS, ("DefaultWindow", "Default")),
    **dict.fromkeys(PICTURES, ("DefaultWindow", "StaticImage")),
    **dict.fromkeys([*BUTTONS, "IconButton", "PictureButton", "PlusButton", "MinusButton", "PreviousButton",
                     "NextButton", "PageButton", "CardButton", "ImageButton", "Invisible"], ("GUI/PushButton", "Button")),
    **dict.fromkeys(("RichText", "RichPage"), ("GUI/RichEditbox", "RichEditbox")),
    "IconGroupButton": ("GUI/GroupButton", "ToggleButton"), "Field": ("GUI/Editbox", "Editbox"),
    "List": ("GUI/ScrollablePane", "ScrollablePane"),
    "StaticText": ("DefaultWindow", "StaticText"), "ScrolledText": ("DefaultWindow", "StaticText"),
    "StaticImage": ("DefaultWindow", "StaticImage"),
    "CloseButton": ("GUI/PushButton", "SystemButton"), "ArrowButton": ("GUI/PushButton", "Button"),
    "ArrowUpButton": ("GUI/PushButton", "Button"), "ScrollThumb": ("GUI/Thumb", "Button"),
    "VerticalScrollbar": ("GUI/Scrollbar", "Scrollbar"), "HorizontalScrollbar": ("GUI/Scrollbar", "Scrollbar"),
    "TabContentPane": ("DefaultWindow", "Default"), "TabButtonPane": ("DefaultWindow", "Default"),
    "TipText": ("GUI/RichEditbox", "RichEditbox"), "BufferCell": ("GUI/ItemCell", "ItemCell"),
    "Checkbox": ("GUI/Checkbox", "ToggleButton"), "RadioButton": ("GUI/RadioButton", "ToggleButton"),
    "GroupButton": ("GUI/GroupButton", "ToggleButton"), "Combobox": ("GUI/Combobox", "Default"),
    "ComboDropList": ("GUI/ComboDropList", "Listbox"), "Spinner": ("GUI/Spinner", "Default"),
    "MessageTip": ("GUI/MessageTip", "Default"), "GroupBox": ("GUI/GroupBox", "Default"),
    "Panelbox": ("GUI/Panelbox", "GroupBtnTree"),
    "AnimateText": ("GUI/AnimateText", "AnimateText", "StaticText"),
    "AutoScrollStaticText": ("GUI/AutoScrollStaticText", "AutoScrollStaticText", "StaticText"),
}
for _name in ("Editbox MultiLineEditbox RichEditbox Listbox ItemListbox ItemEntry ListHeader ListHeaderSegment "
              "MultiColumnList Menubar PopupMenu MenuItem ProgressBar ProgressBarTwoValue ScrollablePane Slider "
              "TabControl TabButton FrameWindow Titlebar Tooltip CompnentTip Tree SpecialTree GroupBtnTree ItemTable "
              "ItemCell ItemCellGeneral SkillBox GameBox IrregularFigure IrregularButton AnimationButton LinkText "
              "Switch").split():
    TYPES.setdefault(_name, ("GUI/" + _name, _name))

# Name: size in points. Latin letters come from a font of their own.
FONTS = {"simhei-12": 12, "msyh-9": 9, "msyh-11": 11, "hkhb-14": 14, "small-10": 10, "title-20": 20}
SYSTEM_FONTS = pathlib.Path("/usr/share/fonts/truetype")
FONT_FILES = {"latin.ttf": "open-sans/OpenSans-Semibold.ttf", "fzlb.ttf": "wqy/wqy-microhei.ttc",
              "fallback.ttf": "droid/DroidSansFallbackFull.ttf"}


def lines(root, attributes, elements):
    return '<?xml version="1.0" encoding="UTF-8"?>\n<%s%s>\n%s\n</%s>\n' % (
        root, attributes, "\n".join(elements), root)


def fit_battle_font(path):
    """The game asks for 25 pixels and writes at the very edges of the field, where only rows 5 to 22
    of a line are seen. A larger em square makes the letters small enough to stay within them."""
    asked, letters, above_base, below_base = 25, 18, 19, 5
    font = bytearray(path.read_bytes())
    first_face, = struct.unpack_from(">I", font, 12)
    count, = struct.unpack_from(">H", font, first_face + 4)
    tables = dict(struct.unpack_from(">4s4xI", font, first_face + 12 + 16 * i) for i in range(count))
    em_place, lines_place = tables[b"head"] + 18, tables[b"hhea"] + 4
    pixel = struct.unpack_from(">H", font, em_place)[0] // letters
    struct.pack_into(">H", font, em_place, asked * pixel)
    struct.pack_into(">hhh", font, lines_place, above_base * pixel, -below_base * pixel, 0)
    path.write_bytes(font)


def write_fonts(art):
    """Writes the fonts, and returns their names. The game reads their files directly, not from packages."""
    (art.root / "fonts").mkdir()
    for name, source in FONT_FILES.items():
        shutil.copyfile(SYSTEM_FONTS / source, art.root / "fonts" / name)
    fit_battle_font(art.root / "fonts" / "fzlb.ttf")
    fonts = []
    for name, size in FONTS.items():
        for suffix, source, more in (("-latin", "latin.ttf", {}), ("", "fallback.ttf", {"NumberFont": name + "-latin"})):
            fonts.append(name + suffix)
            font = element("Font", Name=name + suffix, Filename=source, Type="FreeType", Size=size,
                           NativeHorzRes=640, NativeVertRes=960, **more)
            (art.folder("ui/fonts") / (name + suffix + ".font")).write_text(font + "\n")
    return fonts


def build(art):
    for number in "123":  # one for each pair of camps
        (art.folder("ui/looknfeel" + number) / "gamelook.looknfeel").write_text(lines("Skin", "", LOOKS))
    scheme = [element("Font", Name=name, Filename=name + ".font") for name in write_fonts(art)]
    scheme.append(element("LookNFeel", Filename="gamelook.looknfeel"))
    scheme.append(element("WindowRendererSet", Filename="Skin"))
    for name, (widget, renderer, *other) in TYPES.items():
        scheme.append(element("SkinMapping", WindowType="GameLook/" + name, TargetType=widget,
                              Renderer="Skin/" + renderer, LookNFeel="GameLook/" + (other[0] if other else name)))
    (art.folder("ui/schemes") / "gamelook.scheme").write_text(lines("GUIScheme", ' Name="GameLook"', scheme))
    gallery.draw_pictures(art)
    for name, disabled in (("gallery", False), ("gallerydisabled", True)):
        (art.folder("layouts") / (name + ".layout")).write_text(gallery.layout(TYPES, disabled))
