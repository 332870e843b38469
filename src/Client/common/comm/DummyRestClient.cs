using System.Text.Json.Nodes;
using Engine;

namespace common.comm;

/// <summary>Stands in for a server that isn't there: it lets everybody log in, and answers nothing else.</summary>
public sealed class DummyRestClient : Component
{
    /// <summary>The lobby that a login gets, as JSON.</summary>
    public string worldsData = "{}";

    public void SendRequest(string? command, JsonNode? requestData, ResponseDelegate? respDelegate, bool signRequest)
    {
        var answer = JsonNode.Parse("""
            {"sts":"s","uRs":{"C":[],"T":[]},"iNw":1,"uSs":{"ap":0,"cw":0,"flg":"00000"},"cBe":9001,"lel":420,"nie":"Guest","dIa":696}
            """)!;
        answer["lDa"] = JsonNode.Parse(worldsData);
        Host.Log.Info($"Response '{command}' received: {RestEnvelope.Write(answer)}");
        if (command == "default")
            throw new ArgumentException("empty, unknown or unimplemented command recieved for Dummy Rest Client");
        if (command == "login")
            respDelegate?.Invoke(true, answer);
    }
}
