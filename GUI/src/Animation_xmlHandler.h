#pragma once
#include "GUI/include/XMLHandler.h"

namespace GUI {

// Reads a file of animations: an Animations element with an AnimationDefinition for each.
class Animation_xmlHandler : public ChainedXMLHandler {
private:
    void elementStartLocal(const String& element, const XMLAttributes& attributes) override;
    void elementEndLocal(const String& element) override;
};

}  // namespace GUI
