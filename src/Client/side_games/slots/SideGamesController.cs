using common;
using Engine;

namespace sideGames;

public enum SideGames { Slot3 = 0, Slot5 = 1, BlackJack = 2, Roulette = 3 }

/// <summary>Starts the games that are played beside rummy.</summary>
public sealed class SideGamesController : Component
{
    public static SideGamesController Instance => Singles.Get<SideGamesController>();

    protected override void OnCreated() => Singles.Newest(this);

    public void StartMiniGame(SideGames sideGame) => NotBuilt.Yet();
}
