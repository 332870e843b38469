using System.Collections;
using System.Text.Json.Nodes;
using Engine;

namespace common.comm;

public sealed partial class RestClient
{
    private IEnumerator Receive(SentRequest request, WebAnswer answer)
    {
        if (!answer.Succeeded)
        {
            Fail(request, answer.Status, answer.Error);
            yield break;
        }
        // A login's answer is long; reading it must not stop the picture.
        var reading = Host.Work.Run(() => RestEnvelope.Read(answer, request.Command));
        yield return reading;
        var read = reading.Result;
        LoginSecrets.TellLogger(read.Text);
        if (read.IsJson)
        {
            Take(request, read);
            yield break;
        }
        Log($"Cannot parse response for command {request.Command}:\n{read.Text}", LoggerController.LogLevel.Error);
        if (read.IsMiswritten)
        {
            Forget(request, false);
            request.What.ResponseDelegate?.Invoke(false, null);
            yield break;
        }
        Fail(request, answer.Status, "The answer is no JSON.", wasAnswered: true);
    }

    private void Take(SentRequest request, RestAnswer answer)
    {
        var (command, content, completed) = (request.Command, answer.Content, request.What.ResponseDelegate);
        // Completions read members also after a failure, so they get an object or null.
        var members = content as JsonObject;
        if (answer.IsEmpty)
        {
            Log($"Response '{command}' is empty", LoggerController.LogLevel.Error);
            Forget(request, false);
            completed?.Invoke(false, members);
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
        if (isSuccess || !TellPlayer(request.What, error))
            completed?.Invoke(isSuccess, members);
        else if (error is not (RestErrors.DuplicateMessage or RestErrors.DuplicateCommand))
            EndForLogin(request.What);
        // The session goes on, and no notice tells the player of it.
        else if (request.What.AlwaysCompletes)
            completed?.Invoke(false, members);
        // A login whose answer could not be used has left the gate shut, and only sending it again can open it.
        if (IsLogin(request) && Login_token == INVALID_LOGIN_TOKEN)
            last ??= request;
    }

    private void Forget(SentRequest request, bool isSuccess)
    {
        if (!isSuccess && IsLogin(request))
            last = request;
        else if (last == request)
            last = null;
    }

    /// <summary>Whoever claims something tells the player himself, and the next press asks again.</summary>
    private bool IgnoresErrorsOf(RequestSignature request) => request.IsClaim || IsSilent(request);

    private bool IsSilent(RequestSignature request) => request.IsQuiet || ErrorIgnoreCommands.Contains(request.Command);

    private bool IsLogin(SentRequest request) => TokenFreeCommands.Contains(request.Command) && !ErrorIgnoreCommands.Contains(request.Command);

    /// <returns>False for errors that only concern whoever asked.</returns>
    private bool TellPlayer(RequestSignature request, int error)
    {
        Host.Raise(error switch
        {
            // Whoever claims something waits for it, and it isn't gone: after a login he can have it.
            RestErrors.DuplicateLogin when request.IsClaim || !ErrorIgnoreCommands.Contains(request.Command) => DuplicateLoginCallback,
            RestErrors.UserBanned => BannedUserCallback,
            RestErrors.Maintenance => MaintainanceProcedureCallback,
            _ => null,
        });
        return RestErrors.ConcernsSession(error);
    }

    /// <summary>No answer, or none that can be used. The first time it is sent again by itself.</summary>
    private void Fail(SentRequest request, int status, string error, bool wasAnswered = false)
    {
        var line = $"Error response for '{request.Command}': {error}";
        Log(line);
        var isIgnored = IgnoresErrorsOf(request.What);
        if (!request.HasRetried && (!isIgnored || request.What.IsClaim))
        {
            Log($"Auto retrying command '{request.Command}'");
            request.HasRetried = true;
            Resend(request);
            return;
        }
        if (request.What.KeepsTrying)
        {
            TryLater(request);
            return;
        }
        if (request.What.IsClaim && Host.Time.Real < request.FirstSent + LONGEST_CLAIM_SEC)
        {
            Run(SendAgain(request, CLAIM_PAUSE_SEC));
            return;
        }
        if (!isIgnored)
        {
            Log(line, LoggerController.LogLevel.Error);
            request.HasRetried = false;
            last = request;
            Host.Raise(NetworkErrorCallback, new(request.Command, status, error));
        }
        // Only requests to the main server get a popup that sends them again. Whoever waits for another would wait for ever.
        if (wasAnswered && (isIgnored || IsGlb))
            request.What.ResponseDelegate?.Invoke(false, null);
        else
            CompleteWithoutAnswer(request);
    }

    private void TryLater(SentRequest request)
    {
        Run(SendAgain(request, GrowingPause.After(++request.Losses)));
        CompleteWithoutAnswer(request);
    }

    private IEnumerator SendAgain(SentRequest request, double pause)
    {
        var token = Login_token;
        yield return Wait.Seconds(pause, Clock.Real);
        if (HasEnded(token))
            EndForLogin(request.What);
        else if (!request.What.ReplacesEarlier || latestVersions[request.Command] == request)
            Resend(request);
    }

    private void GiveUp(SentRequest request)
    {
        if (request.What.KeepsTrying)
        {
            TryLater(request);
            return;
        }
        var isIgnored = IgnoresErrorsOf(request.What);
        if (!isIgnored)
            last = request;
        if (!request.What.IsQuiet)
            Host.Raise(ConnectionTimeoutCallback, isIgnored ? null : request.Command);
        CompleteWithoutAnswer(request);
    }

    private void CompleteWithoutAnswer(SentRequest request)
    {
        if (request.What.AlwaysCompletes || NetworkErrorCallbackCommands.Contains(request.Command))
            request.What.ResponseDelegate?.Invoke(false, null);
    }
}
