using common.comm;
using Engine;
using Timer = Engine.Timer;

namespace Velmora.Bits.VelmoraRestNetworking;

// The way of a request to the server: its time-outs, its cancellation and the check for a slow connection.
public sealed partial class VelmoraRestClient
{
    private enum Ending { None, Cancelled, TimedOut, NoAnswer }

    private sealed class Transfer(Request<WebAnswer> request)
    {
        public Request<WebAnswer> Request => request;

        /// <summary>Why this client has given the request up; the first reason counts.</summary>
        public Ending Ending { get; private set; }

        /// <summary>The answer has arrived and is being parsed, which takes at least a frame. It can still be given up meanwhile.</summary>
        public bool IsBeingRead { get; set; }

        public bool GiveUp(Ending reason)
        {
            if ((request.IsDone && !IsBeingRead) || Ending != Ending.None)
                return false;
            Ending = reason;
            request.Cancel();
            return true;
        }
    }

    private int slowConnThresholdSec = 5;
    private int connTimeoutSec = 30;
    private int shortConnTimeoutSec = 5;
    private Transfer? latest;
    private Timer? slowSignal;
    private Timer? timeoutSignal;

    /// <summary>True after a while without an answer; false when a request goes out, is answered, fails or is cancelled.</summary>
    public Action<bool>? SlowConnectionCallback { get; set; }

    /// <summary>Gets the latest command, or null if that is one of <see cref="ErrorIgnoreCommands"/>.</summary>
    public Action<string?>? ConnectionTimeoutCallback { get; set; }

    // The client is no component, so its timers run on one that lives as long as the program.
    private static MainThreadDispatcher Timers => MainThreadDispatcher.Instance;

    public void SetTimeout(int seconds) => connTimeoutSec = seconds;

    public void SetShortTimeout(int seconds) => shortConnTimeoutSec = seconds;

    public void SetSlowConnectionThreshold(int seconds) => slowConnThresholdSec = seconds;

    /// <summary>Cancels the latest request; earlier ones go on.</summary>
    public void CancelSendRequest()
    {
        if (latest?.GiveUp(Ending.Cancelled) == true)
            StopSlowConnectionCheck();
    }

    /// <summary>Ends the latest request as timed out. The check for a slow connection goes on and reports the time-out in its time.</summary>
    public void TimeoutSendRequest() => latest?.GiveUp(Ending.TimedOut);

    private int TimeoutOf(string command) => ShortTimeoutCommands.Contains(command) ? shortConnTimeoutSec : connTimeoutSec;

    private async Task<RestAnswer?> Exchange(string command, WebMessage message, CancellationToken cancellationToken)
    {
        var seconds = TimeoutOf(command);
        var transfer = latest = new(host.Web.Send(message, cancellationToken));
        // Timers that are due in the same step fire in this order, so the plain failure is only for when game time has fallen behind.
        var gameLimit = Timers.Delay(seconds, () => transfer.GiveUp(Ending.TimedOut));
        StartSlowConnectionCheck();
        var realLimit = Timers.Delay(seconds, () => transfer.GiveUp(Ending.NoAnswer), Clock.Real);
        var answer = await transfer.Request;
        gameLimit.Cancel();
        realLimit.Cancel();
        if (answer.Succeeded)
        {
            transfer.IsBeingRead = true;
            StopSlowConnectionCheck();
            Last_communication = host.Time.Real;
            var read = await host.Work.Run(() => RestEnvelope.Read(answer, command));
            transfer.IsBeingRead = false;
            if (transfer.Ending == Ending.None)
                return cancellationToken.IsCancellationRequested ? null : read;
        }
        switch (transfer.Ending)
        {
            case Ending.TimedOut:
                Log.Debug($"REST request for command {command} timed out.");
                break;
            case Ending.Cancelled:
                Log.Debug($"Cancelled REST request for command {command}.");
                break;
            case Ending.None when answer.Result == WebResult.Cancelled:
                if (transfer == latest)
                    StopSlowConnectionCheck();
                break;
            default:
                Log.Error($"Failed {command} request: \n{(transfer.Ending == Ending.NoAnswer ? $"No answer within {seconds} s." : answer.Error)}");
                StopSlowConnectionCheck();
                break;
        }
        return null;
    }

    private void StartSlowConnectionCheck()
    {
        StopSlowConnectionCheck();
        slowSignal = Timers.Delay(slowConnThresholdSec, () => host.Raise(SlowConnectionCallback, true), Clock.Real);
        timeoutSignal = Timers.Delay(Math.Max(slowConnThresholdSec, connTimeoutSec), ReportTimeout, Clock.Real);
    }

    private void StopSlowConnectionCheck()
    {
        slowSignal?.Cancel();
        timeoutSignal?.Cancel();
        host.Raise(SlowConnectionCallback, false);
    }

    private void ReportTimeout()
    {
        TimeoutSendRequest();
        host.Raise(ConnectionTimeoutCallback, m_last_sent_command);
    }
}
