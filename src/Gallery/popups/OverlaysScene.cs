using System.Numerics;
using cardGames;
using cardGames.models;
using common;
using rummy.models;
using Velmora.Bits.Minigame;

namespace Gallery.popups;

/// <summary>What lies over the lobby without being a popup: several at a time.</summary>
public sealed class OverlaysScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var lobby = stage.Open("Lobby");
        var overlays = OverlaysManager.Instance;
        // The server remembers for whom the first time is over.
        var player = new RummyUser();
        player.SetID(1);
        ModelManager.Instance.SetUser(player);
        MiniGameModel.Instance.ActivePlan = 1;
        CardGamesPopupManager.Instance.Lobby_flight_target = lobby.Find("Coins")!.Find("Icon");
        FlyBoth();
        stage.Step("Coins fly", () => overlays.FlyStandardCoinsComet(lobby.Find("Gin")!, 4750));
        stage.Step("Gems fly too", FlyBoth);
        stage.Step("The first mission", overlays.ShowDailyMissionLobbyFTUE);
        stage.Step("Read it", () => overlays.Node.GetBelow<FirstTimeOverlay>()?.CloseOverlay());
        stage.Step("The first mini-game", overlays.ShowMiniGameLobbyFTUE);
        stage.Step("The first event", overlays.ShowTopicalLobbyFTUE);
        stage.Step("Away with all", overlays.HideAllOverlays);

        void FlyBoth()
        {
            overlays.FlyStandardCoinsComet(lobby.Find("Quick")!, 950);
            overlays.ShowCometOverlay(showgems: true).FlyComets(8, lobby.Find("High")!, lobby.Find("Gems")!.Find("Icon")!, art: "icon-gem", path_points: new Vector2(0, -.5f));
        }
    }
}
