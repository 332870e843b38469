using common;
using Engine;

namespace rummy.views;

/// <summary>Shows the result of a Gin round.</summary>
public sealed class OverlayEndRound : Component
{
    /// <summary>Null unless it is shown.</summary>
    public static OverlayEndRound? Instance => Singles.Find<OverlayEndRound>();

    public Action? OnEndRoundAnimationCompleted { get; set; }

    public void HideAndContinue() => NotBuilt.Yet();

    protected override void OnCreated() => Singles.Newest(this);
}
