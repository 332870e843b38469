using cardGames.models;
using common;
using common.models;
using Engine;

namespace cardGames;

/// <summary>Keeps the tags up to date by which the push service chooses its recipients.</summary>
public class CardGamesNotificator : Component
{
    public static CardGamesNotificator Instance => Singles.Get<CardGamesNotificator>();

    protected override void OnCreated() => Singles.First(this);

    public void SetAdHocMission() => NotBuilt.Yet();

    public void SetUserNameTag(string userName) => NotBuilt.Yet();

    public void SetUserTags(CommonUser user) => NotBuilt.Yet();

    public void SetDailyTags() => NotBuilt.Yet();

    public void SetUserMissionTags() => NotBuilt.Yet();

    public void SetPiggyTags(UserPiggyData? piggy, CommonUser user) => NotBuilt.Yet();

    public void SendTag(string key, string value) => NotBuilt.Yet();

    public void SavePushToken() => NotBuilt.Yet();
}
