#pragma once
#include "GUI/include/XMLHandler.h"

namespace GUI {

// Reads a file of animations. Its root element "Animations" has an element "AnimationDefinition"
// for each animation.
class Animation_xmlHandler : public ChainedXMLHandler {
private:
    void elementStartLocal(const String& element, const XMLAttributes& attributes) override;
    void elementEndLocal(const String& element) override;
};

}  // namespace GUI
