#pragma once

#include "GUI/include/NamedXMLResourceManager.h"
#include "GUI/include/ResourceXMLHandler.h"
#include "GUI/include/Scheme.h"
#include "GUI/include/Singleton.h"

namespace GUI {

// Reads a scheme file: a GUIScheme element that holds an element for each resource.
class Scheme_xmlHandler : public ResourceXMLHandler<Scheme> {
public:
    // An empty group means the default group for schemes.
    Scheme_xmlHandler(const String& fileName, const String& resourceGroup);

    void elementStart(const String& element, const XMLAttributes& attributes) override;
    void elementEnd(const String& element) override;
};

// Adding a scheme to this manager loads the scheme's resources.
class SchemeManager : public NamedXMLResourceManager<Scheme, Scheme_xmlHandler>,
                      public Singleton<SchemeManager> {
public:
    SchemeManager();
    ~SchemeManager() override;

private:
    void doPostObjectAdditionAction(Scheme& scheme) override;
};

}  // namespace GUI
