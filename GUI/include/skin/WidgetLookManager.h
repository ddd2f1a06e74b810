#pragma once

#include <iosfwd>
#include <unordered_map>

#include "GUI/include/Singleton.h"
#include "GUI/include/skin/WidgetLookFeel.h"

namespace GUI {

// Every widget look by name. Windows and renderers ask for their look at each drawing, so that they
// show a changed one at once. One that has been replaced ends with the last window that it was
// given to.
//
// A missing look of another family, "Other/Button", is stood in for by "GameLook/Button".
class WidgetLookManager : public Singleton<WidgetLookManager> {
public:
    static const String SkinSchemaName;

    WidgetLookManager();
    ~WidgetLookManager();

    // An empty group stands for the looks' default one. After a failure, the looks before it are
    // there.
    void parseLookNFeelSpecification(const String& fileName,
                                     const String& resourceGroup = String());

    const WidgetLookFeel& getWidgetLook(const String& name) const;  // throws when there is none
    const WidgetLookFeel* findWidgetLook(const String& name) const;
    bool isWidgetLookAvailable(const String& name) const { return d_widgetLooks.count(name) != 0; }
    void addWidgetLook(WidgetLookFeel look);
    void eraseWidgetLook(const String& name);

    // Differs after each look that came or went: whoever keeps something of a look compares.
    static uint32_t getRevision() { return s_revision; }

    void writeWidgetLookToStream(const String& name, std::ostream& stream) const;
    void writeWidgetLookSeriesToStream(const String& prefix, std::ostream& stream) const;

    static void setDefaultResourceGroup(const String& group) { d_defaultResourceGroup = group; }
    static const String& getDefaultResourceGroup() { return d_defaultResourceGroup; }

private:
    struct HashName {
        size_t operator()(const String& name) const;
    };
    const WidgetLookFeel* findRegistered(const String& name) const;
    void changed();

    std::map<String, std::shared_ptr<WidgetLookFeel>, String::FastLessCompare> d_widgetLooks;
    // Answers that were given before, with the null ones; forgotten when a look comes or goes.
    mutable std::unordered_map<String, const WidgetLookFeel*, HashName> d_found;
    static inline uint32_t s_revision = 1;
    static String d_defaultResourceGroup;
};

}  // namespace GUI
