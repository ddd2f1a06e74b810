#pragma once

#include <iosfwd>
#include <unordered_map>

#include "GUI/include/Singleton.h"
#include "GUI/include/skin/WidgetLookFeel.h"

namespace GUI {

// All widget looks by name. Windows look up their look whenever they are drawn, so a new look of
// the same name shows at the next drawing. The replaced look is destroyed when no window holds it
// any more.
//
// If a look such as "Other/Button" is missing, "GameLook/Button" is used instead.
class WidgetLookManager : public Singleton<WidgetLookManager> {
public:
    static const String SkinSchemaName;

    WidgetLookManager();
    ~WidgetLookManager();

    // An empty group means the default group for looks. If reading fails, the looks that were read
    // before the failure stay.
    void parseLookNFeelSpecification(const String& fileName,
                                     const String& resourceGroup = String());

    const WidgetLookFeel& getWidgetLook(const String& name) const;  // throws if there is none
    const WidgetLookFeel* findWidgetLook(const String& name) const;
    bool isWidgetLookAvailable(const String& name) const { return d_widgetLooks.count(name) != 0; }
    void addWidgetLook(WidgetLookFeel look);
    void eraseWidgetLook(const String& name);

    // This number changes whenever a look is added or removed. Code that caches part of a look
    // keeps the number too, and compares it.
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
    // Earlier results of findWidgetLook(), null ones included. Cleared when a look is added or
    // removed.
    mutable std::unordered_map<String, const WidgetLookFeel*, HashName> d_found;
    static inline uint32_t s_revision = 1;
    static String d_defaultResourceGroup;
};

}  // namespace GUI
