#pragma once
// All components that a rich edit box can show.
#include "GUI/include/elements/RichEditboxComponent.h"
#include "GUI/include/Vector2.h"

namespace GUI {

class Font;

// The object of the game that a tips link stands for.
struct TipsLinkInf {
    int64_t roleId = 0;
    int type = 0;
    int key = 0;
    int baseId = 0;
    int64_t shopId = 0;
    int counter = 0;
    int bind = 0;
    int64_t loseEffectTime = 0;
};

// The family that a recruit link invites the reader to join.
struct FamilyRecruitInf {
    int id = 0;
    String name;
    int64_t leaderId = 0;
    String leader;
    int rank = 0;
    int level = 0;
    String aim;
};

// Base class of the components that show a text. Without a font of its own, a component uses the
// System's default font.
class RichEditboxTextBase : public RichEditboxComponent {
public:
    const String& getText() const { return d_text; }
    void setText(const String& text);
    Font* getFont() const { return d_font; }
    void setFont(Font* font) { d_font = font; }
    void setFont(const String& name);  // throws for an unknown name; empty: no font of its own
    const ColourRect& getColours() const { return d_colours; }
    void setColours(const ColourRect& colours) { d_colours = colours; }
    bool isUnderlined() const { return d_underlined; }
    void setUnderlined(bool setting) { d_underlined = setting; }

    Size getPixelSize() const override;
    size_t getSpaceCount() const override;
    bool isTextType() const override { return true; }
    String GeneratePureText(size_t, size_t) const override { return d_text; }

protected:
    RichEditboxTextBase(Kind kind, const String& text, const ColourRect& colours,
                        Font* font = nullptr)
        : RichEditboxComponent(kind), d_text(text), d_font(font), d_colours(colours) {}

    Font* effectiveFont() const;
    void drawText(GeometryBuffer& buffer, const Vector2& position, const ColourRect& colours,
                  const ColourRect* modColours, const Rect* clip, float spaceExtra, bool border,
                  const colour& borderColour = colour(0xFF000000)) const;

    String d_text;
    Font* d_font;
    ColourRect d_colours;
    bool d_underlined = false;

private:
    // The width of the text, and the font and font revision for which it was measured.
    mutable const Font* d_measuredFont = nullptr;
    mutable uint32_t d_measuredRevision = 0;
    mutable float d_extent = 0;
};

// A run of text with the same font and colours. It can be edited, and split anywhere.
class RichEditboxTextComponent : public RichEditboxTextBase {
public:
    explicit RichEditboxTextComponent(const String& text = String(), Font* font = nullptr,
                                      const ColourRect& colours = ColourRect(0xFFFFFFFF))
        : RichEditboxTextBase(Text, text, colours, font) {}
    RichEditboxTextComponent(const String& text, const String& fontName);

    void setBorder(bool bordered, const colour& borderColour) {
        d_bordered = bordered;
        d_borderColour = borderColour;
    }

    bool canSplit() const override { return true; }
    Ptr split(float width) override;
    Ptr clone() const override { return std::make_shared<RichEditboxTextComponent>(*this); }
    bool isOnlySpace() const override {
        return !d_text.empty() && getSpaceCount() == d_text.size();
    }
    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip, float verticalSpace, float spaceExtra,
              bool forceBorder) const override;
    void DrawSelectFlag(GeometryBuffer& buffer, const Vector2& position, const ColourRect& colours,
                        const Rect* clip, const Image* brush, size_t from,
                        size_t to) const override;

    size_t GetMaxIndex() const override { return d_text.size(); }
    size_t GetCharCount() const override { return d_text.size(); }
    size_t GetCharNumByIndex(size_t index) const override { return index; }
    size_t GetIndexByWidth(float x) const override;
    Size GetOffsetOfIndex(size_t index) const override;
    bool GetNewCaratPos(float width, size_t index, size_t& newIndex) const override;

    bool HandleBackSpace(size_t index) override;
    Ptr HandleChar(size_t index, const String& text, const ColourRect& colours) override;
    Ptr InsertComponent(size_t index, const RichEditboxComponent& component) override;
    // Keeps the text before the index, and returns a new component with the rest.
    std::shared_ptr<RichEditboxTextComponent> cutOff(size_t index);

    String GenerateParseText() const override;
    String GeneratePureText(size_t from, size_t to) const override;

private:
    size_t charAt(float width) const;
    float extentOf(size_t characters) const;

    bool d_bordered = false;
    colour d_borderColour{0xFF000000};
};

// --- Links. They are never split.

class RichEditboxLinkBase : public RichEditboxTextBase {
public:
    bool isPushed() const override { return d_pushed; }
    void onMouseLeave() override;

protected:
    using RichEditboxTextBase::RichEditboxTextBase;

    bool d_pushed = false;
};

// A text that can be tapped. The release fires the click.
class RichEditboxLinkTextComponent : public RichEditboxLinkBase {
public:
    static inline const String EventNamespace{"RichEditboxLinkTextComponent"};
    static inline const String EventLeftButtonClick{"LeftButtonClick"};

