/*
 * Composes an exception's text and reports it during construction, so even an exception that is
 * caught and dropped leaves a trace.
 */
#include "GUI/include/Exceptions.h"

#include <cstdio>

#include "GUI/include/Logger.h"

namespace GUI {

// Without a slash, rfind returns npos, and npos + 1 wraps to 0, which keeps the whole name.
Exception::Exception(const String& message, const String& name, const String& filename, int line)
    : d_message(message),
      d_filename(filename.substr(filename.rfind('/') + 1)),  // without its folders
      d_name(name),
      d_line(line) {
    const String text =
        name + " in file " + d_filename + "(" + std::to_string(line) + ") : " + message;
    d_what = text.c_str();

    if (Logger* logger = Logger::getSingletonPtr())
        logger->logEvent(text, Errors);
    else
        std::fprintf(stderr, "%s\n", d_what.c_str());
    std::fputs(d_what.c_str(), stdout);
}

}  // namespace GUI
