using System.Collections;
using System.Text.Json.Nodes;
using Engine;

namespace common.comm;

public sealed partial class RestClient
{
    /// <param name="read">Null if it has failed.</param>
    private void Receive(SentRequest request, WebAnswer answer, RestAnswer? read)
    {
        if (read == null)
        {
            Fail(request, answer.Status, answer.Error);
            return;
        }
        LoginSecrets.TellLogger(read.Text);
        if (read.IsJson)
        {
            Take(request, read);
            return;
        }
        Log($"Cannot parse response for command {request.Command}:\n{read.Text}", LoggerController.LogLevel.Error);
        if (read.IsMiswritten)
        {
            Forget(request, false);
            Lose(request.What, tellsAnybody: true);
            return;
        }
        Fail(request, answer.Status, "The answer is no JSON.", wasAnswered: true);
    }

    private void Take(SentRequest request, RestAnswer answer)
    {
        var (command, content) = (request.Command, answer.Content);
        // Completions read members also after a failure, so they get an object or null.
        var members = content as JsonObject;
        if (answer.IsEmpty)
        {
            Log($"Response '{command}' is empty", LoggerController.LogLevel.Error);
            Forget(request, false);
            Lose(request.What, tellsAnybody: true);
            return;
        }
        if (!LogIgnoreCommands.Contains(command))
            Log($"Response '{command}' received: {answer.Text}");
        var isSuccess = RestEnvelope.IsSuccess(command == "ims" ? members?["ims"] : content);
        Forget(request, isSuccess);
        var error = RestEnvelope.ErrorNumber(content);
        // Maintenance and a login elsewhere say nothing about a claim.
        if (isSuccess || !RestErrors.ConcernsSession(error))
            NoteAnswer(request);
        if (isSuccess || !RestErrors.ConcernsSession(error))
            Complete(request.What, isSuccess, members);
        else if (TellPlayer(request.What, error))
            Lose(request.What, NoAnswer.SessionOver);
        // The session goes on. Only the features' server may be worked on, for instance.
        else
            request.What.Ended?.Invoke(false, members, null);
        // A login whose answer could not be used has left the gate shut, and only sending it again can open it.
        if (IsLogin(request) && Login_token == INVALID_LOGIN_TOKEN && !HasRetryCommand)
            lost.Add(request);
    }

    private static void Complete(RequestSignature request, bool success, JsonNode? answer)
    {
        if (request.Ended != null)
            request.Ended(success, answer, null);
        else
            request.ResponseDelegate?.Invoke(success, answer);
    }

    private void Forget(SentRequest request, bool isSuccess)
    {
        if (last == request)
            last = null;
        if (!isSuccess && IsLogin(request))
            lost.Add(request);
    }

    /// <summary>Only requests to the main server get a notice that sends them again.</summary>
    private void KeepForPlayer(SentRequest request)
    {
        Forget(request, isSuccess: true);
        if (!IsGlb)
            lost.Add(request);
    }

    /// <summary>Whoever claims something tells the player himself, and the next press asks again.</summary>
    private bool IgnoresErrorsOf(RequestSignature request) => request.Tries is Tries.Once or Tries.AsClaim || ErrorIgnoreCommands.Contains(request.Command);

    private bool IsLogin(SentRequest request) => TokenFreeCommands.Contains(request.Command) && !ErrorIgnoreCommands.Contains(request.Command);

    /// <returns>False if no notice tells him of it.</returns>
    private bool TellPlayer(RequestSignature request, int error)
    {
        var notice = error switch
        {
            // Whoever claims something waits for it, and it isn't gone: after a login he can have it.
            RestErrors.DuplicateLogin when request.Tries == Tries.AsClaim || !ErrorIgnoreCommands.Contains(request.Command) => DuplicateLoginCallback,
            RestErrors.UserBanned => BannedUserCallback,
            RestErrors.Maintenance => MaintainanceProcedureCallback,
            _ => null,
        };
        Host.Raise(notice);
        return notice != null;
    }

    /// <summary>No answer, or none that can be used. The first time it is sent again by itself.</summary>
    private void Fail(SentRequest request, int status, string error, bool wasAnswered = false)
    {
        var line = $"Error response for '{request.Command}': {error}";
        Log(line);
        var (tries, isIgnored) = (request.What.Tries, IgnoresErrorsOf(request.What));
        if (!request.HasRetried && (!isIgnored || tries == Tries.AsClaim))
        {
            Log($"Auto retrying command '{request.Command}'");
            request.HasRetried = true;
            Resend(request);
            return;
        }
        if (TriesLater(request))
            return;
        if (tries == Tries.AsClaim && Host.Time.Real < request.FirstSent + LONGEST_CLAIM_SEC)
        {
            Run(SendAgain(request, CLAIM_PAUSE_SEC));
            return;
        }
        if (!isIgnored)
        {
            Log(line, LoggerController.LogLevel.Error);
            request.HasRetried = false;
            KeepForPlayer(request);
            Host.Raise(NetworkErrorCallback, new(request.Command, status, error));
        }
        // Whoever waits for a request that no notice sends again would wait for ever.
        Lose(request.What, tellsAnybody: wasAnswered && (isIgnored || IsGlb));
    }

    private bool TriesLater(SentRequest request)
    {
        if (request.What.Tries != Tries.UntilAnswered)
            return false;
        Run(SendAgain(request, GrowingPause.After(++request.Losses)));
        Lose(request.What, NoAnswer.Delayed);
        return true;
    }

    private IEnumerator SendAgain(SentRequest request, double pause)
    {
        var (token, due) = (Login_token, Host.Time.Real + pause);
        // Told later, whoever waits would take it for the end of what he has asked for since the login.
        yield return Wait.Until(() => HasEnded(token) || Host.Time.Real >= due);
        if (HasEnded(token))
            Lose(request.What, NoAnswer.SessionOver);
        else if (!request.What.ReplacesEarlier || latestVersions[request.Command] == request)
            Resend(request);
    }

    private void GiveUp(SentRequest request)
    {
        if (TriesLater(request))
            return;
        var isIgnored = IgnoresErrorsOf(request.What);
        if (!isIgnored)
            KeepForPlayer(request);
        if (request.What.Tries != Tries.Once)
            Host.Raise(ConnectionTimeoutCallback, isIgnored ? null : request.Command);
        Lose(request.What);
    }

    /// <param name="tellsAnybody">Nothing will send the request again, so everybody who has asked for something hears of it.</param>
    private void Lose(RequestSignature request, NoAnswer reason = NoAnswer.Lost, bool tellsAnybody = false)
    {
        if (request.Ended != null)
            request.Ended(false, null, reason);
        else if (tellsAnybody || (reason != NoAnswer.SessionOver && NetworkErrorCallbackCommands.Contains(request.Command)))
            request.ResponseDelegate?.Invoke(false, null);
    }
}
