/*
 * Gives the panel's animation clips their entry points: filling the rank rows, reporting the end
 * of the ranking and playing sounds by name. The report is also used from code, as the callback of
 * the points tooltip and when there is no placement to play.
 */
using cardGames;

namespace rummy.views;

// What the panel's clips call.
public sealed partial class ContestPanelView
{
    public void Trigger_SetData() => m_rank_page.SetPlayersData();

    public void OnRankingAnimationDone() => Controller.ReportRankingAnimationDone();

    /// <summary>A name that is not listed here plays nothing.</summary>
    public void Trigger_Play_Sound(string name)
    {
        // The names are those the clips pass, and some differ from the method they lead to, such
        // as "BigWin" and "Button_2".
        var sounds = CardGamesSoundsController.Instance;
        Action? cue = name switch
        {
            "Bounce" => sounds.Trigger_Bounce,
            "NumberGrowing" => sounds.Trigger_NumberGrowing,
            "SnapToPosition" => sounds.Trigger_SnapToPosition,
            "SmallTrail" => sounds.Trigger_SmallTrail,
            "SmallWin" => sounds.Trigger_SmallWin,
            "BigWin" => sounds.Trigger_BigWing,
            "Enter" => sounds.Trigger_Enter,
            "BounceX3" => sounds.Trigger_BounceX3,
            "ShootUp" => sounds.Trigger_ShootUp,
            "SwitchPlaces" => sounds.Trigger_SwitchPlaces,
            "Slide" => sounds.Trigger_Slide,
            "TooltipAppear" => sounds.Trigger_TooltipAppear,
            "Button_2" => sounds.ButtonToggle,
            _ => null,
        };
        cue?.Invoke();
    }
}
