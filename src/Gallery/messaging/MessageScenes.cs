/*
 * Shows the messages a player can meet in the lobby, from samples of the local server, and an
 * advert. MessageScene logs in, gives the first sample before it opens the lobby, and adds a step
 * for each further one. Subclasses name the samples and may override Open, which decides how a
 * sample is brought up: by the login event or by opening the store. AdvertScene stands apart and
 * waits for the ad mediation instead.
 */
using cardGames.models;
using common;
using common.controllers;
using common.ims;
using common.ims.views;
using LocalServer;
using platform;

namespace Gallery.messaging;

/// <summary>The lobby with samples of the server: the first at once, and a step for each of the others.</summary>
public abstract class MessageScene(params string[] samples) : GalleryScene
{
    public override string? Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LoadWardrobe();
        game.LogIn();
    }

    public override void Build(Stage stage)
    {
        // Needs at least one sample. Show calls the virtual Open, so an override already runs
        // here, before the lobby exists.
        Show(samples[0]);
        SampleLobby.OpenOnStore(stage.Root);
        stage.IsComplete = stage.Host.Root.HasLoadedMessages;
        foreach (var sample in samples.Skip(1))
            stage.Step(sample, () => Show(sample));

        void Show(string sample)
        {
            // Clears the popups of the previous sample, so that only those of the new one are on
            // view.
            PopupManager.Instance.RemovePopups();
            stage.Game.GiveSample(sample);
            Open();
        }
    }

    /// <summary>
    /// The event is kept after triggering, because each step triggers it again.
    /// </summary>
    protected virtual void Open() => IMSController.Instance.TriggerEvent(IMSController.EVENT_LOGIN, deleteAfterTriggering: false);
}

public sealed class OffersScene() : MessageScene("offer-one", "offer-three", "offer-version-1", "offer-version-2", "forced-update");

public sealed class BannersScene() : MessageScene("", "banners-small", "banner-best-offer", "banner-tall", "banner-header", "banner-tab", "banner-game-room");

public sealed class StoreScene() : MessageScene("", "banner-store", "store-sale", "store-version-1", "store-oldest")
{
    protected override void Open() => SampleMessages.OpenStore();
}

public sealed class GemStoreScene() : MessageScene("store-gems")
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        // The base class adds no steps for a single sample, so these two are the only ones.
        stage.Step("Coins", () => stage.Host.PressButton("CoinStore"));
        stage.Step("Gems", () => stage.Host.PressButton("GemStore"));
    }

    protected override void Open() => SampleMessages.OpenStore(onGemPage: true);
}

public sealed class SlowMessageScene() : MessageScene("slow-bundle")
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        // Replaces the condition set by the base class and so must follow it. Waiting for loaded
        // messages would defeat a scene that shows them loading.
        stage.IsComplete = static () => true;
        stage.Step("Still loading", () => stage.Host.Root.GetBelow<IMSLoader>(onlyActive: true)?.ShowStillLoadingText());
    }
}

/// <summary>An interstitial of the local ad mediation.</summary>
public sealed class AdvertScene : GalleryScene
{
    public override string? Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LogIn();
        game.Do(() => VideoAdController.Instance.InitInterstitials(ModelManager.Instance.GetUser()!));
        // Runs the world until an interstitial is ready, so that Build can show one at once.
        game.World.RunUntil(() => game.Do(() => VideoAdController.Instance.InterstitialsAreAvailable));
    }

    public override void Build(Stage stage)
    {
        var hasOpened = false;
        VideoAdController.Instance.ShowInterstitial(OnInterstitialClosed: null, () => hasOpened = true);
        // The flag turns true in the callback for opening, so the scene isn't complete before the
        // advert is on view.
        stage.IsComplete = () => hasOpened;
        stage.Step("Leave early", () => stage.Host.Root.GetBelow<AdvertWindow>()?.Leave());
        stage.Step("Another one", VideoAdController.Instance.testInterstitial);
    }
}
