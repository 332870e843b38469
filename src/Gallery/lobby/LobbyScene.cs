/*
 * Shows the lobby filled from the local server and walks it through a series of states. Prepare
 * logs the player in and waits for the player state, so Build can open the lobby on what the store
 * then holds. Build looks up the panel, header and user once, and its steps share them. Steps
 * build on one another: what one opens, a later one closes, and coins or sign-in state set early
 * are still there at the end. The newcomer's scene runs the same steps for another player.
 */
using System.Numerics;
using cardGames;
using cardGames.models;
using common;
using common.ims;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.views;

namespace Gallery.lobby;

/// <summary>The lobby as the local server fills it for the sample player.</summary>
public class LobbyScene : GalleryScene
{
    public override string? Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LoadWardrobe();
        game.LogIn();
        // GetAll reports through a callback, which Ask turns into an answer. The value is true in
        // every case; only the moment of its arrival matters.
        game.Ask<bool>(loaded => ServerPlayerStateController.Instance.GetAll(() => loaded(true)));
    }

    public override void Build(Stage stage)
    {
        var lobby = SampleLobby.OpenOnStore(stage.Root);
        var panel = lobby.GetBelow<LobbyMainPanelView>()!;
        var header = lobby.GetBelow<LobbyHeaderView>()!;
        var player = ModelManager.Instance.GetUser()!;
        var middle = stage.Root.Size / 2;

        stage.Step("All features", () =>
        {
            // Both challenges get progress 2 of 3. They differ in status, and the second, at index
            // 1, is the active one.
            SampleFooter.SetMission(2, 3, MissionController.ChallengeStatus.Completed, MissionController.ChallengeStatus.InProgress);
            SampleFooter.SetQuest(percent: 40, secondsLeft: 100_000);
            // 187,808 seconds are 2 days, 4 hours, 10 minutes and 8 seconds, so each part of a
            // countdown has something to show.
            SampleFooter.SetAlbum(percent: 70, secondsLeft: 187_808, packs: 3);
            SampleFooter.OpenChallengeAndMiniGame();
            // Comes after the setters, because it redraws the buttons from the models they fill.
            SampleFooter.Refresh(lobby);
            panel.UpdateQuestData();
        });
        stage.Step("Menu", () => stage.Host.PressButton("MenuButton"));
        stage.Step("Close the menu", () => lobby.GetBelow<LobbyMenuView>()!.CloseMenuPanel(false));
        stage.Step("Other games", () => lobby.GetBelow<RummyAppsSideTab>()!.slider.OpenPanel(false));
        stage.Step("Close the other games", () => lobby.GetBelow<RummyAppsSideTab>()!.slider.ClosePanel(false));
        stage.Click("RightArrow", "Next world");
        stage.Step("Flick back", () => stage.Host.Drag(middle, middle + new Vector2(200, 0)));
        stage.Step("Long matches", () => stage.Host.PressButton("Long"));
        stage.Step("Fast matches", () => stage.Host.PressButton("Fast"));
        stage.Step("A world of one page", () => panel.SetInitialWorldView(7));
        stage.Step("Coins arrive", () =>
        {
            // Changes the user model; the header gets its new amount from the separate call that
            // follows.
            player.Add_Coins(4_750);
            header.UpdateCoinsWithoutComet();
        });
        stage.Step("Signed in", () =>
        {
            StateController.Instance.SetSignedInProvider("Google");
            lobby.GetBelow<LobbyLeftSocialButtonView>()!.SetSocialButtonsState(false);
            header.ShowSignedInIndicatorState();
            PopupManager.Instance.ShowAutoMessagePopup("Welcome back!", .2f, AddMode.ShowAndRemove);
        });
        stage.Step("A veteran", () =>
        {
            // Ten points short of the level's 24,000, for a bar that is almost full. With
            // updateView off, the header waits for the refresh at the end of this step.
            player.SetLevel(240, total_xp_in_level: 24_000, xp_in_level: 23_990, updateView: false);
            player.SetCoins(1_234_567_890);
            player.GetMAvatar()!.NickName = "Maximiliane von Hohenstein";
            player.GetMAvatar()!.NewItemCount = 2;
            IMSController.Instance.AddBannerByLocation(new() { Id = "jokers", Location = PageSelectionPanel.SPECIAL_TABLE_STATIC_LOCATION });
            LobbyController.Instance.IsLobbyScene = true;
            // Set before PopulateRooms, the same order as in SampleLobby.Open.
            ModelManager.Instance.InitialWorldId = "5";
            panel.PopulateRooms();
            header.RefreshHeaderBalance();
            // Goes straight to the label and not into the player, so it has to follow the balance
            // refresh.
            header.HeaderGemsText.Amount = 12_450;
        });
    }
}

public sealed class LobbyOfANewcomerScene : LobbyScene
{
    public override string Name => "Lobby of a newcomer";

    public override string? Player => "newcomer";
}