    explicit RichEditboxLinkTextComponent(const String& text = String(), Font* font = nullptr)
        : RichEditboxLinkTextComponent(LinkText, text, 0xFFFFFF00, font) {}
    RichEditboxLinkTextComponent(const String& text, const String& fontName);

    int GetDataID() const { return d_dataID; }
    void SetDataID(int id) { d_dataID = id; }

    Size getDrawPixelSize() const override;
    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip, float verticalSpace, float spaceExtra,
              bool forceBorder) const override;
    size_t GetIndexByWidth(float) const override { return 0; }
    size_t GetCharCount() const override { return d_text.size(); }
    String GenerateParseText() const override;
    bool onMouseButtonDown(MouseEventArgs& e) override;
    bool onMouseButtonUp(MouseEventArgs& e) override;

protected:
    RichEditboxLinkTextComponent(Kind kind, const String& text, const colour& textColour,
                                 Font* font = nullptr)
        : RichEditboxLinkBase(kind, text, textColour, font) {}

private:
    int d_dataID = 0;
};

// The name of a player in square brackets.
class RichEditboxNameLinkComponent : public RichEditboxLinkTextComponent {
public:
    RichEditboxNameLinkComponent(int64_t roleId, const String& name);

    int64_t GetRoleID() const { return d_roleId; }
    const String& GetRoleName() const { return d_name; }
    void SetRoleName(const String& name);
    int GetNameColorType() const { return d_colourType; }
    void SetNameColorType(int type);

    Size getDrawPixelSize() const override { return getPixelSize(); }
    String GenerateParseText() const override;
    String GeneratePureText(size_t, size_t) const override { return d_name; }
    bool onMouseButtonDown(MouseEventArgs& e) override;

private:
    int64_t d_roleId;
    String d_name;
    int d_colourType = 0;
};

// A link to an object of the game, such as an item or a hero. A press passes the link to the
// System's d_TipsLinkFunc.
class RichEditboxTipsLinkComponent : public RichEditboxLinkTextComponent {
public:
    RichEditboxTipsLinkComponent(const String& text, const String& fontName,
                                 const TipsLinkInf& object);

    const TipsLinkInf& GetObject() const { return d_object; }

    Size getDrawPixelSize() const override { return getPixelSize(); }
    String GenerateParseText() const override;
    bool onMouseButtonDown(MouseEventArgs& e) override;

private:
    TipsLinkInf d_object;
};

class RichEditboxFamilyRecruitLinkComponent : public RichEditboxLinkTextComponent {
public:
    explicit RichEditboxFamilyRecruitLinkComponent(const FamilyRecruitInf& family);

    const FamilyRecruitInf& GetFamily() const { return d_family; }

    Size getDrawPixelSize() const override { return getPixelSize(); }
    String GenerateParseText() const override;
    String GeneratePureText(size_t, size_t) const override { return d_family.name; }
    bool onMouseButtonDown(MouseEventArgs& e) override;

private:
    FamilyRecruitInf d_family;
};

// Base class of the links that lead to another place. Such a link changes its colour under the
// pointer, and is followed at the press.
class RichEditboxWayComponent : public RichEditboxLinkBase {
public:
    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip, float verticalSpace, float spaceExtra,
              bool forceBorder) const override;
    bool onMouseButtonDown(MouseEventArgs& e) override;
    bool onMouseButtonUp(MouseEventArgs& e) override;
    void onMouseEnter() override { d_mouseOn = true; }
    void onMouseLeave() override { d_mouseOn = d_pushed = false; }

protected:
    RichEditboxWayComponent(Kind kind, const String& text, Font* font)
        : RichEditboxLinkBase(kind, text, colour(0xFF00FF00), font) {}
    virtual void follow() = 0;
};

// A link to a place or a person in the game.
class RichEditboxGoToComponent : public RichEditboxWayComponent {
public:
    struct Target {
        int map = 0;
        int x = 0;
        int y = 0;
        int npc = 0;
        int transport = 0;
        bool directly = false;
    };

    explicit RichEditboxGoToComponent(const String& text = String(), Font* font = nullptr)
        : RichEditboxWayComponent(GoTo, text, font) {}

    const Target& GetTarget() const { return d_target; }
    void SetTarget(const Target& target) { d_target = target; }
    // Called at a press, instead of the System's d_GoToLinkFunc.
    void SetCallback(void (*callback)(const RichEditboxGoToComponent&)) { d_callback = callback; }

    String GenerateParseText() const override;
    void onMouseEnter() override;
    void onMouseLeave() override;

private:
    void follow() override;

    Target d_target;
    void (*d_callback)(const RichEditboxGoToComponent&) = nullptr;
};

// A link to a web page. A press passes the address, unchecked, to the System's d_LinkHttpFunc.
class RichEditboxHttpComponent : public RichEditboxWayComponent {
public:
    RichEditboxHttpComponent(const String& text, const String& address, Font* font)
        : RichEditboxWayComponent(Http, text, font), d_address(address) {
        d_underlined = true;
    }

