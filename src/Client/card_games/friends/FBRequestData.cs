using System.Text.Json.Nodes;

namespace common.facebook.models;

/// <summary>A gift or an invitation that the player has received on the social network.</summary>
public sealed class FBRequestData
{
    public string Sender_id { get; set; } = "";
    public string Sender_name { get; set; } = "";

    /// <summary>Its "type" is "G" for a gift and "I" for an invitation.</summary>
    public JsonObject Data { get; set; } = [];

    public string Message { get; set; } = "";

    /// <summary>In UTC.</summary>
    public DateTime Create_time { get; set; }

    /// <summary>The id by which the request is deleted.</summary>
    public string RequestId { get; set; } = "";

    public override string ToString() => $"[FBGiftData: m_sender_id={Sender_id}, m_sender_name={Sender_name}, ObjectId={RequestId}]";
}
