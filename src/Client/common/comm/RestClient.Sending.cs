using System.Collections;
using Engine;

namespace common.comm;

public sealed partial class RestClient
{
    /// <summary>A request on its way, with its own tries.</summary>
    private sealed class SentRequest(RequestSignature what, double now)
    {
        public RequestSignature What => what;

        /// <summary>In seconds of real time since the start.</summary>
        public double FirstSent => now;

        public string Command => what.Command;

        /// <summary>Exactly what is sent and signed.</summary>
        public string Body { get; } = RestEnvelope.Write(what.RequestData);
        public bool IsResend { get; set; }

        /// <summary>The one try that needs nobody's wish has been made.</summary>
        public bool HasRetried { get; set; }

        /// <summary>How often a request that keeps trying was lost.</summary>
        public int Losses { get; set; }
        public Routine? Exchange { get; set; }
    }

    /// <summary>The latest request on its way whose failure the player would be told.</summary>
    private SentRequest? last;

    /// <summary>
    /// What "send again" repeats: all requests whose failure the player has been told, since one notice covers the other, and a login that was refused.
    /// A new login takes their place.
    /// </summary>
    private readonly List<SentRequest> lost = [];

    /// <summary>The latest request of those that replace each other, by its command.</summary>
    private readonly Dictionary<string, SentRequest> latestVersions = [];

    /// <summary>A request is on its way, or failed and can be sent again.</summary>
    public bool HasRetryCommand => last != null || lost.Count > 0;

    public bool IsLoginToSendAgain => lost.Exists(IsLogin);

    public void SendRequest(RequestSignature request)
    {
        if (Login_token == INVALID_LOGIN_TOKEN && !request.NeedsNoToken)
        {
            request.Ended?.Invoke(false, null, NoAnswer.SessionOver);
            return;
        }
        if (request.HasNumber)
        {
            SendClaim(request);
            return;
        }
        var sent = new SentRequest(request, Host.Time.Real);
        if (request.ReplacesEarlier)
        {
            lost.RemoveAll(earlier => earlier.Command == request.Command);
            latestVersions.GetValueOrDefault(request.Command)?.Exchange?.Stop();
            latestVersions[request.Command] = sent;
        }
        if (IsLogin(sent))
            lost.Clear();
        if (MayConcernPlayer(request))
            last = sent;
        Send(sent);
    }

    /// <summary>For the player, who has seen that something failed.</summary>
    public void SendRequestAgain()
    {
        var requests = lost.ToList();
        lost.Clear();
        foreach (var request in requests)
        {
            Log("Sending request again with command: " + request.Command);
            last = request;
            Resend(request);
        }
    }

    /// <summary>Nobody asks the player any more whether to send them again.</summary>
    public void ForgetLostRequests() => lost.Clear();

    /// <summary>Gives up the latest request. Its completion is not called.</summary>
    public void CancelSendRequest() => last?.Exchange?.Stop();

    private void Resend(SentRequest request)
    {
        request.Exchange?.Stop();
        request.IsResend = true;
        Send(request);
    }

    // Its first part runs inside this call: the request carries the token of this moment.
    private void Send(SentRequest request) => request.Exchange = Run(Exchange(request));

    private IEnumerator Exchange(SentRequest request)
    {
        var token = Login_token;
        List<Request<WebAnswer>> tries = [Host.Web.Send(Compose(request)).For(this)];
        CommRequestSent();
        var isClaim = request.What.Tries == Tries.AsClaim;
        var limit = TimeoutOf(request);
        var start = Host.Time.Real;
        WebAnswer? answer = null;
        try
        {
            if (isClaim && !request.HasRetried)
            {
                yield return Wait.Until(() => HasAnswer() || IsOver() || Host.Time.Real >= start + LONGEST_CLAIM_SEC);
                // Either the connection has died, or the server is slow: so the first try goes on beside the second.
                if (answer == null && !HasEnded(token))
                {
                    request.HasRetried = request.IsResend = true;
                    tries.Add(Host.Web.Send(Compose(request)).For(this));
                }
            }
            yield return Wait.Until(() => HasAnswer() || IsOver() || Host.Time.Real >= start + limit);
        }
        finally
        {
            // What the player before has changed must still reach the server.
            if (!IsOver())
                tries.ForEach(sent => sent.Cancel());
        }
        // A login's answer is long; reading it must not stop the picture.
        var reading = answer is { Succeeded: true } ? Host.Work.Run(() => RestEnvelope.Read(answer, request.Command)) : null;
        if (reading != null)
            yield return reading;
        if (HasEnded(token) && !request.What.NeedsNoToken)
        {
            // The answer is about another player, or about what the new login has brought up to date.
            Log($"A new login has ended command '{request.Command}'");
            CommResponseReceived();
            Forget(request, true);
            request.What.Ended?.Invoke(false, null, NoAnswer.SessionOver);
        }
        else if (answer != null)
        {
            CommResponseReceived();
            Last_communication = Host.Time.Real;
            Receive(request, answer, reading?.Result);
        }
        else if (isClaim || limit < CONN_TIMEOUT_SEC)
        {
            CommResponseReceived();
            Fail(request, new(request.Command, 0, $"No answer within {limit} s."));
        }
        else
        {
            Fail(request, error: null);
        }

        // Whoever waits for it would keep the next player waiting too, on a dead connection until the time is up.
        bool IsOver() => HasEnded(token) && Login_token != INVALID_LOGIN_TOKEN && !request.What.NeedsNoToken;

        // A try that has failed says nothing while the other may still succeed.
        bool HasAnswer()
        {
            answer ??= tries.Find(sent => sent.Answer is { Succeeded: true })?.Answer ?? (tries.TrueForAll(sent => sent.IsDone) ? tries[^1].Answer : null);
            return answer != null;
        }
    }

    /// <returns>The seconds in which an answer must come.</returns>
    private double TimeoutOf(SentRequest request)
    {
        if (request.What.HasShortTimeout)
            return SHORT_CONN_TIMEOUT_SEC;
        return request.What.Tries == Tries.AsClaim && request.HasRetried ? LONGEST_CLAIM_SEC : CONN_TIMEOUT_SEC;
    }

    private bool HasEnded(string? session) => !session.IsNullOrEmpty() && session != Login_token;

    private WebMessage Compose(SentRequest request)
    {
        var (what, body) = (request.What, request.Body);
        if (request.IsResend)
            what.UrlParams["retry"] = "1";
        var path = what.CommandPrefix.IsNullOrEmpty() ? what.Command : $"{what.CommandPrefix}/{what.Command}";
        var address = $"{m_url}/{path}{HttpUtils.CreateQueryParamsString(what.UrlParams)}";
        var utp = what.SignRequest ? Host.Time.Now.ToUnixTimeMilliseconds() : 0;
        var digest = what.SignRequest ? RestEnvelope.CreateSignature(body, SigningConstant ?? "", utp) : null;
        LoginSecrets.TellLogger(body);
        Log($"Request '{address}' sent: {(what.IsBodyPrivate ? "" : body)}, signature: {digest}, isRetry: {request.IsResend}");
        return RestEnvelope.Compose(address, body, Login_token, utp, digest, request.IsResend);
    }
}