    const String& GetAddress() const { return d_address; }
    String GenerateParseText() const override;

private:
    void follow() override;

    String d_address;
};

// --- Images and emoticons

// An image. A number from 2 to 99 is shown with it. With a number from 1 to 99 it also gets a
// frame, if the System has an image for that.
class RichEditboxImageComponent : public RichEditboxComponent {
public:
    // Throws if both are named but the imageset does not exist. If only the image is missing,
    // nothing is shown.
    RichEditboxImageComponent(const String& imageset, const String& image, int number = 0);
    explicit RichEditboxImageComponent(const Image* image, int number = 0)
        : RichEditboxImageComponent(Picture, image, number) {}

    const Image* getImage() const { return d_image; }
    int GetNumber() const { return d_number; }
    void SetNumber(int number) { d_number = number; }
    void setColours(const ColourRect& colours) { d_colours = colours; }
    void setSize(const Size& size) { d_size = size; }  // 0: the image's own size
    void SetScale(float scale) { d_scale = scale; }

    Size getPixelSize() const override;
    Ptr split(float) override;  // throws: an image cannot be split
    Ptr clone() const override { return std::make_shared<RichEditboxImageComponent>(*this); }
    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip, float verticalSpace, float spaceExtra,
              bool forceBorder) const override;
    String GenerateParseText() const override;
    void onMouseEnter() override;
    void onMouseLeave() override;

protected:
    RichEditboxImageComponent(Kind kind, const Image* image, int number)
        : RichEditboxComponent(kind), d_image(image), d_number(number) {}

    Rect getDrawArea(const Vector2& position, float verticalSpace, float scale) const;
    void drawImage(const Image& image, GeometryBuffer& buffer, const Rect& area,
                   const ColourRect* modColours, const Rect* clip) const;

    const Image* d_image;

private:
    ColourRect d_colours{colour(0xFFFFFFFF)};
    Size d_size;
    int d_number;
    float d_scale = 1;
    mutable Vector2 d_drawPosition;
};

// An image that can be tapped.
class RichEditboxButtonImageComponent : public RichEditboxImageComponent {
public:
    struct Names {
        String imageset;
        String image;
    };

    // The hover and the pushed image are optional: their names may be empty. Throws if one of them
    // is named but does not exist.
    RichEditboxButtonImageComponent(const Names& normal, const Names& hover, const Names& pushed,
                                    int id);

    int GetButtonID() const { return d_id; }

    Ptr clone() const override { return std::make_shared<RichEditboxButtonImageComponent>(*this); }
    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip, float verticalSpace, float spaceExtra,
              bool forceBorder) const override;
    String GenerateParseText() const override;

    bool isPushed() const override { return d_pushed; }
    bool onMouseButtonDown(MouseEventArgs& e) override;
    bool onMouseButtonUp(MouseEventArgs& e) override;
    void onMouseEnter() override;
    void onMouseLeave() override;

private:
    static const Image* needImage(const Names& names);

    const Image* d_hoverImage;
    const Image* d_pushedImage;
    int d_id;
    bool d_pushed = false;
};

// An animated emoticon. It only measures the time: a subscriber of "EmotionFrameChange" sets its
// image.
class RichEditboxEmotionComponent : public RichEditboxComponent {
public:
    static inline const String EventNamespace{"RichEditboxEmotionComponent"};
    static inline const String EventEmotionFrameChange{"EmotionFrameChange"};
    static inline const String EventEmotionStart{"EmotionStart"};
    static inline const String EventEmotionClick{"EmotionClick"};

    explicit RichEditboxEmotionComponent(int id = -1);

    int GetAnimateID() const { return d_id; }
    void SetAnimateID(int id);
    // The sum of the times that were passed to updata(), in seconds.
    float GetElapsed() const { return d_elapsed; }
    const Image* getImage() const { return d_image; }
    void setImage(const Image* image) { d_image = image; }
    const Size& getSize() const { return d_size; }
    // The size with which the emoticon is laid out, before scaling; 0: the image's own size. How
    // large the image is drawn does not depend on it.
    void setSize(const Size& size) { d_size = size; }
    void SetScale(const Vector2& scale) { d_scale = scale; }

    Size getPixelSize() const override;
    Ptr split(float) override;  // throws: an emoticon cannot be split
    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip, float verticalSpace, float spaceExtra,
              bool forceBorder) const override;
    bool updata(float elapsed) override;
    String GenerateParseText() const override;
    String GeneratePureText(size_t, size_t) const override;
    bool onMouseButtonDown(MouseEventArgs& e) override;

private:
    void changeFrame();

    const Image* d_image = nullptr;
    Size d_size;
    Vector2 d_scale{1, 1};
    int d_id = -1;
    float d_elapsed = 0;
};

class RichEditboxBreakLineComponent : public RichEditboxComponent {
public:
    RichEditboxBreakLineComponent() : RichEditboxComponent(BreakLine) {}
    bool isOnlySpace() const override { return true; }
    size_t GetCharCount() const override { return 0; }
    String GenerateParseText() const override { return "<B></B>"; }
};

}  // namespace GUI
