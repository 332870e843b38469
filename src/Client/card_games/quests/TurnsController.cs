using Engine;
using rummy.controllers;

namespace cardGames.quests;

/// <summary>Quests and timed events take turns: the server gives a player one of them, never both. This asks for the next when one is over.</summary>
public sealed class TurnsController : Component
{
    /// <summary>The seconds before each further try. A match that was left can go on for a quarter of an hour.</summary>
    private static readonly double[] pauses = [4, 8, 30, 90, 180, 300, 600];

    private Engine.Timer? nextTry;
    private int tries;

    public static TurnsController Instance => Singles.Get<TurnsController>();

    /// <summary>True if neither a quest nor a timed event runs. What has ended during a match is followed by the next only after it.</summary>
    public bool IsNextDue => !QuestsController.Instance.HasQuest && NewTopicalsController.instance.CurrentlyActiveTopical is null or { IsOver: true };

    public void FetchNext()
    {
        StopAwaiting();
        Ask();
    }

    /// <summary>
    /// Asks again a few times, if the server has sent nothing or what has ended: ends are told in whole seconds, this device's clock may run ahead,
    /// and nothing begins for a player whose match goes on there, as it does for a while after he has left it on a poor line. Whoever still has
    /// nothing then gets it with the next lobby or login.
    /// </summary>
    public void AwaitNext()
    {
        if (nextTry is { IsPending: true } || tries == pauses.Length)
            return;
        nextTry = Delay(pauses[tries++], TryAgain, Clock.Real);

        void TryAgain()
        {
            if (IsNextDue)
                Ask();
            else
                tries = 0;
        }
    }

    /// <summary>Another player may log in.</summary>
    public void StopAwaiting()
    {
        nextTry?.Cancel();
        tries = 0;
    }

    protected override void OnCreated() => Singles.First(this);

    private static void Ask()
    {
        QuestsController.Instance.CheckIfNeedToGetQuests();
        // A running match still shows what it has earned for an event, and its end asks for what follows.
        if (LobbyController.Instance.IsLobbyScene || GameController.Instance.GameEnded)
            NewTopicalsController.instance.InitializeTopical();
    }
}
