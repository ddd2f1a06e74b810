/*
 * Builds looks from the start and end events of XML elements. Most elements are rows of a table:
 * the start function creates a part or sets something on an open one, and the end function, if
 * there is one, hands the finished part to its owner. The members that hold the open parts are the
 * parser's whole state, so elements such as "Area" or "Colours", which fit several owners, choose
 * theirs by which members are set. Dimension elements bypass the table and go onto a stack. A
 * missing owner raises Misplaced, which is caught and logged for that one element, and reading
 * goes on.
 */
#include "GUI/src/skin/Skin_xmlHandler.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/skin/SkinXMLHelper.h"

namespace GUI {

namespace {

// Thrown when an element stands outside the element that it belongs to.
struct Misplaced {};

// Doubles as the check of the nesting: a null part means that the enclosing element is not open,
// and the exception ends the work on the current element.
template <class T> T& need(const std::unique_ptr<T>& part) {
    if (!part) throw Misplaced();
    return *part;
}

// Closes a part and adds it to the part that contains it.
template <class T, class Owner> void finish(std::unique_ptr<T>& part,
                                            const std::unique_ptr<Owner>& owner,
                                            void (Owner::*add)(const T&)) {
    // The member is emptied before the owner is checked. Otherwise a part without an owner would
    // stay open and attract elements that come later.
    const std::unique_ptr<T> finished = std::move(part);
    (need(owner).*add)(need(finished));
}

// Short forms for reading the attributes of an element.
struct Attributes {
    // Only a reference, so an Attributes object must not outlive the event that it was made for.
    const XMLAttributes& all;

