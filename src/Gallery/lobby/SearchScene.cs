/*
 * Steps the search popup through its states by calling it directly, with no seat requested.
 * Prepare has to log in first, because the terms come from a table that the player has unlocked in
 * the lobby.
 */
using Gallery.rewards;
using LocalServer;
using rummy;
using rummy.controllers;

namespace Gallery.lobby;

/// <summary>The search for an opponent, without a request for a seat.</summary>
public sealed class SearchScene : GalleryScene
{
    public override string Name => "SearchingForPlayerPopup";

    public override string? Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LoadWardrobe();
        game.LogIn();
    }

    public override void Build(Stage stage)
    {
        var popup = RummyPopupManager.Instance.ShowGinSearchingForPlayers();
        popup.ShowTerms(LobbyController.Instance.FindUnlockedTableByBuyIn(500));
        // The largest int, so that the count won't run out while the steps are shown.
        popup.timeToCancelCount = int.MaxValue;
        stage.Step("Each point costs coins", () => popup.ShowTerms(SampleEnd.PointsMatch()));
        stage.Step("Too late to cancel", () => popup.cancelButton.Active = false);
        stage.Step("Opponent found", () => popup.ShowOpponent(SampleAvatars.Mirela, level: 31));
        stage.Step("Exit", popup.ChangeSearchingPlayerToLoading);
    }
}
