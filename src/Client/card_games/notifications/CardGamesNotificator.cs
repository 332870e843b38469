using common;
using Engine;

namespace cardGames;

/// <summary>Keeps the tags up to date by which the push service chooses its recipients.</summary>
public class CardGamesNotificator : Component
{
    public static CardGamesNotificator Instance => Singles.Get<CardGamesNotificator>();

    protected override void OnCreated() => Singles.First(this);

    public void SetAdHocMission() => NotBuilt.Yet();

    public void SetUserNameTag(string userName) => NotBuilt.Yet();
}
