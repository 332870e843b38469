using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.comm;
using Engine;

namespace cardGames.comm;

/// <summary>
/// Speaks with the services of the features beside the main interface. Every request can be sent at once or be handed
/// back, to be sent with others by <see cref="MultiRequest"/>. All of them are signed.
/// </summary>
public partial class CommManagerJava : Component
{
    private RestClient m_client = null!;
    private object? adminRequest;

    public static CommManagerJava Instance => Singles.Get<CommManagerJava>();

    protected static int UserId => ModelManager.Instance.GetUser()?.GetID() ?? 0;

    /// <summary>The running brand at the servers.</summary>
    protected static int AppId => MultiAppManager.AppModel?.DBParameter ?? 0;

    public RestClient Rest_Client => m_client;

    /// <summary>Testers' requests go one by one.</summary>
    public bool isAdminRequestInProcess => adminRequest != null;

    protected override void OnCreated()
    {
        if (!Singles.First(this))
            return;
        m_client = Node.Get<RestClient>() ?? throw new InvalidOperationException("The manager needs a RestClient beside it, added before.");
        m_client.SigningConstant = MultiAppManager.AppModel?.SigningConstant;
        // A player who has gone to another window or device and comes back may use a feature first.
        m_client.DuplicateLoginCallback += CardGamesCommManager.Instance.Rest_Client.ReportDuplicateLogin;
        var main = CommManager.Instance;
        main.OnLoginTokenChanged += TakeToken;
        AtEnd(() => main.OnLoginTokenChanged -= TakeToken);
    }

    public CardGamesModelParser GetModelParser() => CardGamesCommManager.Parser;

    public void SendRequest(RequestSignature requestSignature) => m_client.SendRequest(requestSignature);

    /// <summary>
    /// Sends several requests as one. Only its own completion is called, with an answer for each under "res". Of two requests
    /// with one address the later counts.
    /// </summary>
    public RequestSignature MultiRequest(IEnumerable<RequestSignature> requestSignatures, ResponseDelegate? multiRequestCompleted)
    {
        var requests = new JsonObject();
        foreach (var request in requestSignatures)
            requests[$"/{request.CommandPrefix}/{request.Command}"] = request.RequestData.DeepClone();
        var batch = Build("multirequests", "getMultiRequests", multiRequestCompleted, false, ("mRs", requests), ("uId", UserId));
        return Send(batch with { Tries = Tries.UntilAnswered }, shouldSendRequest: true);
    }

    /// <summary>True while another of the testers' requests is under way. If not, the caller's takes its place.</summary>
    protected bool RejectRequest()
    {
        if (isAdminRequestInProcess)
        {
            LoggerController.Error("previous admin request must be cleared first\nif previous request failed log-in again to try fresh");
            return true;
        }
        adminRequest = new();
        return false;
    }

    protected RequestSignature Build(
        string service, string command, ResponseDelegate? completed, bool shouldSendRequest, params IEnumerable<(string Key, JsonNode? Value)> body)
    {
        var members = body.Select(member => KeyValuePair.Create(member.Key, member.Value));
        return Send(new(command, new(members), completed, true, service), shouldSendRequest);
    }

    /// <summary>For what somebody waits for.</summary>
    private RequestSignature Build(
        string service, string command, RequestEnded? ended, Tries tries, bool shouldSendRequest, params IEnumerable<(string Key, JsonNode? Value)> body) =>
        Send(Build(service, command, completed: null, false, body) with { Tries = tries, Ended = ended }, shouldSendRequest);

    /// <summary>For what testers ask; none while another such request is under way.</summary>
    protected RequestSignature? BuildAdmin(
        string service, string command, ResponseDelegate? completed, bool shouldSendRequest, params IEnumerable<(string Key, JsonNode? Value)> body)
    {
        if (RejectRequest())
            return null;
        var own = adminRequest;
        return Build(service, command, Complete, Tries.Twice, shouldSendRequest, body);

        void Complete(bool success, JsonNode? answer, NoAnswer? reason)
        {
            try
            {
                completed?.Invoke(success, answer);
            }
            finally
            {
                if (adminRequest == own)
                    adminRequest = null;
            }
        }
    }

    protected RequestSignature Send(RequestSignature request, bool shouldSendRequest)
    {
        if (shouldSendRequest)
            SendRequest(request);
        return request;
    }

    private void TakeToken(string? token)
    {
        m_client.Login_token = token;
        // What was under way before a login has no end that anybody waits for.
        adminRequest = null;
    }
}
