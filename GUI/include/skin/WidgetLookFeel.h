#pragma once

#include <map>
#include <memory>
#include <vector>

#include "GUI/include/Property.h"
#include "GUI/include/skin/ImagerySection.h"
#include "GUI/include/Window.h"

namespace GUI {

class PropertySet;

// An area of a widget that the widget's renderer looks up by name, such as the place for its text.
class NamedArea {
public:
    explicit NamedArea(const String& name) : d_areaName(name) {}
    const String& getName() const { return d_areaName; }
    const ComponentArea& getArea() const { return d_area; }
    void setArea(const ComponentArea& area) { d_area = area; }
    void writeXMLToStream(XMLSerializer& xml) const;

private:
    String d_areaName;
    ComponentArea d_area;
};

// An initial value that a look gives to a property of its windows, or of one of their child
// widgets.
class PropertyInitialiser {
public:
    PropertyInitialiser(const String& property, const String& value)
        : d_targetProperty(property), d_value(value) {}
    const String& getTargetPropertyName() const { return d_targetProperty; }
    const String& getInitialiserValue() const { return d_value; }
    void apply(PropertySet& target) const;  // ignores a property that the target lacks
    void writeXMLToStream(XMLSerializer& xml) const;

private:
    String d_targetProperty;
    String d_value;
};

// A property that a look adds to its windows. The windows do not copy it: they point to the look's
// object.
class PropertyDefinitionBase : public Property {
public:
    PropertyDefinitionBase(const String& name, const String& initialValue, bool redrawOnWrite,
                           bool layoutOnWrite)
        : Property(name, initialValue),
          d_writeCausesRedraw(redrawOnWrite),
          d_writeCausesLayout(layoutOnWrite) {}

    // Does not store the value. Only lays out the window's children or redraws the window, if the
    // definition asks for it.
    void set(PropertyReceiver* receiver, const String& value) override;
    using Property::writeXMLToStream;
    virtual void writeXMLToStream(XMLSerializer& xml) const = 0;

protected:
    void writeXMLAttributes(XMLSerializer& xml) const;

private:
    bool d_writeCausesRedraw;
    bool d_writeCausesLayout;
};

// A property whose value is stored in the window, as a user string.
class PropertyDefinition : public PropertyDefinitionBase {
public:
    PropertyDefinition(const String& name, const String& initialValue, bool redrawOnWrite,
                       bool layoutOnWrite)
        : PropertyDefinitionBase(name, initialValue, redrawOnWrite, layoutOnWrite),
          d_userStringName(name + "_auto_prop__") {}

    String get(const PropertyReceiver* receiver) const override;
    void set(PropertyReceiver* receiver, const String& value) override;
    using PropertyDefinitionBase::writeXMLToStream;
    void writeXMLToStream(XMLSerializer& xml) const override;

private:
    String d_userStringName;
};

// A property that reads and writes a property of another name, or of one of the look's child
// widgets.
class PropertyLinkDefinition : public PropertyDefinitionBase {
public:
    PropertyLinkDefinition(const String& name, const String& widgetNameSuffix,
                           const String& targetProperty, const String& initialValue,
                           bool redrawOnWrite, bool layoutOnWrite)
        : PropertyDefinitionBase(name, initialValue, redrawOnWrite, layoutOnWrite),
          d_widgetNameSuffix(widgetNameSuffix),
          d_targetProperty(targetProperty) {}

    String get(const PropertyReceiver* receiver) const override;
    void set(PropertyReceiver* receiver, const String& value) override;
    using PropertyDefinitionBase::writeXMLToStream;
    void writeXMLToStream(XMLSerializer& xml) const override;

    bool leadsToOwnWindow() const { return d_widgetNameSuffix.empty(); }
    const String& targetProperty() const {
        return d_targetProperty.empty() ? d_name : d_targetProperty;
    }

private:
    String d_widgetNameSuffix;
    String d_targetProperty;
};

// A child widget that every window of the look gets, such as a title bar.
class WidgetComponent {
public:
    WidgetComponent(const String& type, const String& look, const String& nameSuffix,
                    const String& renderer)
        : d_baseWidgetType(type),
          d_widgetLookName(look),
          d_widgetNameSuffix(nameSuffix),
          d_windowRendererType(renderer) {}

    void create(Window& parent) const;
    void layout(const Window& owner) const;  // does nothing if the child is missing

