using System.Numerics;
using cardGames;
using common;

namespace Gallery.popups;

/// <summary>All that lies above a screen at once: a popup, coins in flight over it, and a toast over those.</summary>
public sealed class LayersScene : GalleryScene
{
    public override string Group => "Layers";

    public override void Build(Stage stage)
    {
        var coins = SampleLobby.Open(stage).Find("CoinsIconDummy")!;
        Show();
        stage.Step("Again", Show);

        void Show()
        {
            PopupManager.Instance.ShowMessagePopup("Your daily bonus is here.", AddMode.ShowAndRemove);
            OverlaysManager.Instance.ShowCometOverlay().FlyComets(CardGamesPopupManager.Instance.CoinTrail, 10, stage.Root, coins, path_points: new Vector2(.6f, .1f));
            ToastManager.Instance.ShowInstantToast("2,500 coins for you");
        }
    }
}
