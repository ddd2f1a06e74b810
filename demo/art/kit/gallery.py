"""Layouts that show every widget type of the scheme, to look at and to try: at work, and disabled."""

from draw import GOLD, GOLD_DARK, GOLD_LIGHT, label, plate
from shapes import disc, over, star

TEXTS = {"IconButton": "Mail", "IconGroupButton": "Home", "ImageButton": "", "SmallSecondaryButton": "Small",
         "SecondaryButton": "Secondary", "RichText": "", "RichPage": "", "RichEditbox": "", "Spinner": "0",
         "Checkbox": "Remember me", "RadioButton": "Radio", "GroupButton": "Heroes", "Button": "Enter",
         "TabButton": "Bag", "StaticText": "Plain text", "FrameWindow": "Frame", "GroupBox": "Group",
         "ScrolledText": "A text that is longer than its place and can be scrolled",
         "ProgressBar": "60 / 100", "Titlebar": "Title", "Tooltip": "A tip", "CompnentTip": "A hint",
         "Editbox": "typed", "MultiLineEditbox": "Several lines of text, typed", "Combobox": "Chosen", "LinkText": "A link", "AnimateText": "Appears letter by letter",
         "AutoScrollStaticText": "News runs through here", "ItemEntry": "Entry", "MenuItem": "Menu item",
         "ListHeaderSegment": "Level", "ProgressBarTwoValue": "50 - 20", "ItemTable": ""}
SETTINGS = {"ScrolledText": {"VertScrollbar": "True", "HorzFormatting": "WordWrapLeftAligned"},
            "ProgressBar": {"CurrentProgress": "0.6"}, "StaticImage": {"Image": "set:newbattle11 image:cardbbblue"},
            "IconButton": {"Image": "set:icons image:mail"}, "IconGroupButton": {"Image": "set:icons image:home"},
            "ImageButton": {"NormalImage": "set:skin image:Close"},
            "MultiColumnList": {"ColumnHeader": "text:Name width:{0.5,0} id:1"},
            "ProgressBarTwoValue": {"CurrentProgress": "0.5"}, "ItemTable": {"RowCount": "1", "ColCount": "3"},
            "RichEditbox": {"ReadOnly": "True"}, "Tooltip": {"Visible": "True", "Alpha": "1"},
            "AnimationButton": {"ImageSetName": "gallery", "ImageName": "Star", "AnimationSpeed": "1"},
            "IrregularButton": {"ImageSetName": "gallery", "ImageName": "Pair"}}
SIZES = {"IconButton": (88, 88), "IconGroupButton": (88, 92), "Mark": (24, 24),
         **dict.fromkeys(("PlusButton", "MinusButton", "PreviousButton", "NextButton"), (48, 48)),
         "FrameWindow": (190, 110), "RichEditbox": (190, 80), "RichText": (190, 80), "RichPage": (190, 80), "Panel": (190, 60), "TabControl": (190, 100),
         "ItemCell": (84, 84), "SkillBox": (96, 96), "GameBox": (48, 48), "ItemCellGeneral": (77, 77),
         "BufferCell": (64, 64), "StaticImage": (80, 80), "VerticalScrollbar": (14, 80), "Switch": (72, 36),
         "CloseButton": (44, 44), "ImageButton": (44, 44), "ArrowButton": (36, 36), "ArrowUpButton": (36, 36),
         "GroupBox": (190, 70), "Listbox": (190, 110), "MultiColumnList": (190, 110), "ItemListbox": (190, 90),
         "Combobox": (190, 160), "MultiLineEditbox": (190, 70), "Tree": (190, 100), "SpecialTree": (190, 100),
         "GroupBtnTree": (190, 140), "Panelbox": (190, 140), "Menubar": (296, 44), "ItemTable": (242, 90),
         "ScrollablePane": (190, 100), "Tooltip": (90, 40), "IrregularFigure": (64, 64), "IrregularButton": (100, 48),
         "AnimationButton": (48, 48)}
HIDDEN = ("Screen", "Page", "TallPage", "Popup", "TopBar", "BottomBar", "List", "Picture", "TapPicture",
          "PictureButton", "Pane", "Invisible", "TipText", "ScrollThumb", "TabContentPane", "TabButtonPane", "MessageTip",
          "ListHeader", "PopupMenu", "ComboDropList")
# The rows of lists that are windows. Others come from the game, or from the tool that draws the gallery.
ROWS = {"ItemListbox": ("ItemEntry", "Sword", "Shield"), "Menubar": ("MenuItem", "File", "Edit"),
        "TabControl": ("Card", "Bag", "Map"), "ScrollablePane": ("Button", "One", "Two", "Three")}
AREA = '<Property Name="UnifiedAreaRect" Value="{{0,%d},{0,%d},{0,%d},{0,%d}}"/>'


def draw_pictures(art):
    """Pictures for the widgets that no screen of the game has."""
    own = art.imageset("gallery")
    for frame, colour in enumerate(("#ffd34d", "#f08a6c"), 1):
        own.add("Star%d" % frame, star(48, colour))
    own.add("Wheel", over(disc(64, "#31405f", "#1a2340", GOLD), star(52, GOLD, 7, 0.3)))
    own.add("PairArea1Normal", label(plate(100, 48, "#3b9c8d", "#1d6a5e", "#9df3e4", 23, 1), "Shaped", 18))
    own.add("Row", plate(160, 40, "#31405f", "#202b46", "#5a6d99", 10, 1))
    own.add("RowSelected", plate(160, 40, "#d9a94e", "#96651e", GOLD_LIGHT, 10, 1))
    panels = art.imageset("MainControl15")  # the panel box asks for these by name
    for state, edge in (("Normal", GOLD_DARK), ("Disable", "#454e66")):
        for size, height in (("Small", 60), ("Big", 110)):
            panels.add("Achievement" + state + size, plate(164, height, "#33446b", "#25314f", edge, 8, 1))


def rows(name):
    kind, *texts = ROWS.get(name, ("",))
    for number, text in enumerate(texts):
        # A pane leaves its rows where they are put.
        area = AREA % (0, number * 44, 170, number * 44 + 40) if name == "ScrollablePane" else ""
        yield ('<Window Type="GameLook/%s" Name="gallery/%s/%s"><Property Name="Text" Value="%s"/>%s</Window>'
               % (kind, name, text, text, area))


def layout(types, disabled=False):
    lines = ['<?xml version="1.0" encoding="UTF-8"?>', "<GUILayout>",
             '<Window Type="GameLook/Pane" Name="gallery">',
             '<Property Name="UnifiedAreaRect" Value="{{0,0},{0,0},{1,0},{1,0}}"/>',
             '<Property Name="DisplaySizeChangePosEnabled" Value="False"/>',
             '<Property Name="Disabled" Value="%s"/>' % disabled]
    x, y, row = 10, 10, 0
    for name in types:
        if name in HIDDEN:
            continue
        width, height = SIZES.get(name, (190, 40))
        if x + width > 632:
            x, y, row = 10, y + row + 8, 0
        lines.append('<Window Type="GameLook/%s" Name="gallery/%s">' % (name, name))
        settings = {"Text": TEXTS.get(name, name), **SETTINGS.get(name, {})}
        lines += ['<Property Name="%s" Value="%s"/>' % item for item in settings.items()]
        lines += [AREA % (x, y, x + width, y + height), *rows(name), "</Window>"]
        x, row = x + width + 8, max(row, height)
    return "\n".join(lines + ["</Window>", "</GUILayout>", ""])