    const ComponentArea& getComponentArea() const { return d_area; }
    void setComponentArea(const ComponentArea& area) { d_area = area; }
    const String& getBaseWidgetType() const { return d_baseWidgetType; }
    void setBaseWidgetType(const String& type) { d_baseWidgetType = type; }
    const String& getWidgetLookName() const { return d_widgetLookName; }
    void setWidgetLookName(const String& look) { d_widgetLookName = look; }
    const String& getWidgetNameSuffix() const { return d_widgetNameSuffix; }
    void setWidgetNameSuffix(const String& suffix) { d_widgetNameSuffix = suffix; }
    const String& getWindowRendererType() const { return d_windowRendererType; }
    void setWindowRendererType(const String& type) { d_windowRendererType = type; }
    VerticalAlignment getVerticalWidgetAlignment() const { return d_vertAlignment; }
    void setVerticalWidgetAlignment(VerticalAlignment alignment) { d_vertAlignment = alignment; }
    HorizontalAlignment getHorizontalWidgetAlignment() const { return d_horzAlignment; }
    void setHorizontalWidgetAlignment(HorizontalAlignment a) { d_horzAlignment = a; }

    void addPropertyInitialiser(const PropertyInitialiser& i) {
        d_propertyInitialisers.push_back(i);
    }
    void clearPropertyInitialisers() { d_propertyInitialisers.clear(); }
    const PropertyInitialiser* findPropertyInitialiser(const String& property) const;

    void writeXMLToStream(XMLSerializer& xml) const;

private:
    ComponentArea d_area;
    String d_baseWidgetType;
    String d_widgetLookName;
    String d_widgetNameSuffix;
    String d_windowRendererType;
    VerticalAlignment d_vertAlignment = VerticalAlignment::Top;
    HorizontalAlignment d_horzAlignment = HorizontalAlignment::Left;
    std::vector<PropertyInitialiser> d_propertyInitialisers;
};

// Everything that a look file says about one kind of widget: its pictures, areas, child widgets and
// properties. The WidgetLookManager owns the looks. A look that is replaced stays alive as long as
// a window uses its properties.
class WidgetLookFeel : public std::enable_shared_from_this<WidgetLookFeel> {
public:
    explicit WidgetLookFeel(const String& name) : d_lookName(name) {}

    const String& getName() const { return d_lookName; }

    // --- For drawing. If the look lacks the name, the find functions return null and the get
    // functions throw.
    const ImagerySection* findImagerySection(const String& name) const;
    const StateImagery* findStateImagery(const String& name) const;
    const NamedArea* findNamedArea(const String& name) const;
    const ImagerySection& getImagerySection(const String& name) const;
    const StateImagery& getStateImagery(const String& name) const;
    const NamedArea& getNamedArea(const String& name) const;
    bool isStateImageryPresent(const String& name) const { return findStateImagery(name); }
    bool isNamedAreaDefined(const String& name) const { return findNamedArea(name); }

    // --- For the windows that have the look
    void initialiseWidget(Window& window) const;
    void cleanUpWidget(Window& window) const;
    void layoutChildWidgets(const Window& owner) const;
    // Call it before the window is renamed.
    void renameChildren(const Window& window, const String& newName) const;
    const PropertyInitialiser* findPropertyInitialiser(const String& property) const;
    const WidgetComponent* findWidgetComponent(const String& nameSuffix) const;

    // --- For the reader of look files. A section, state or area replaces an earlier one of its
    // name.
    void addImagerySection(const ImagerySection& section);
    void addStateSpecification(const StateImagery& state);
    void addNamedArea(const NamedArea& area);
    void addWidgetComponent(const WidgetComponent& widget) { d_childWidgets.push_back(widget); }
    void addPropertyInitialiser(const PropertyInitialiser& i) {
        d_propertyInitialisers.push_back(i);
    }
    void addPropertyDefinition(const PropertyDefinition& d) { d_propertyDefinitions.push_back(d); }
    // Throws if the link leads back to itself.
    void addPropertyLinkDefinition(const PropertyLinkDefinition& link);
    void clearImagerySections() { d_imagerySections.clear(); }
    void clearStateSpecifications() { d_stateImagery.clear(); }
    void clearNamedAreas() { d_namedAreas.clear(); }
    void clearWidgetComponents() { d_childWidgets.clear(); }
    void clearPropertyInitialisers() { d_propertyInitialisers.clear(); }
    void clearPropertyDefinitions() { d_propertyDefinitions.clear(); }
    void clearPropertyLinkDefinitions() { d_propertyLinkDefinitions.clear(); }

    void writeXMLToStream(XMLSerializer& xml) const;

private:
    template <class T> using ByName = std::map<String, T, String::FastLessCompare>;

    template <class Function> void forEachDefinition(Function function) const;

    String d_lookName;
    ByName<ImagerySection> d_imagerySections;
    ByName<StateImagery> d_stateImagery;
    ByName<NamedArea> d_namedAreas;
    std::vector<WidgetComponent> d_childWidgets;
    std::vector<PropertyInitialiser> d_propertyInitialisers;
    // Windows point to these definitions, so the two vectors must not change once a window uses the
    // look.
    mutable std::vector<PropertyDefinition> d_propertyDefinitions;
    mutable std::vector<PropertyLinkDefinition> d_propertyLinkDefinitions;
};

}  // namespace GUI
