using common;
using rummy.models;

namespace rummy.controllers;

/// <summary>The match being played.</summary>
public static class GameController
{
    /// <summary>The game of the running brand.</summary>
    public static GameType GetGameByApp() => MultiAppManager.GetApp() switch
    {
        MultiAppManager.App.Tessora => GameType.Tessora,
        MultiAppManager.App.Brisko => GameType.Contract,
        _ => GameType.Gin,
    };
}
