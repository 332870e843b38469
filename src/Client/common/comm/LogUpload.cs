using System.Text.Json.Nodes;
using common.utils;
using Engine;
using platform;

namespace common;

/// <summary>Posts logs to the game's server. Nothing is reported back; a failed post is lost.</summary>
public sealed class LogUpload(Host host)
{
    public void SendLoggingData(string transactionID, string data)
    {
        if (MultiAppManager.AppModel?.Environments.Prod.ServerApi is not { Length: > 0 } server)
            return;
        var body = new JsonObject
        {
            ["aVm"] = FormatUtils.VersionToVersionCode(Platform.Current.AppVersion),
            ["plm"] = StateController.Instance?.GetPlatformCode(),
            ["uId"] = null,
            ["tId"] = transactionID,
            ["lDa"] = data,
        };
        host.Web.Post($"{server}/saveLog", WebBody.Json(body.ToJsonString()));
    }
}
