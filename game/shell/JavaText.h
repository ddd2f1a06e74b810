#pragma once

#include <jni.h>

#include <string>

// Cuts the text, between characters, to what fits into the buffer with a zero at its end.
void CopyText(const std::string& text, char* buffer, int size);

// Java's strings as UTF-8.
std::string js2c(JNIEnv* environment, jstring text);
void jStringToBuffer(JNIEnv* environment, jstring text, char* buffer);  // of ChannelTextSize

// Two upper-case digits for each byte, and a zero: the buffer holds twice the text and one more.
extern "C" void stringToHex(const char* text, char* buffer);
