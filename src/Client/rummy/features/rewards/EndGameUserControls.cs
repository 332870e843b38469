using cardGames;
using cardGames.collectibles.controllers;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The buttons of the end screen: a new game, the lobby, or a rematch.</summary>
[Element]
public sealed class EndGameUserControls : Component
{
    private const double FadeSeconds = .25;
    private const int LessonsExperiment = 12;
    private const int FirstGinGames = 4;

    private Engine.Timer? blocking;

    public Button newGameButton = null!;
    public Button lobbyButton = null!;
    public Button rematchButton = null!;

    /// <summary>Seconds after a choice in which no other can be made.</summary>
    public float preventClickTime = 6;

    private static EndGameController Phases => EndGameController.Instance;

    /// <summary>Hides the rematch in a player's first games.</summary>
    /// <param name="disableRematchForGamesPlayedCount">Up to this number of games at the table there is no rematch.</param>
    public void Init(int disableRematchForGamesPlayedCount)
    {
        var store = RummyModelManager.Instance;
        var isBeginner = GameController.Instance.experimentFTUE >= LessonsExperiment
            ? ((RummyUser)store.GetUser()!).GetGamesPlayed().GinGamesPlayed <= FirstGinGames
            : store.TotalNumOfGames <= disableRematchForGamesPlayedCount;
        rematchButton.Node.Active = !isBeginner;
    }

    public void Show()
    {
        Node.Active = true;
        Node.Get<Group>()!.FadeTo(1, FadeSeconds);
    }

    public void NewMatchClicked()
    {
        Leave(Phases.NewMatch);
        RummySoundsController.Instance.PlayNewGameButton();
    }

    public void ReturnToLobby()
    {
        Leave(Phases.ReturnToLobby);
        RummySoundsController.Instance.PlayQuitButton();
    }

    /// <summary>A rematch that the table's checks refuse changes nothing, so the player can try again after buying coins.</summary>
    public void RematchClicked()
    {
        if (!Phases.RematchClicked())
            return;
        Phases.waitingForRematch = true;
        DisableClicking();
    }

    /// <param name="accept">All have accepted, so the next deal is coming and there is no other way on.</param>
    public void DisableRematchButtonOnVerdict(bool accept)
    {
        blocking?.Cancel();
        rematchButton.Reacts = false;
        AllowLeaving(!accept);
    }

    private void Leave(Action leave)
    {
        CardGamesCollectiblesController.Instance.m_albumLoadCanceled = true;
        DisableClicking();
        leave();
    }

    private void DisableClicking()
    {
        rematchButton.Reacts = false;
        AllowLeaving(false);
        blocking?.Cancel();
        blocking = Delay(preventClickTime, () => AllowLeaving(true));
    }

    private void AllowLeaving(bool allow) => newGameButton.Reacts = lobbyButton.Reacts = allow;
}
