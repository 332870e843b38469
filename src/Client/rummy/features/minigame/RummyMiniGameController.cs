using common;
using Engine;

namespace rummy.controllers;

/// <summary>Connects the game to the framework's mini-game.</summary>
public sealed class RummyMiniGameController : Component
{
    public static RummyMiniGameController Instance => Singles.Get<RummyMiniGameController>();

    /// <summary>The level from which the mini-game and its gems are shown.</summary>
    public int minLevel => LocalDataController.instance.GetSettingAsInt("MiniGameMinLevel", 14);

    public void Initialize() => NotBuilt.Yet();

    public void CheckMiniGameUnlocked() => NotBuilt.Yet();

    protected override void OnCreated() => Singles.First(this);

    public void OpenMiniGame() => NotBuilt.Yet();

    public void OpenMiniGameInfo() => NotBuilt.Yet();
}
