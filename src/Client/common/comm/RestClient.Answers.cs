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
            Fail(request, new(request.Command, answer.Status, answer.Error));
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
            EndWithoutAnswer(request);
        else
            Fail(request, new(request.Command, answer.Status, "The answer is no JSON."));
    }

    private void Take(SentRequest request, RestAnswer answer)
    {
        var (command, content) = (request.Command, answer.Content);
        if (answer.IsEmpty)
        {
            Log($"Response '{command}' is empty", LoggerController.LogLevel.Error);
            EndWithoutAnswer(request);
            return;
        }
        Log($"Response '{command}' received: {answer.Text}");
        // Completions read members also after a failure, so they get an object or null.
        var members = content as JsonObject;
        var isSuccess = RestEnvelope.IsSuccess(command == "ims" ? members?["ims"] : content);
        Forget(request, isSuccess);
        var error = RestEnvelope.ErrorNumber(content);
        // Maintenance and a login elsewhere say nothing about what was asked.
        if (isSuccess || !RestErrors.ConcernsSession(error))
        {
            NoteAnswer(request);
            End(request.What, isSuccess, members);
        }
        else if (TellPlayer(request.What, error))
        {
            request.What.Ended?.Invoke(false, null, NoAnswer.SessionOver);
        }
        else
        {
            // The session goes on. Only the features' server may be worked on, for instance.
            request.What.Ended?.Invoke(false, members, null);
        }
        // A login whose answer could not be used has left the gate shut, and only sending it again can open it.
        if (IsLogin(request) && Login_token == INVALID_LOGIN_TOKEN && !HasRetryCommand)
            lost.Add(request);
    }

    /// <summary>For the last that is heard of a request. What comes before that concerns only those who wait, so it goes to their own completion.</summary>
    private static void End(RequestSignature request, bool success, JsonNode? answer, NoAnswer? reason = null)
    {
        if (request.Ended != null)
            request.Ended(success, answer, reason);
        else
            request.ResponseDelegate?.Invoke(success, answer);
    }

    /// <summary>Another try would bring the same.</summary>
    private void EndWithoutAnswer(SentRequest request)
    {
        Forget(request, isSuccess: false);
        End(request.What, false, null, NoAnswer.Lost);
    }

    private void Forget(SentRequest request, bool isSuccess)
    {
        if (last == request)
            last = null;
        if (!isSuccess && IsLogin(request))
            lost.Add(request);
    }

    /// <summary>Whoever asks only once or claims something tells the player himself.</summary>
    private static bool MayConcernPlayer(RequestSignature request) => request is { IsQuiet: false, Tries: Tries.Twice or Tries.UntilAnswered };

    private static bool IsLogin(SentRequest request) => request.What is { NeedsNoToken: true, IsQuiet: false };

    /// <returns>False if no notice tells him of it.</returns>
    private bool TellPlayer(RequestSignature request, int error)
    {
        var notice = error switch
        {
            RestErrors.DuplicateLogin when !request.IsQuiet => DuplicateLoginCallback,
            RestErrors.UserBanned => BannedUserCallback,
            RestErrors.Maintenance => MaintainanceProcedureCallback,
            _ => null,
        };
        Host.Raise(notice);
        return notice != null;
    }

    /// <summary>Decides what becomes of a request that has no answer, or none that can be used.</summary>
    /// <param name="error">Null after a long silence. Then no second try follows at once, which might take as long.</param>
    private void Fail(SentRequest request, NetworkError? error)
    {
        var what = request.What;
        if (error != null)
            Log(Describe(error));
        if (error != null && !request.HasRetried && (MayConcernPlayer(what) || what.Tries == Tries.AsClaim))
        {
            Log($"Auto retrying command '{request.Command}'");
            request.HasRetried = true;
            Resend(request);
            return;
        }
        switch (what.Tries)
        {
            case Tries.UntilAnswered:
                Run(SendAgain(request, GrowingPause.After(++request.Losses)));
                what.Ended?.Invoke(false, null, NoAnswer.Delayed);
                break;
            case Tries.AsClaim when Host.Time.Real < request.FirstSent + LONGEST_CLAIM_SEC:
                Run(SendAgain(request, CLAIM_PAUSE_SEC));
                break;
            case Tries.Twice when !what.IsQuiet:
                LeaveToPlayer(request, error);
                break;
            default:
                if (error == null && what.IsQuiet)
                    Host.Raise(ConnectionTimeoutCallback, request.Command);
                End(what, false, null, NoAnswer.Lost);
                break;
        }
    }

    /// <summary>A notice lets the player send the request again, if it was bound for the main server.</summary>
    private void LeaveToPlayer(SentRequest request, NetworkError? error)
    {
        Forget(request, isSuccess: true);
        // It may then be lost once more before the next notice.
        request.HasRetried = false;
        if (!IsGlb)
            lost.Add(request);
        if (error == null)
        {
            Host.Raise(ConnectionTimeoutCallback, request.Command);
        }
        else
        {
            Log(Describe(error), LoggerController.LogLevel.Error);
            Host.Raise(NetworkErrorCallback, error);
        }
        if (IsGlb)
            End(request.What, false, null, NoAnswer.Lost);
        else
            request.What.Ended?.Invoke(false, null, NoAnswer.Lost);
    }

    private IEnumerator SendAgain(SentRequest request, double pause)
    {
        var (token, due) = (Login_token, Host.Time.Real + pause);
        // Told later, whoever waits would take it for the end of what he has asked for since the login.
        yield return Wait.Until(() => HasEnded(token) || Host.Time.Real >= due);
        if (HasEnded(token))
            request.What.Ended?.Invoke(false, null, NoAnswer.SessionOver);
        else if (!request.What.ReplacesEarlier || latestVersions[request.Command] == request)
            Resend(request);
    }

    private static string Describe(NetworkError error) => $"Error response for '{error.Command}': {error.Text}";
}
