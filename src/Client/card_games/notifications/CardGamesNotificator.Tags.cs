using System.Globalization;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using common;
using common.models;
using common.utils;

namespace cardGames;

// The tags by which the push service chooses whom it writes to. Some of their names are misspelt, and have to stay so.
public abstract partial class CardGamesNotificator
{
    private const string FractionFormat = "0.###";

    /// <summary>Whoever calls this has changed what the tag stands for.</summary>
    public void SendTag(string key, string value) => SendTags(new() { [key] = value });

    public void SetUserTags(CommonUser user) => Guard(() =>
    {
        Dictionary<string, string> tags = new()
        {
            ["Name"] = user.Nickname ?? "",
            ["uvs_level"] = Text(user.Uvs_level),
            ["activity_level"] = Text(user.Activity_level),
            ["player_level"] = Text(user.GetLevel()),
            ["user_id_last_digit"] = Text(user.GetID() % 10),
            ["app_version"] = Text(VersionController.GetCurrentVersionCode()),
            ["average_purchases"] = Text(user.AveragePurchases),
            ["number_of_purchases"] = Text(user.NumberofPurchases),
            ["activity_days"] = Text(user.ActivityDays),
        };
        foreach (var (name, value) in tags)
            LogTag(name, value);
        SendTags(tags);
    });

    /// <summary>The service knows players by their ids, so the name itself isn't sent.</summary>
    public void SetUserNameTag(string userName) => SendTags([]);

    public void SetDailyTags()
    {
        var daily = Store.FindBonus(Bonus.BonusTypes.Daily, subType: 0) as DailyBonus;
        SendTags(new()
        {
            ["daily_bonus_active"] = Text(daily is { IsEntitled: true }),
            ["daily_bonus_collected"] = daily == null ? "" : Text(daily.NextStep),
        });
    }

    public void SetPiggyTags(UserPiggyData? piggy, CommonUser user)
    {
        if (piggy == null)
            return;
        var isForSale = user.User_type == CommonUser.UserType.NonPaying;
        SendTags(new()
        {
            ["Piggy_full"] = Text(isForSale && piggy.PiggyState == PiggyState.Full),
            ["piggy_time_to_cooldown"] = Text(LocalDataController.instance.GetSettingAsInt("PiggyTimeToCoolDown", 0)),
            ["piggy_awake"] = Text(isForSale && !piggy.IsAsleep),
        });
    }

    public void SetUserInventoryTags() => Guard(() =>
    {
        var ids = Store.Inventory.ItemIds.Join(",");
        LogTag("inventory_ids", ids);
        SendTag("inventory_ids", ids);
    });

    /// <param name="endgameQuestData">Not read: the active quest has been brought up to date before.</param>
    public void SetUserQuestTags(EndGameQuestData endgameQuestData) => Guard(() => SendTags(QuestsController.Instance.GetActiveQuest() is not { } quest ? [] : new()
    {
        ["quest_id"] = Text(quest.QuestId),
        ["quest_stage"] = Text(quest.CurrStageIndex + 1),
        ["quest_stage_progress"] = Fraction(quest.CurrentStageData.StageProgressPercent, 100),
        ["quest_not_collected"] = Text(quest.CompletedStages.Count),
        ["quest_active"] = Text(true),
    }));

    /// <summary>Runs at the first change of an ad-hoc mission after the server's answer, and then listens no more.</summary>
    public void SetAdHocMission()
    {
        if (Store.GetMission(Mission.MissionTypes.PurchaseOnly) is not { } mission)
            return;
        var counts = MissionController.isMissionWithStamp(mission);
        var done = mission.GetChallenges.Count(challenge => MissionController.IsChallengeFinished(challenge.Status));
        SendTags(new()
        {
            ["Ad_hoc_purchase_active"] = Text(mission.Status == MissionController.MissionStatus.InProgress),
            ["Ad_hoc_purchase_left"] = Text(counts ? mission.GetNumChallenges() - done : 0),
            ["Ad_hoc_purchase_overal"] = Text(counts ? done : 0),
        });
        mission.ForgetModelListeners();
    }

    public void SetUserAlbumTags(CommonUser user) => Guard(() =>
    {
        var album = CardGamesCollectiblesController.Instance.Basecontroller.GetCurrentAlbum();
        var packs = Text(album?.packs.Count ?? 0);
        var kavrels = Fraction(album?.disposedKavrels ?? 0, album?.kavrelsThreshold ?? 0);
        LogTag("packs_count", packs);
        LogTag("disposed_kavrels", kavrels);
        SendTags(new()
        {
            ["album_packs"] = packs,
            ["album_kavrels_percent"] = kavrels,
            ["album_minigame_cooldown"] = album == null || album.cooldownEndDate >= DateUtils.UnixTimestamp() ? "1" : "0",
            ["album_progress"] = Fraction(album?.collectedNumberOfCards ?? 0, album?.totalNumberOfCards ?? 0),
            ["album_unopened_packs"] = Text(album?.numberOfPacks ?? 0),
            ["quest_active"] = Text(album != null && user.GetLevel() < QuestsController.Instance.MinQuestsLevel),
        });
    });

    /// <summary>Tags are for the player who is logged in now, also when the one before him had another account on this device.</summary>
    protected void SendTags(Dictionary<string, string> tags)
    {
        if (Store.GetUser() is { } user)
            Service.SetExternalUserId(Text(user.GetID()));
        if (tags.Count > 0)
            Service.SendTags(tags);
    }

    /// <summary>A tag that can't be written must not stop a login or the end of a match.</summary>
    protected static void Guard(Action write)
    {
        try
        {
            write();
        }
        catch (Exception error)
        {
            LoggerController.Error("Cannot set push tags. " + error.Message);
        }
    }

    private static void LogTag(string name, string value) => LoggerController.Write($"CardGamesNotificator: Tag '{name}': {value}");

    private static string Text(bool value) => value ? "true" : "false";

    private static string Text(IFormattable number) => number.ToString(format: null, CultureInfo.InvariantCulture);

    /// <summary>Nothing of nothing is 0.</summary>
    private static string Fraction(int part, int whole) => whole == 0 ? "0" : ((double)part / whole).ToString(FractionFormat, CultureInfo.InvariantCulture);
}
