"""A layout that shows every widget type of the scheme, to look at and to try."""

TEXTS = {"Checkbox": "Remember me", "RadioButton": "Radio", "GroupButton": "Heroes", "Button": "Enter",
         "TabButton": "Bag", "StaticText": "Plain text", "FrameWindow": "Frame", "GroupBox": "Group",
         "ScrolledText": "A text that is longer than its place and can be scrolled",
         "ProgressBar": "60 / 100", "Titlebar": "Title", "Tooltip": "A tip", "CompnentTip": "A hint",
         "Editbox": "typed", "LinkText": "A link", "AnimateText": "Appears letter by letter",
         "AutoScrollStaticText": "News runs through here", "ItemEntry": "Entry", "MenuItem": "Menu item",
         "ListHeaderSegment": "Level"}
SETTINGS = {"ScrolledText": {"VertScrollbar": "True", "HorzFormatting": "WordWrapLeftAligned"},
            "ProgressBar": {"CurrentProgress": "0.6"}, "StaticImage": {"Image": "set:newbattle11 image:cardbbblue"},
            "ImageButton": {"NormalImage": "set:skin image:Close"}}
SIZES = {"FrameWindow": (190, 110), "RichEditbox": (190, 60), "Panel": (190, 60), "TabControl": (190, 100),
         "ItemCell": (84, 84), "SkillBox": (64, 64), "GameBox": (64, 64), "ItemCellGeneral": (64, 64),
         "BufferCell": (64, 64), "StaticImage": (80, 80), "VerticalScrollbar": (14, 80), "Switch": (72, 36),
         "CloseButton": (44, 44), "ImageButton": (44, 44), "ArrowButton": (36, 36), "ArrowUpButton": (36, 36),
         "GroupBox": (190, 70), "Listbox": (190, 60), "MultiColumnList": (190, 100)}
HIDDEN = ("Pane", "Invisible", "TipText", "ScrollThumb", "TabContentPane", "TabButtonPane", "MessageTip",
          # Widgets that are not built yet.
          "Combobox", "ComboDropList", "Spinner", "Listbox", "ItemListbox", "ItemEntry", "ListHeader",
          "ListHeaderSegment", "MultiColumnList", "MultiLineEditbox", "Menubar", "PopupMenu", "MenuItem",
          "Tree", "SpecialTree", "GroupBtnTree", "Panelbox")


def layout(types):
    lines = ['<?xml version="1.0" encoding="UTF-8"?>', "<GUILayout>",
             '<Window Type="GameLook/Pane" Name="gallery">',
             '<Property Name="UnifiedAreaRect" Value="{{0,0},{0,0},{1,0},{1,0}}"/>',
             '<Property Name="DisplaySizeChangePosEnabled" Value="False"/>']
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
        settings = {**({"Text": TEXTS[name]} if name in TEXTS else {}), **SETTINGS.get(name, {})}
        lines += ['<Property Name="%s" Value="%s"/>' % item for item in settings.items()]
        lines.append("</Window>")
        x, row = x + width + 8, max(row, height)
    return "\n".join(lines + ["</Window>", "</GUILayout>", ""])
