using common;
using Engine;
using Velmora.Bits.Minigame.View;
using Velmora.Bits.SharedAssets;

namespace rummy.views;

/// <summary>Shows a screen of the framework on the stack of popups. The game's music rests meanwhile, because such a screen has its own.</summary>
public sealed class RummyVelmoraOverlayWrapper : PopupBase, IVelmoraPopupRef
{
    private const double OpeningSeconds = .25;

    public Node? Content { get; private set; }

    public void AddContent(Template content) => Content = content.Open(Node);

    public void SetTitle(string titleText) => throw new NotSupportedException("An overlay has no title.");

    public void SetCloseButtonState(bool state) => throw new NotSupportedException("An overlay's content has its own close button.");

    void IVelmoraPopupRef.Close() => Leave();

    public override void PlayOpenAnimation() => FadeIn(OpeningSeconds);

    /// <summary>The content knows what lies on top and whether it may be left.</summary>
    public override void OnBackButtonClicked() => Content?.GetBelow<MiniGameView>()?.GoBack();

    protected override void OnCreated()
    {
        base.OnCreated();
        SoundsController.Instance.PlayBGMusic(stop: true);
    }

    protected override void OnDestroyed() => Singles.Find<SoundsController>()?.PlayBGMusic(stop: false);
}
