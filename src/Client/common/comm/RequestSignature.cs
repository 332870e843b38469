using System.Text.Json.Nodes;

namespace common.comm;

/// <summary>Told the answer to a request: its member that is named after the command.</summary>
public delegate void ResponseDelegate(bool success, JsonNode? responseData);

/// <summary>Told how a request has ended for which somebody waits.</summary>
/// <param name="reason">Why there is no answer; null with one, also with a refusal.</param>
public delegate void RequestEnded(bool success, JsonNode? answer, NoAnswer? reason);

/// <summary>How often a request is sent that gets lost.</summary>
public enum Tries
{
    /// <summary>Whoever has sent it may do so again. The player isn't told.</summary>
    Once,

    /// <summary>A second time by itself. Then the player is told that the main interface can't be reached, and may have it sent again.</summary>
    Twice,

    /// <summary>For some seconds. It may have been paid although its answer got lost, and only another try can tell.</summary>
    AsClaim,

    /// <summary>
    /// At growing intervals, until its answer has come or another login. For what nobody would ask for again, such as what a login brings once. The player
    /// isn't told.
    /// </summary>
    UntilAnswered,
}

/// <summary>Why a request has no answer, or none that can be used.</summary>
public enum NoAnswer
{
    /// <summary>It was lost, but goes out again. Whoever can go on without the answer needn't wait for it.</summary>
    Delayed,

    /// <summary>It was lost. Nobody knows whether the server has carried it out.</summary>
    Lost,

    /// <summary>
    /// A new login has ended it, or a notice tells the player why he needs one. So nothing else is said to him: he may well get what he asked for with
    /// the login.
    /// </summary>
    SessionOver,
}

/// <summary>One request, ready to be sent or to be put into a batch with others.</summary>
/// <param name="SignRequest">Adds the time and a digest, by which the server knows that nobody changed the body.</param>
/// <param name="CommandPrefix">The service that answers; without one it is the main interface.</param>
public sealed record RequestSignature(
    string Command, JsonObject RequestData, ResponseDelegate? ResponseDelegate = null, bool SignRequest = false, string? CommandPrefix = null)
{
    public Dictionary<string, string> UrlParams { get; init; } = [];

    public Tries Tries { get; init; } = Tries.Twice;

    /// <summary>
    /// The game asks in the background. A lost request isn't sent again at once, and the player is told neither that nor that his account is in use
    /// elsewhere. Only a long silence is reported, because then the connection is dead.
    /// </summary>
    public bool IsQuiet { get; init; }

    /// <summary>Counts as lost after a few seconds, and not only after half a minute.</summary>
    public bool HasShortTimeout { get; init; }

    /// <summary>Also goes out during a login.</summary>
    public bool NeedsNoToken { get; init; }

    /// <summary>
    /// Takes the place of the completion, which runs once, with the answer or when nothing will bring one. For whoever waits, such as behind a locked
    /// button: it also hears that the request is sent again later, or that the player may have that done (<see cref="Tries.Twice"/>).
    /// </summary>
    public RequestEnded? Ended { get; init; }

    /// <summary>
    /// Until an answer has come, requests with this command, body and occasion go out with one number, by which the server knows them as one.
    /// Those that are made while the first is under way get its answer. Each has an <see cref="Ended"/>, and no other completion.
    /// </summary>
    public bool HasNumber { get => field || Tries == Tries.AsClaim; init; }

    /// <summary>
    /// The request says all there is to say of its subject, such as the player's look. So it ends an earlier one that is still under way, which might be
    /// lost, and would then be sent again after this one. The earlier one's completion isn't called.
    /// </summary>
    public bool ReplacesEarlier { get; init; }

    /// <summary>
    /// The answer tells all that the player has of its service, as a login does of everything. Whatever he claims after that is new: two packs of one
    /// kind look alike. Claims that are still under way stay what they are.
    /// </summary>
    public bool IsRefresh { get; init; }

    /// <summary>Isn't sent. It tells requests for two things apart, such as two watched videos, whose bodies are alike.</summary>
    public string Occasion { get; init; } = "";

    /// <summary>The body has no place in the log, not even with its secrets hidden.</summary>
    public bool IsBodyPrivate { get; init; }
}
