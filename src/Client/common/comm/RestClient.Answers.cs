using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using common.utils;
using Engine;

namespace common.comm;

public sealed partial class RestClient
{
    private const int ERROR_DUPLICATE_LOGIN = 801;
    private const int ERROR_DUPLICATE_MESSAGE = 802;
    private const int ERROR_USER_BANNED = 803;
    private const int ERROR_MAINTENANCE = 5002;
    private const int ERROR_DUPLICATE_COMMAND = 10101;

    /// <param name="Content">The answer's member named after the command, as text too: for the log.</param>
    private sealed record ReadAnswer(bool IsJson, JsonNode? Content, string Text);

    private IEnumerator Receive(SentRequest request, WebAnswer answer)
    {
        if (!answer.Succeeded)
        {
            Fail(request, answer.Status, answer.Error);
            yield break;
        }
        // A login's answer is long; reading it must not stop the picture.
        var reading = Host.Work.Run(() => Read(request.Command, answer));
        yield return reading;
        var read = reading.Result;
        LoginSecrets.TellLogger(read.Text);
        if (read.IsJson)
        {
            Take(request, read);
            yield break;
        }
        Log($"Cannot parse response for command {request.Command}:\n{read.Text}", LoggerController.LogLevel.Error);
        Fail(request, answer.Status, "The answer is no JSON.");
    }

    private static ReadAnswer Read(string command, WebAnswer answer)
    {
        var text = "";
        try
        {
            text = RestEnvelope.ReadText(answer);
            var content = (JsonUtils.Parse(text) as JsonObject).Member(command);
            return new(true, content, RestEnvelope.Write(content));
        }
        catch (Exception e) when (e is JsonException or InvalidDataException or IOException)
        {
            return new(false, null, text);
        }
    }

    private void Take(SentRequest request, ReadAnswer answer)
    {
        var (command, content, completed) = (request.Command, answer.Content, request.What.ResponseDelegate);
        if (content is not (JsonObject { Count: > 0 } or JsonArray { Count: > 0 }))
        {
            Log($"Response '{command}' is empty", LoggerController.LogLevel.Error);
            Forget(request, false);
            completed?.Invoke(false, content);
            return;
        }
        if (!LogIgnoreCommands.Contains(command))
            Log($"Response '{command}' received: {answer.Text}");
        var members = content as JsonObject;
        var isSuccess = (command == "ims" ? members.Member("ims") as JsonObject : members).Text("sts").ToUpperInvariant() == "S";
        Forget(request, isSuccess);
        if (completed != null && (isSuccess || !TellPlayer(command, members.Int("eNr")) || request.What.AlwaysCompletes))
            completed(isSuccess, content);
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

    private bool IsLogin(SentRequest request) => TokenFreeCommands.Contains(request.Command) && !ErrorIgnoreCommands.Contains(request.Command);

    /// <returns>False for errors that only concern whoever asked.</returns>
    private bool TellPlayer(string command, int error)
    {
        switch (error)
        {
            case ERROR_DUPLICATE_LOGIN:
                if (!ErrorIgnoreCommands.Contains(command))
                    Host.Raise(DuplicateLoginCallback);
                return true;
            case ERROR_USER_BANNED:
                Host.Raise(BannedUserCallback);
                return true;
            case ERROR_MAINTENANCE:
                Host.Raise(MaintainanceProcedureCallback);
                return true;
            default:
                return error is ERROR_DUPLICATE_MESSAGE or ERROR_DUPLICATE_COMMAND;
        }
    }

    /// <summary>No answer, or none that can be used. The first time it is sent again by itself.</summary>
    private void Fail(SentRequest request, int status, string error)
    {
        var line = $"Error response for '{request.Command}': {error}";
        Log(line);
        var isIgnored = ErrorIgnoreCommands.Contains(request.Command);
        if (!isIgnored && !request.HasRetried)
        {
            Log($"Auto retrying command '{request.Command}'");
            request.HasRetried = true;
            Resend(request);
            return;
        }
        if (!isIgnored)
        {
            Log(line, LoggerController.LogLevel.Error);
            request.HasRetried = false;
            last = request;
            Host.Raise(NetworkErrorCallback, new(request.Command, status, error));
        }
        CompleteWithoutAnswer(request);
    }

    private void GiveUp(SentRequest request)
    {
        var isIgnored = ErrorIgnoreCommands.Contains(request.Command);
        if (!isIgnored)
            last = request;
        Host.Raise(ConnectionTimeoutCallback, isIgnored ? null : request.Command);
        CompleteWithoutAnswer(request);
    }

    private void CompleteWithoutAnswer(SentRequest request)
    {
        if (request.What.AlwaysCompletes || NetworkErrorCallbackCommands.Contains(request.Command))
            request.What.ResponseDelegate?.Invoke(false, null);
    }
}
