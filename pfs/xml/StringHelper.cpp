#include "pfs/xml/StringHelper.h"

#include <algorithm>
#include <utility>

namespace StringHelper {

namespace {

constexpr std::pair<wchar_t, std::wstring_view> Entities[] = {
    {L'&', L"&amp;"}, {L'<', L"&lt;"}, {L'>', L"&gt;"}, {L'"', L"&quot;"}, {L'\'', L"&apos;"}};

}  // namespace

int EscapeXml(std::wstring_view text, std::wstring& out) {
    int replaced = 0;
    std::wstring escaped;
    escaped.reserve(text.size());
    for (const wchar_t character : text) {
        const auto* entity = std::find_if(std::begin(Entities), std::end(Entities),
                                          [&](const auto& e) { return e.first == character; });
        if (entity == std::end(Entities)) {
            escaped += character;
        } else {
            escaped += entity->second;
            ++replaced;
        }
    }
    out = std::move(escaped);
    return replaced;
}

int UnescapeXml(std::wstring_view text, std::wstring& out) {
    out = text;
    return UnescapeXml(out);
}

int EscapeXml(std::wstring& text) {
    return EscapeXml(text, text);
}

int UnescapeXml(std::wstring& text) {
    int replaced = 0;
    text.resize(ResolveEntities(text.data(), text.data() + text.size(), &replaced) - text.data());
    return replaced;
}

void TrimLeft(std::wstring& text, std::wstring_view set) {
    text.erase(0, std::min(text.find_first_not_of(set), text.size()));
}

wchar_t* ResolveEntities(wchar_t* begin, wchar_t* end, int* replaced) {
    wchar_t* out = std::find(begin, end, L'&');
    for (const wchar_t* from = out; from != end; ++out) {
        *out = *from;
        size_t length = 1;
        if (*from == L'&') {
            const std::wstring_view rest(from, end - from);
            for (const auto& [character, entity] : Entities) {
                if (rest.substr(0, entity.size()) != entity) continue;
                *out = character;
                length = entity.size();
                if (replaced) ++*replaced;
            }
        }
        from += length;
    }
    return out;
}

}  // namespace StringHelper
