using cardGames;
using Engine;

namespace rummy.views;

/// <summary>A button that opens the cheats. It removes itself, so that no player ever sees it; testers use the developer panel.</summary>
[Element]
public sealed class CheatButton : Component
{
    public void ShowCheats() => CardGamesPopupManager.Instance.ShowCheatPopup();

    protected override void OnCreated() => Node.Destroy();
}

/// <summary>For a button that uploads the log.</summary>
[Element]
public sealed class sendlogsubttonlistener : Component
{
    public void SendLog() => Singles.Get<CardGamesLoggerController>().SendLogButtonClick();
}
