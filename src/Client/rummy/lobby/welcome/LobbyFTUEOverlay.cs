using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views.overlays;

/// <summary>Takes a new player to the first table: after an invitation, or in the plain version by itself.</summary>
public sealed class LobbyFTUEOverlay : OverlayBase
{
    private const string Experiment = "1";
    private const int EXPERIMENT_LOBBY_FTUE = 1;
    private const double PlainSeconds = 1;
    private const double ClosingSeconds = .15;

    private bool canEnter;

    public Animator anim = null!;

    public override void Show(OverlaysManager manager, OverlayClosedDelegate? close_delegate)
    {
        var animatedVersion = ExperimentsManager.Instance.GetValue(Experiment) == EXPERIMENT_LOBBY_FTUE;
        base.Show(manager, close_delegate);
        anim.Node.Active = canEnter = animatedVersion;
        if (animatedVersion)
            RummySoundsController.Instance.PlayOnBoarding();
        else
            Delay(PlainSeconds, ConnectToTable, Clock.Real);
    }

    public void EnterTable()
    {
        if (!canEnter)
            return;
        canEnter = false;
        anim.SetTrigger("close");
        Delay(ClosingSeconds, ConnectToTable, Clock.Real);
    }

    public void ConnectToTable()
    {
        // There is no world "0", so the store returns the first one.
        var world = RummyModelManager.Instance.GetWorldById("0") as RummyWorld;
        LobbyController.Instance.ConnectToTable(world?.GetPageByName("regular")?.Matches.FirstOrDefault() as IRummyMatch);
        m_manager?.HideOverlay(this);
    }
}
