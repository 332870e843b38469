/*
 * Flies coins and gems over the sample lobby and shows the hints for a first mission and mini-game
 * through OverlaysManager. Build starts one flight of both kinds at once, then registers steps
 * that reuse the same lobby, match tiles and manager. The two local functions hold the flights, so
 * the opening and the steps run the same code.
 */
using System.Numerics;
using cardGames;
using cardGames.models;
using common;
using Engine;
using rummy.views;
using Velmora.Bits.Minigame;

namespace Gallery.popups;

/// <summary>What lies over the lobby without being a popup: several at a time.</summary>
public sealed class OverlaysScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var lobby = SampleLobby.Open(stage);
        var page = lobby.GetBelow<PageView>()!;
        page.Fill();
        var tiles = page.MatchViews;
        var overlays = OverlaysManager.Instance;
        MiniGameModel.Instance.ActivePlan = 1;
        CardGamesPopupManager.Instance.Lobby_flight_target = lobby.Find("CoinsIconDummy");
        FlyBoth();
        stage.Step("Coins fly", () => FlyCoins(tiles[2].Node, 4750));
        stage.Step("Gems fly too", FlyBoth);
        stage.Step("The first mission", () =>
        {
            overlays.ShowDailyMissionLobbyFTUE();
            stage.Host.Run(1);
        });
        // Passes without effect when no such overlay lies below the manager's node.
        stage.Step("Read it", () => overlays.Node.GetBelow<FooterButtonOverlay>()?.CloseOverlay());
        stage.Step("The first mini-game", () =>
        {
            SampleFooter.OpenChallengeAndMiniGame();
            SampleFooter.Refresh(lobby);
            overlays.ShowMiniGameLobbyFTUE();
            stage.Host.Run(1);
        });
        stage.Step("Away with all", overlays.HideAllOverlays);

        void FlyCoins(Node start, long coins)
        {
            // Raises the balance in the user's model along with the picture, so repeating a step
            // adds the coins again. The gems in FlyBoth only fly; no count is changed for them
            // there.
            ModelManager.Instance.GetUser()!.Add_Coins(coins);
            overlays.FlyStandardCoinsComet(start, coins);
        }

        void FlyBoth()
        {
            FlyCoins(tiles[0].Node, 950);
            overlays.ShowCometOverlay(showgems: true).FlyComets(CardGamesPopupManager.Instance.GemTrail, 8, tiles[4].Node, lobby.Find("GemsIcon")!,
                path_points: new Vector2(0, .5f));
        }
    }
}
