using cardGames;
using cardGames.collectibles.controllers;
using cardGames.piggy.controllers;
using common;
using common.controllers;
using common.controllers.social;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The buttons of the end screen: a new game, the lobby, or a rematch.</summary>
[Element]
public sealed class EndGameUserControls : Component
{
    private const double FadeSeconds = .25;

    /// <summary>After which the deal of an agreed rematch counts as lost. It comes at once.</summary>
    private const double LongestWaitForDeal = 10;
    private const int LessonsExperiment = 12;
    private const int FirstGinGames = 4;

    private Engine.Timer? blocking;

    public Button newGameButton = null!;
    public Button lobbyButton = null!;
    public Button rematchButton = null!;
    public Button partnerAgainButton = null!;

    /// <summary>The button of the packs in the awarding summary. It is blocked with the others after a choice.</summary>
    public Button? packInventoryButton;

    /// <summary>Stays hidden: no channel for pictures can be used yet.</summary>
    public SocialSharerViewBase shareObject = null!;

    public Node m_play_again_tooltip = null!;

    /// <summary>Seconds after a choice in which no other can be made.</summary>
    public float preventClickTime = 6;

    private static EndGameController Phases => EndGameController.Instance;

    /// <summary>Hides the rematch in a player's first games.</summary>
    /// <param name="disableRematchForGamesPlayedCount">Up to his match of this number the player is offered no rematch.</param>
    public void Init(bool client_won, bool rematchEnabled, bool partnerAgainEnabled, int disableRematchForGamesPlayedCount)
    {
        if (client_won)
            TrackingManager.Instance.TrackEvent("Share_wingame", new Dictionary<string, string> { ["type"] = "Shown" });
        var store = RummyModelManager.Instance;
        var isBeginner = GameController.Instance.experimentFTUE >= LessonsExperiment
            ? ((RummyUser)store.GetUser()!).GetGamesPlayed().GinGamesPlayed <= FirstGinGames
            : store.TotalNumOfGames <= disableRematchForGamesPlayedCount;
        m_play_again_tooltip.Active = isBeginner;
        rematchButton.Node.Active = rematchEnabled && !isBeginner;
        partnerAgainButton.Node.Active = partnerAgainEnabled;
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
        PiggyController.Instance.RaiseBlockPiggyHeaderButton(true);
        DisableClicking();
    }

    public void PartnerAgainClicked()
    {
        DisableClicking();
        LoggerController.Write("Partner again clicked!");
        Phases.PartnerAgainClicked(TogglePartnerAgainInteractable);
    }

    public void TogglePartnerAgainInteractable(bool enabled) => partnerAgainButton.Reacts = enabled;

    public void ChangePartnerAgainText(string newText) => partnerAgainButton.Node.GetBelow<Text>()!.Content = newText;

    /// <param name="accept">All have accepted, so the next deal is coming and there is no other way on. If it gets lost, a login leads to the match.</param>
    public void DisableRematchButtonOnVerdict(bool accept)
    {
        blocking?.Cancel();
        rematchButton.Reacts = false;
        AllowLeaving(!accept);
        if (accept)
            blocking = Delay(LongestWaitForDeal, LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene);
        else
            PiggyController.Instance.RaiseBlockPiggyHeaderButton(false);
    }

    protected override void OnCreated()
    {
        shareObject.Init();
        shareObject.Node.Active = false;
    }

    private void Leave(Action leave)
    {
        CardGamesCollectiblesController.Instance.m_albumLoadCanceled = true;
        DisableClicking();
        leave();
    }

    private void DisableClicking()
    {
        rematchButton.Reacts = partnerAgainButton.Reacts = false;
        AllowLeaving(false);
        blocking?.Cancel();
        blocking = Delay(preventClickTime, () => AllowLeaving(true));
    }

    private void AllowLeaving(bool allow)
    {
        newGameButton.Reacts = lobbyButton.Reacts = allow;
        packInventoryButton?.Reacts = allow;
    }
}
