"""Layouts that show every widget type of the scheme, to look at and to try: at work, and disabled."""

TEXTS = {"IconButton": "Mail", "IconGroupButton": "Home", "ImageButton": "", "SmallSecondaryButton": "Small",
         "SecondaryButton": "Secondary", "RichText": "", "RichPage": "", "RichEditbox": "", "Spinner": "0",
         "Checkbox": "Remember me", "RadioButton": "Radio", "GroupButton": "Heroes", "Button": "Enter",
         "TabButton": "Bag", "StaticText": "Plain text", "FrameWindow": "Frame", "GroupBox": "Group",
         "ScrolledText": "A text that is longer than its place and can be scrolled",
         "ProgressBar": "60 / 100", "Titlebar": "Title", "Tooltip": "A tip", "CompnentTip": "A hint",
         "Editbox": "typed", "MultiLineEditbox": "Several lines of text, typed", "Combobox": "Chosen", "LinkText": "A link", "AnimateText": "Appears letter by letter",
         "AutoScrollStaticText": "News runs through here", "ItemEntry": "Entry", "MenuItem": "Menu item",
         "ListHeaderSegment": "Level"}
SETTINGS = {"ScrolledText": {"VertScrollbar": "True", "HorzFormatting": "WordWrapLeftAligned"},
            "ProgressBar": {"CurrentProgress": "0.6"}, "StaticImage": {"Image": "set:newbattle11 image:cardbbblue"},
            "IconButton": {"Image": "set:icons image:mail"}, "IconGroupButton": {"Image": "set:icons image:home"},
            "ImageButton": {"NormalImage": "set:skin image:Close"},
            "MultiColumnList": {"ColumnHeader": "text:Name width:{0.5,0} id:1"}}
SIZES = {"IconButton": (88, 88), "IconGroupButton": (88, 92), "Mark": (24, 24),
         **dict.fromkeys(("PlusButton", "MinusButton", "PreviousButton", "NextButton"), (48, 48)),
         "FrameWindow": (190, 110), "RichEditbox": (190, 60), "Panel": (190, 60), "TabControl": (190, 100),
         "ItemCell": (84, 84), "SkillBox": (64, 64), "GameBox": (64, 64), "ItemCellGeneral": (64, 64),
         "BufferCell": (64, 64), "StaticImage": (80, 80), "VerticalScrollbar": (14, 80), "Switch": (72, 36),
         "CloseButton": (44, 44), "ImageButton": (44, 44), "ArrowButton": (36, 36), "ArrowUpButton": (36, 36),
         "GroupBox": (190, 70), "Listbox": (190, 110), "MultiColumnList": (190, 110), "ItemListbox": (190, 90),
         "Combobox": (190, 160), "MultiLineEditbox": (190, 70), "Tree": (190, 100), "SpecialTree": (190, 100),
         "GroupBtnTree": (190, 100), "Panelbox": (190, 100), "Menubar": (296, 44)}
HIDDEN = ("Screen", "Page", "TallPage", "Popup", "TopBar", "BottomBar", "List", "Picture", "TapPicture",
          "PictureButton", "Pane", "Invisible", "TipText", "ScrollThumb", "TabContentPane", "TabButtonPane", "MessageTip",
          "ListHeader", "PopupMenu", "ComboDropList")
# The rows of lists that are windows. Others come from the game, or from the tool that draws the gallery.
ROWS = {"ItemListbox": ("ItemEntry", "Sword", "Shield"), "Menubar": ("MenuItem", "File", "Edit"),
        "TabControl": ("Card", "Bag", "Map")}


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
        lines.append('<Property Name="UnifiedAreaRect" Value="{{0,%d},{0,%d},{0,%d},{0,%d}}"/>'
                     % (x, y, x + width, y + height))
        settings = {"Text": TEXTS.get(name, name), **SETTINGS.get(name, {})}
        lines += ['<Property Name="%s" Value="%s"/>' % item for item in settings.items()]
        kind, *rows = ROWS.get(name, ("",))
        for text in rows:
            lines.append('<Window Type="GameLook/%s" Name="gallery/%s/%s"><Property Name="Text" Value="%s"/></Window>'
                         % (kind, name, text, text))
        lines.append("</Window>")
        x, row = x + width + 8, max(row, height)
    return "\n".join(lines + ["</Window>", "</GUILayout>", ""])
