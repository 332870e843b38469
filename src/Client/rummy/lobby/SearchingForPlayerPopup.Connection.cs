using System.Collections;
using common;
using common.comm;
using common.utils;
using Engine;

namespace rummy.views;

// Ends a search that takes too long or has lost its connection.
public sealed partial class SearchingForPlayerPopup
{
    /// <summary>The seconds that a connection gets to come about or come back, and a found game to be dealt.</summary>
    private const int SecondsOfPatience = 10;

    private Routine? timeOut;
    private Subscription? socketWatch;
    private Subscription? cancelWatch;
    private int secondsSearched;
    private bool isFound;

    /// <summary>The seconds left until the search is given up.</summary>
    public int timeToCancelCount = 30;

    private bool isWatching => socketWatch != null;

    private static GameServerManager Server => GameServerManager.Instance;

    /// <summary>For the end of the time in which the search can be cancelled.</summary>
    public void DisableCancelButtonAndListenToSocket()
    {
        cancelButton.Active = false;
        Run(EmergencyCancel());
    }

    public void ShowCancelButton(bool autoRetrying) => cancelButton.Active = true;

    /// <summary>Hides the cancel button until the socket is connected or reports a loss.</summary>
    public IEnumerator WaitForConnectionToCancel()
    {
        cancelButton.Active = false;
        cancelWatch ??= OnSocketLoss(ShowCancelButton);
        yield return Wait.Until(() => Server.IsConnected);
        cancelButton.Active = true;
    }

    public void HandleConnectionLost(bool tryingtoreconnect)
    {
        if (tryingtoreconnect)
        {
            timeToCancelCount = Math.Min(timeToCancelCount, SecondsOfPatience);
            return;
        }
        LoggerController.Write("Searching for player popup - detected connection lost");
        PopupManager.Instance.ShowForceDisconnectedPopup(Command.Reason.SocketDisconnectedWhileSearchingGame);
        Leave();
    }

    private Subscription OnSocketLoss(Action<bool> handler)
    {
        var server = Server;
        server.Socket_Disconnected_Event += handler;
        return new(this, () => server.Socket_Disconnected_Event -= handler);
    }

    private void StartWatching()
    {
        StopWatching();
        socketWatch = OnSocketLoss(HandleConnectionLost);
        timeOut = Run(TimeOutToCancel());
    }

    private void StopWatching()
    {
        socketWatch?.Dispose();
        socketWatch = null;
        timeOut?.Stop();
    }

    /// <summary>An opponent who comes in the last second has been paid for, so the search must not time out during his greeting.</summary>
    private void AllowTimeForDeal()
    {
        isFound = true;
        timeToCancelCount = Math.Max(timeToCancelCount, SecondsOfPatience);
    }

    private IEnumerator TimeOutToCancel()
    {
        do
        {
            yield return Wait.Seconds(1, Clock.Real);
            timeToCancelCount--;
            secondsSearched++;
            if (!isFound)
                opponentNote.Content = secondsSearched == 1 ? "1 second" : $"{secondsSearched} seconds";
        }
        while (timeToCancelCount > 0);
        HandleConnectionLost(tryingtoreconnect: false);
    }

    private IEnumerator EmergencyCancel()
    {
        do
        {
            yield return Wait.Seconds(SecondsOfPatience);
            if (Server.IsConnected)
                yield break;
        }
        while (Server.IsAttemptingToReconnect);
        LoggerController.Error("emergency closing searching for player popup after 10 seconds.\ninvestigate how the popup remained open with no active open socket for so long.");
        Leave();
    }
}
