#include "net/VtNetworkDefine.h"

std::string VtNetworkDefine::GetURI(const std::string& sourceUrl) {
    using Replacement = std::pair<std::string_view, const std::string&>;
    for (const auto& [scheme, service] :
         {Replacement("velmora_game://", Custom_Game_Service), Replacement("velmora_social://", Custom_Social_Service)})
        if (!service.empty() && sourceUrl.starts_with(scheme)) return service + sourceUrl.substr(scheme.size());
    return sourceUrl;
}
