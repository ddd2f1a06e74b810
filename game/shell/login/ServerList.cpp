#include "game/shell/login/ServerList.h"

#include <algorithm>

#include "pfs/xml/CFileReader.h"
#include "platform/Log.h"
#include "util/StringCover.h"

namespace {

int ReadPort(const XMLIO::CINode& server) {
    const std::string text = ws2s(server.Attribute(L"port"));
    const int port = server.GetAttributeInteger(L"port");
    if (text.find_first_not_of("0123456789") != text.npos || port < 1 || port > UINT16_MAX)
        platform::logOnce(
            platform::LogPriority::Error,
            "\"" + text + "\" in the list of servers, /cfg/serverconfig.xml, is no port");
    return port;
}

}  // namespace

std::vector<ServerUnit> ReadServerList() {
    XMLIO::CFileReader reader;
    if (reader.OpenFile(L"/cfg/serverconfig.xml") != 0) {
        platform::log(platform::LogPriority::Error, "main",
                      "the list of servers, /cfg/serverconfig.xml, is missing or damaged");
        return {};
    }
    std::vector<ServerUnit> servers;
    for (const XMLIO::CINode& node : reader.GetRootNode().GetChildren())
        if (node.GetType() == XMLIO::NODE_ELEMENT)
            servers.push_back({node.GetAttribute(L"servername"), ws2s(node.Attribute(L"ip")),
                               ws2s(node.Attribute(L"ip2")), ReadPort(node),
                               node.GetAttributeInteger(L"portnumber")});
    return servers;
}

const ServerUnit* GetServerUnitByName(const std::vector<ServerUnit>& servers,
                                      const std::wstring& name) {
    const auto server = std::find_if(servers.begin(), servers.end(),
                                     [&](const ServerUnit& unit) { return unit.name == name; });
    return server == servers.end() ? nullptr : &*server;
}
