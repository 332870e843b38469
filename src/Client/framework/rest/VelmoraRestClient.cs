using System.Text.Json.Nodes;
using common;
using common.comm;
using Engine;
using Velmora.Bits.Logging;
using Velmora.Bits.SharedAssets;
using ResponseDelegate = Velmora.Bits.SharedAssets.ResponseDelegate;

namespace Velmora.Bits.VelmoraRestNetworking;

/// <summary>
/// Posts a framework feature's commands to one server. Unlike the game's client it is awaited, tries only once and shows the
/// player nothing. Main thread only; no outcome of a request is an exception.
/// </summary>
public sealed partial class VelmoraRestClient(string baseURL)
{
    private static readonly VelmoraLogger Log = new(typeof(VelmoraRestClient));
    private static readonly PerHost<string?> m_login_token = new();
    private static readonly PerHost<string?> signingConstant = new();

    private readonly Host host = Host.Current;
    private string? m_last_sent_command;

    /// <summary>One token for all clients.</summary>
    public static string? LoginToken { get => m_login_token.Value; set => m_login_token.Value = value; }

    /// <summary>Goes into the digest of signed requests. The game hands it over when it starts.</summary>
    public static string? SigningConstant { get => signingConstant.Value; set => signingConstant.Value = value; }

    public string URL { get; private set; } = baseURL;

    /// <summary>Seconds of real time since the start at which the latest answer came.</summary>
    public double Last_communication { get; private set; }

    /// <summary>These raise no callback for a duplicate login, and don't count as the latest command.</summary>
    public HashSet<string> ErrorIgnoreCommands { get; } = [];

    /// <summary>Their requests and answers are not logged.</summary>
    public HashSet<string> LogIgnoreCommands { get; } = [];
    public HashSet<string> ShortTimeoutCommands { get; } = [];

    public Action? DuplicateLoginCallback { get; set; }
    public Action? BannedUserCallback { get; set; }
    public Action? MaintainanceProcedureCallback { get; set; }

    /// <summary>Stops every request that doesn't bring a token of its own.</summary>
    public static void InvalidateLoginToken() => LoginToken = RestEnvelope.InvalidToken;

    public void SetURL(string baseUrl) => URL = baseUrl;

    /// <param name="respDelegate">Is not called without a readable answer, nor for the errors that concern the whole session.</param>
    /// <param name="urlParams">Are sent as they stand, without escaping.</param>
    /// <returns>Null if the request was not sent, failed on the way, timed out or was cancelled.</returns>
    public async Task<Response?> SendRequest(
        string command, JsonNode? requestData, ResponseDelegate? respDelegate = null, bool signRequest = false, string? commandPrefix = null,
        IReadOnlyDictionary<string, string>? urlParams = null, CancellationToken cancellationToken = default, string? customLoginToken = null)
    {
        m_last_sent_command = ErrorIgnoreCommands.Contains(command) ? null : command;
        var token = customLoginToken ?? LoginToken;
        if (token == RestEnvelope.InvalidToken)
        {
            Log.Debug("Tried sending request with invalid login token. Aborting.");
            return null;
        }
        var path = commandPrefix == null ? command : $"{commandPrefix}/{command}";
        var address = $"{URL}/{path}{HttpUtils.CreateQueryParamsString(urlParams)}";
        if (await Exchange(command, Compose(command, address, requestData, token, signRequest), cancellationToken) is not { } answer)
            return null;
        // A new login of the player's own ends the session of what he asked before.
        return Handle(command, answer, respDelegate, isOver: customLoginToken == null && token != LoginToken);
    }

    private WebMessage Compose(string command, string address, JsonNode? requestData, string? token, bool isSigned)
    {
        var body = requestData == null ? "" : RestEnvelope.WriteIndented(requestData);
        var utp = isSigned ? host.Time.Now.ToUnixTimeMilliseconds() : 0;
        var digest = isSigned ? Sign(body, utp) : null;
        if (!LogIgnoreCommands.Contains(command))
            Log.Debug($"Request '{address}' sent: {body}, signature: {digest}, isRetry: False");
        // Left to itself, the engine gives a silent server up after a minute, even if this client's time-out is longer.
        var backstop = TimeSpan.FromSeconds(TimeoutOf(command)) + TimeSpan.FromMinutes(1);
        return RestEnvelope.Compose(address, body, token, utp, digest, isResend: false, backstop);
    }

    private static string Sign(string body, long utp) => RestEnvelope.CreateSignature(
        body, SigningConstant ?? throw new InvalidOperationException($"A request can't be signed before the game has set {nameof(SigningConstant)}."), utp);

    private Response Handle(string command, RestAnswer answer, ResponseDelegate? respDelegate, bool isOver)
    {
        if (!answer.IsObject)
        {
            Log.Error($"Cannot parse response for command {command}:\n{answer.Text}");
            return new(false, null);
        }
        var node = answer.Content;
        if (node == null || (answer.IsEmpty && command != "claimBonus"))
        {
            Log.Error($"Response '{command}' is empty");
            return Complete(false, node, respDelegate);
        }
        if (!LogIgnoreCommands.Contains(command))
            Log.Debug($"Response '{command}' received: {answer.Text}");
        if (RestEnvelope.IsSuccess(node))
            return Complete(true, node, respDelegate);
        if (HandleSessionError(command, RestEnvelope.ErrorNumber(node), isOver))
            return new(false, null);
        if (m_last_sent_command == null || m_last_sent_command == command)
            return Complete(false, node, respDelegate);
        Log.Debug($"Ignoring command error for command: {command}. Last sent command: {m_last_sent_command}");
        return new(null, node);
    }

    /// <param name="isOver">The session of the request has ended.</param>
    /// <returns>False for errors that concern only the caller.</returns>
    private bool HandleSessionError(string command, int error, bool isOver)
    {
        host.Raise(error switch
        {
            RestErrors.DuplicateLogin when !isOver && !ErrorIgnoreCommands.Contains(command) => DuplicateLoginCallback,
            RestErrors.UserBanned => BannedUserCallback,
            RestErrors.Maintenance => MaintainanceProcedureCallback,
            _ => null,
        });
        return RestErrors.ConcernsSession(error);
    }

    // A delegate that fails must not take the result away from whoever awaits it.
    private Response Complete(bool success, JsonNode? node, ResponseDelegate? respDelegate)
    {
        host.Guard(() => respDelegate?.Invoke(success, node), this, "the delegate of a request");
        return new(success, node);
    }
}
