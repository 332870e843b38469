using common;

namespace rummy.views;

/// <summary>The warnings of a player whose time bank is running out.</summary>
public static class GlobalTimerToast
{
    public const string GLOBAL_TIMER_TOAST_2 = "Make your move to stay in the game";
    public const string GLOBAL_TIMER_TOAST_3 = "Make your move or you'll lose the game";

    public static string GLOBAL_TIMER_TOAST_1 => "Time's running out!" + BetString;

    private static string BetString => MultiAppManager.GetApp() == MultiAppManager.App.Tessora ? "" : " the game will end and you'll lose your bet";
}
