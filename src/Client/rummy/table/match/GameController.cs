using common;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>The match being played.</summary>
public sealed class GameController : Component
{
    /// <summary>Where the ace stands in a run: before the two, after the king, or either.</summary>
    public enum AceRankMeldMode { None, AceLow, AceHigh, AceBoth }

    public static GameController Instance => Singles.Get<GameController>();

    /// <summary>The player's arm of the experiment on the first games; 0 until the login has set it.</summary>
    public int experimentFTUE { get; set; }

    /// <summary>True from the request for an opponent until the table's scene has loaded.</summary>
    public bool SearchingForPlayers { get; set; }

    public int ClientPoints { get; set; }

    public int OpponentPoints { get; set; }

    /// <summary>The balance that comes with a round's end isn't the match's last word then.</summary>
    public bool dont_report_if_balance_is_zero { get; set; }

    public bool RoundEndedByHittingTheWallOrOnDisconnection { get; set; }

    protected override void OnCreated() => Singles.First(this);

    /// <summary>The game of the running brand.</summary>
    public static GameType GetGameByApp() => MultiAppManager.GetApp() switch
    {
        MultiAppManager.App.Tessora => GameType.Tessora,
        MultiAppManager.App.Brisko => GameType.Contract,
        _ => GameType.Gin,
    };
}