    String operator[](const char* name) const { return all.getValueAsString(name); }
    // `missing` is the default that is passed on for an absent attribute.
    bool flag(const char* name, bool missing = false) const {
        return all.getValueAsBool(name, missing);
    }
    // Text that names no value gives the enumeration's fallback and no error: an unknown type of
    // "Dim" becomes DimensionType::Invalid.
    template <class Enum> Enum as(const char* name) const {
        return SkinXMLHelper::fromString<Enum>((*this)[name]);
    }
    colour getColour(const char* name) const {
        return PropertyHelper::stringToColour((*this)[name]);
    }
};

}  // namespace

// A row of the table. The functions are plain pointers, so their lambdas capture nothing and get
// the handler as an argument. `end` stays null for elements that only set values and leave nothing
// open.
struct Skin_xmlHandler::Element {
    const char* name;
    void (*start)(Skin_xmlHandler& h, const Attributes& a);
    void (*end)(Skin_xmlHandler& h) = nullptr;
};

using Handler = Skin_xmlHandler;

// The order of the rows has no effect while the names are unique, since find() takes the first
// match. As the table is a static member, the lambdas in it can reach the handler's private
// members.
const Skin_xmlHandler::Element Skin_xmlHandler::Elements[] = {
    // --- Looks, their properties and their named areas
    {"Skin",
     [](Handler&, const Attributes&) {
         logLine(Standard, "===== Skin 'root' element: look and feel parsing begins =====");
     },
     [](Handler&) { logLine(Standard, "===== Look and feel parsing completed ====="); }},
    {"WidgetLook",
     [](Handler& h, const Attributes& a) {
         h.d_look = std::make_unique<WidgetLookFeel>(a["name"]);
         logLine(Informative, "---> Start of definition for widget look '", a["name"], "'.");
     },
     [](Handler& h) {
         // The look reaches the manager only here, once its end element has been read. It is taken
         // out of the handler first, so no look counts as open afterwards. Without an open look,
         // need() throws before anything is added.
         const std::unique_ptr<WidgetLookFeel> look = std::move(h.d_look);
         logLine(Informative, "---< End of definition for widget look '", need(look).getName(), "'.");
         h.d_manager.addWidgetLook(std::move(*look));
     }},
    {"PropertyDefinition",
     [](Handler& h, const Attributes& a) {
         // Both flags default to false, so writing such a property causes neither a redraw nor a
         // layout unless the file asks for it.
         need(h.d_look).addPropertyDefinition({a["name"], a["initialValue"],
                                               a.flag("redrawOnWrite"), a.flag("layoutOnWrite")});
     }},
    {"PropertyLinkDefinition",
     [](Handler& h, const Attributes& a) {
         need(h.d_look).addPropertyLinkDefinition(
             {a["name"], a["widget"], a["targetProperty"], a["initialValue"],
              a.flag("redrawOnWrite"), a.flag("layoutOnWrite")});
     }},
    {"Property",
     [](Handler& h, const Attributes& a) {
         const PropertyInitialiser initialiser(a["name"], a["value"]);
         // The child must be tested first. It stands inside a look, so d_look is set in both cases
         // and could not tell them apart.
         if (h.d_child)
             h.d_child->addPropertyInitialiser(initialiser);
         else
             need(h.d_look).addPropertyInitialiser(initialiser);
     }},
    {"NamedArea",
     [](Handler& h, const Attributes& a) { h.d_namedArea = std::make_unique<NamedArea>(a["name"]); },
     [](Handler& h) { finish(h.d_namedArea, h.d_look, &WidgetLookFeel::addNamedArea); }},

    // --- Child widgets
    {"Child",
     [](Handler& h, const Attributes& a) {
         h.d_child = std::make_unique<WidgetComponent>(a["type"], a["look"], a["nameSuffix"],
                                                       a["renderer"]);
     },
     [](Handler& h) { finish(h.d_child, h.d_look, &WidgetLookFeel::addWidgetComponent); }},
    {"VertAlignment",
     [](Handler& h, const Attributes& a) {
         need(h.d_child).setVerticalWidgetAlignment(a.as<VerticalAlignment>("type"));
     }},
    {"HorzAlignment",
     [](Handler& h, const Attributes& a) {
         need(h.d_child).setHorizontalWidgetAlignment(a.as<HorizontalAlignment>("type"));
     }},

    // --- States
    {"StateImagery",
     [](Handler& h, const Attributes& a) {
         h.d_state = std::make_unique<StateImagery>(a["name"]);
         // The attribute has the opposite sense of the setter. Without the attribute, `clipped`
         // counts as true and the setter receives false.
         h.d_state->setClippedToDisplay(!a.flag("clipped", true));
     },
     [](Handler& h) { finish(h.d_state, h.d_look, &WidgetLookFeel::addStateSpecification); }},
    {"Layer",
     [](Handler& h, const Attributes& a) {
         h.d_layer = std::make_unique<LayerSpecification>(a.all.getValueAsInteger("priority"));
     },
     [](Handler& h) { finish(h.d_layer, h.d_state, &StateImagery::addLayer); }},
    {"Section",
     [](Handler& h, const Attributes& a) {
         // Without a look name, the section is taken from the look being read: inside a look named
         // "Button", an empty `look` becomes "Button".
         const String look = a["look"];
         h.d_reference = std::make_unique<SectionSpecification>(
             look.empty() ? need(h.d_look).getName() : look, a["section"], a["controlProperty"]);
     },
     [](Handler& h) { finish(h.d_reference, h.d_layer, &LayerSpecification::addSectionSpecification); }},

    // --- Sections and their components
    {"ImagerySection",
     [](Handler& h, const Attributes& a) {
         h.d_section = std::make_unique<ImagerySection>(a["name"]);
     },
     [](Handler& h) { finish(h.d_section, h.d_look, &WidgetLookFeel::addImagerySection); }},
    {"FrameComponent",
     [](Handler& h, const Attributes&) { h.d_frame = std::make_unique<FrameComponent>(); },
     [](Handler& h) { finish(h.d_frame, h.d_section, &ImagerySection::addFrameComponent); }},
    {"ImageryComponent",
     [](Handler& h, const Attributes&) { h.d_image = std::make_unique<ImageryComponent>(); },
     [](Handler& h) { finish(h.d_image, h.d_section, &ImagerySection::addImageryComponent); }},
    {"TextComponent",
     [](Handler& h, const Attributes&) { h.d_text = std::make_unique<TextComponent>(); },
     [](Handler& h) { finish(h.d_text, h.d_section, &ImagerySection::addTextComponent); }},
    {"Image",
     [](Handler& h, const Attributes& a) {
         // Only a frame reads "type", to choose which of its images is set. A type that is not in
         // the table of names counts as "Background", the value 0.
         if (h.d_image)
             h.d_image->setImage(a["imageset"], a["image"]);
         else
             need(h.d_frame).setImage(a.as<FrameImageComponent>("type"), a["imageset"], a["image"]);
     }},
    {"ImageProperty",
     [](Handler& h, const Attributes& a) { need(h.d_image).setImagePropertySource(a["name"]); }},
    {"Text",
     [](Handler& h, const Attributes& a) {
         need(h.d_text).setText(a["string"]);
         need(h.d_text).setFont(a["font"]);
     }},
    {"TextProperty",
     [](Handler& h, const Attributes& a) { need(h.d_text).setTextPropertySource(a["name"]); }},
    {"FontProperty",
     [](Handler& h, const Attributes& a) { need(h.d_text).setFontPropertySource(a["name"]); }},
    {"BorderEnableProperty",
     [](Handler& h, const Attributes& a) {
         need(h.d_text).setBorderEnablePropertySource(a["name"]);
     }},
    {"BorderColourProperty",
     [](Handler& h, const Attributes& a) {
         need(h.d_text).setBorderColourPropertySource(a["name"]);
     }},
    {"DefaultBorderEnableProperty",
     [](Handler& h, const Attributes& a) {
         need(h.d_text).setDefaultBorderEnablePropertySource(a["name"]);
     }},
    {"DefaultColourEnableProperty",
     [](Handler& h, const Attributes& a) {
         need(h.d_text).setDefaultColourEnablePropertySource(a["name"]);
     }},

    // --- Colours and formatting of the part that is open
    {"Colours",
     [](Handler& h, const Attributes& a) {
         // The four colours go to whichever part assignColours() finds open, just as the single
         // one of "Colour" does.
         h.assignColours({a.getColour("topLeft"), a.getColour("topRight"),
                          a.getColour("bottomLeft"), a.getColour("bottomRight")});
     }},
    {"Colour", [](Handler& h, const Attributes& a) { h.assignColours(a.getColour("colour")); }},
    {"ColourProperty",
     [](Handler& h, const Attributes& a) { h.assignColourProperty(a["name"], false); }},
    {"ColourRectProperty",
     [](Handler& h, const Attributes& a) { h.assignColourProperty(a["name"], true); }},
    {"VertFormat", [](Handler& h, const Attributes& a) { h.assignVertFormat(a["type"]); }},
    {"HorzFormat", [](Handler& h, const Attributes& a) { h.assignHorzFormat(a["type"]); }},
    {"VertFormatProperty",
     [](Handler& h, const Attributes& a) {
         // Throws Misplaced if no frame, image or text component is open.
         h.openComponent().setVertFormattingPropertySource(a["name"]);
     }},
    {"HorzFormatProperty",
     [](Handler& h, const Attributes& a) {
         h.openComponent().setHorzFormattingPropertySource(a["name"]);
     }},

    // --- Areas. Inside "Dim" stands an element for the kind of dimension, which is not in this
    // table: BaseDim::findReader() returns its reader.
    {"Area",
     [](Handler& h, const Attributes&) { h.d_area = std::make_unique<ComponentArea>(); },
     [](Handler& h) { h.assignArea(); }},
    {"AreaProperty",
     [](Handler& h, const Attributes& a) { need(h.d_area).setAreaPropertySource(a["name"]); }},
    {"Dim", [](Handler& h, const Attributes& a) { h.d_edge = a.as<DimensionType>("type"); }},
    {"DimOperator",
     [](Handler& h, const Attributes& a) {
         // The operator belongs to the innermost open dimension, the one whose element encloses
         // this one. Outside a dimension it is skipped without a log entry, since need() is not
         // involved.
         if (!h.d_dimensions.empty())
             h.d_dimensions.back()->setDimensionOperator(a.as<DimensionOperator>("op"));
     }},
};

const Skin_xmlHandler::Element* Skin_xmlHandler::find(const String& name) {
    for (const Element& element : Elements)
        if (name == element.name) return &element;
    return nullptr;
}

void Skin_xmlHandler::elementStart(const String& name, const XMLAttributes& attributes) {
    // Dimension elements are recognised before the table is searched, because they have no row in
    // it and would be logged as unknown. The new dimension stays on the stack until its end
    // element.
    if (const BaseDim::Reader read = BaseDim::findReader(name)) {
        d_dimensions.push_back(read(attributes));
        return;
    }
    const Element* const element = find(name);
    if (!element) {
        // Only this element is skipped. The elements inside it arrive as events of their own and
        // are still handled.
        logLine(Errors, "Skin::xmlHandler::elementStart - The unknown XML element '", name,
                "' was encountered while processing the look and feel file.");
        return;
    }
    // Only Misplaced is handled here. Any other exception, for example from converting an
    // attribute, goes on to the caller.
    try {
        element->start(*this, Attributes{attributes});
    } catch (const Misplaced&) {
        logLine(Errors, "Skin::xmlHandler::elementStart - The XML element '", name,
                "' stands outside the element that it belongs to, and is left out.");
    }
}

void Skin_xmlHandler::elementEnd(const String& name) {
    // The same test as in elementStart, so that each dimension pushed there is popped here. This
    // stands outside the try block, so exceptions from finishDimension() reach the caller.
    if (BaseDim::findReader(name)) return finishDimension();
    const Element* const element = find(name);
    // An unknown element was already logged at its start, so its end passes silently, like that of
    // a row without an end function.
    if (!element || !element->end) return;
    try {
        element->end(*this);
    } catch (const Misplaced&) {
        logLine(Errors, "Skin::xmlHandler::elementEnd - The XML element '", name,
                "' stands outside the element that it belongs to, and is left out.");
    }
}

// Returns the open frame, image or text component, in that order, and throws Misplaced if there is
// none. Callers that have other candidates test the three members themselves first, to avoid the
// exception.
SkinComponentBase& Skin_xmlHandler::openComponent() const {
    if (d_frame) return *d_frame;
    if (d_image) return *d_image;
    return need(d_text);
}

// Gives the finished area to the child, the component or the named area that is open, tested in
// that order. The area leaves d_area before an owner is looked for, so it is closed even if there
// is none.
void Skin_xmlHandler::assignArea() {
    const std::unique_ptr<ComponentArea> finished = std::move(d_area);
    const ComponentArea& area = need(finished);
    if (d_child)
        d_child->setComponentArea(area);
    else if (d_frame || d_image || d_text)
        openComponent().setComponentArea(area);
    else
        need(d_namedArea).setArea(area);
}

// Tests from the inside outwards. A component stands inside a section, so d_section is set as well
// while a component is open; testing the section first would turn the component's colours into
// master colours.
void Skin_xmlHandler::assignColours(const ColourRect& colours) {
    if (d_frame || d_image || d_text) {
        openComponent().setColours(colours);
    } else if (d_section) {
        d_section->setMasterColours(colours);
    } else {
        need(d_reference).setOverrideColours(colours);
        // d_reference needs no test of its own here, as need() has thrown already if it is null.
        // The flag is set along with the colours so that the reference uses them.
        d_reference->setUsingOverrideColours(true);
    }
}

// Chooses the owner in the same order as assignColours(). `isRect` is true for
// "ColourRectProperty" and false for "ColourProperty", and must be stored with the property's
// name.
void Skin_xmlHandler::assignColourProperty(const String& property, bool isRect) {
    if (d_frame || d_image || d_text) {
        openComponent().setColoursPropertySource(property);
        openComponent().setColoursPropertyIsColourRect(isRect);
    } else if (d_section) {
        d_section->setMasterColoursPropertySource(property);
        d_section->setMasterColoursPropertyIsColourRect(isRect);
    } else {
        need(d_reference).setOverrideColoursPropertySource(property);
        d_reference->setOverrideColoursPropertyIsColourRect(isRect);
        d_reference->setUsingOverrideColours(true);
    }
}

// The text is converted in each branch and not once beforehand, because text components have an
// enumeration of their own. For a frame, the format applies to its background only.
void Skin_xmlHandler::assignVertFormat(const String& type) {
    if (d_frame)
        d_frame->setBackgroundVerticalFormatting(SkinXMLHelper::stringToVertFormat(type));
    else if (d_image)
        d_image->setVerticalFormatting(SkinXMLHelper::stringToVertFormat(type));
    else
        need(d_text).setVerticalFormatting(SkinXMLHelper::stringToVertTextFormat(type));
}

// Works like assignVertFormat(). Here the conversion matters even more, as the text enumeration
// numbers its alignments differently and adds justified and word-wrapped forms.
void Skin_xmlHandler::assignHorzFormat(const String& type) {
    if (d_frame)
        d_frame->setBackgroundHorizontalFormatting(SkinXMLHelper::stringToHorzFormat(type));
    else if (d_image)
        d_image->setHorizontalFormatting(SkinXMLHelper::stringToHorzFormat(type));
    else
        need(d_text).setHorizontalFormatting(SkinXMLHelper::stringToHorzTextFormat(type));
}

// Closes the innermost dimension. If B stands inside A, the end of B leaves A on the stack and B
// becomes A's operand; the end of A then empties the stack, and A goes to the area with B inside
// it.
void Skin_xmlHandler::finishDimension() {
    // The stack holds at least one entry, because the start of the same element pushed it.
    BaseDim::Ptr finished = std::move(d_dimensions.back());
    d_dimensions.pop_back();
    if (!d_dimensions.empty()) return d_dimensions.back()->setOperand(std::move(finished));
    // A dimension outside an area has no use and is dropped without a log entry.
    if (!d_area) return;

    Dimension edge;
    // d_edge comes from the last "Dim" start element. It is stored with the dimension because two
    // types share each field below: only the type tells a right edge from a width. If a field is
    // given twice, the later one stays.
    edge.setDimensionType(d_edge);
    edge.setBaseDimension(std::move(finished));
    switch (d_edge) {
        case DimensionType::LeftEdge:
        case DimensionType::XPosition:
            d_area->d_leftDim = std::move(edge);
            break;
        case DimensionType::TopEdge:
        case DimensionType::YPosition:
            d_area->d_topDim = std::move(edge);
            break;
        case DimensionType::RightEdge:
        case DimensionType::Width:
            d_area->d_rightOrWidthDim = std::move(edge);
            break;
        case DimensionType::BottomEdge:
        case DimensionType::Height:
            d_area->d_bottomOrHeightDim = std::move(edge);
            break;
        // Reached by XOffset, YOffset and Invalid, and so also by a "Dim" whose type is unknown.
        // This is not a Misplaced, so it is not logged here but goes to the caller of
        // elementEnd().
        default:
            throw InvalidRequestException(
                "Skin::xmlHandler::assignAreaDimension - Invalid DimensionType specified for area "
                "component.");
    }
}

}  // namespace GUI
