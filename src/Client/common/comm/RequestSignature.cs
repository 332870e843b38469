using System.Text.Json.Nodes;

namespace common.comm;

/// <summary>Told how a request ended: the answer's member named after the command, or none when no answer came.</summary>
public delegate void ResponseDelegate(bool success, JsonNode? responseData);

/// <summary>One request, ready to be sent or to be put into a batch with others.</summary>
/// <param name="SignRequest">Adds the time and a digest, by which the server knows that nobody changed the body.</param>
/// <param name="CommandPrefix">The service that answers; without one it is the main interface.</param>
public sealed record RequestSignature(
    string Command, JsonObject RequestData, ResponseDelegate? ResponseDelegate = null, bool SignRequest = false, string? CommandPrefix = null)
{
    public Dictionary<string, string> UrlParams { get; init; } = [];

    /// <summary>The completion is also called where others are left alone: without an answer, and beside a notice to the player.</summary>
    public bool AlwaysCompletes { get => field || IsQuiet || HasNumber; init; }

    /// <summary>A lost request is the sender's business: it is never sent again, the player is not told, and the completion runs exactly once.</summary>
    public bool IsQuiet { get; init; }

    /// <summary>
    /// For what nobody would ask for again, such as what a login brings once. If it is lost, it goes out at growing intervals until an answer has come, or
    /// another login. The player is not told. A completion that is always called hears of each loss.
    /// </summary>
    public bool KeepsTrying { get; init; }

    /// <summary>A claim may have been paid although its answer got lost, and only another try can tell. So it gets several, and the completion runs exactly once.</summary>
    public bool IsClaim { get; init; }

    /// <summary>
    /// Until an answer has come, requests with this command, body and occasion go out with one number, by which the server knows them as one.
    /// Those that are made while the first is under way get its answer.
    /// </summary>
    public bool HasNumber { get => field || IsClaim; init; }

    /// <summary>
    /// The request says all there is to say of its subject, such as the player's look. So it ends an earlier one that is still under way, which might be
    /// lost, and would then be sent again after this one. The earlier one's completion isn't called.
    /// </summary>
    public bool ReplacesEarlier { get; init; }

    /// <summary>Isn't sent. It tells requests for two things apart, such as two watched videos, whose bodies are alike.</summary>
    public string Occasion { get; init; } = "";

    /// <summary>The body has no place in the log, not even with its secrets hidden.</summary>
    public bool IsBodyPrivate { get; init; }
}
