using cardGames.collectibles.controllers;
using cardGames.models.contests;
using common.ims;
using common.models;
using common.utils;
using Engine;
using rummy.models;

namespace Gallery.player;

/// <summary>Shows what the game knows of its player, in tables; the amounts follow the player's events.</summary>
[Element]
public sealed class PlayerStore : Component
{
    private const int Stake = 500;
    private const double Counting = .6;

    private long shownCoins;

    public ToggleGroup Tabs { get; set; } = null!;

    public DataTable Table { get; set; } = null!;

    public Text Coins { get; set; } = null!;

    public Text Gems { get; set; } = null!;

    public Node Profile { get; set; } = null!;

    private static RummyModelManager Store => RummyModelManager.Instance!;

    private static RummyUser User => (RummyUser)Store.GetUser()!;

    public void Win() => User.Add_Coins(Stake);

    public void Lose() => User.Add_Coins(-Stake);

    protected override void OnStarted()
    {
        shownCoins = User.GetCoins();
        Coins.Content = FormatUtils.FormatBalance(shownCoins);
        Gems.Content = FormatUtils.FormatBalance(User.GetDiamonds());
        Profile.Find("Name")!.Get<Text>()!.Content = User.Nickname ?? "";
        var reached = (float)User.GetXPInLevel() / User.GetLevelTotalXP();
        Profile.GetBelow<ProgressBar>()!.Amount = reached;
        Profile.Find("Percent")!.Get<Text>()!.Content = $"{reached:0%}";
        User.OnBalanceChange += CountCoins;
        AtEnd(() => User.OnBalanceChange -= CountCoins);
        Tabs.Changed += ShowPage;
        ShowPage(Tabs.Chosen);
    }

    private void CountCoins() => this.Animate(shownCoins, shownCoins = User.GetCoins(), Counting, coins => Coins.Content = FormatUtils.FormatBalance((long)coins), Ease.Out);

    private void ShowPage(int page)
    {
        switch (page)
        {
            case 0: ShowPlayer(); break;
            case 1: ShowLobby(); break;
            case 2: ShowMissions(); break;
            case 3: ShowContests(); break;
            case 4: ShowBonuses(); break;
            case 5: ShowShop(); break;
            case 6: ShowProgress(); break;
            case 7: ShowMessages(); break;
        }
    }

    private void ShowPlayer() => Table.Show(["What", "Value"],
    [
        ["Id", User.GetID()],
        ["Level", $"{User.GetLevel()}, {User.GetXPInLevel()} of {User.GetLevelTotalXP()} points to the next"],
        ["Country", User.GetCountry()],
        ["Account", User.Account_Status],
        ["Games played", $"{User.GetGamesPlayed().GinGamesPlayed} Gin, {User.GetGamesPlayed().ContractGamesPlayed} Rummy, {User.GetGamesPlayed().TessoraGamesPlayed} with tiles"],
        ["Vouchers", string.Join(", ", Store.Vouchers.Select(group => $"{group.Count} × {group.VouchersValue}"))],
    ]);

    private void ShowLobby() => Table.Show(["Room", "Page", "Tables", "Buy-in", "From level"], Store.Worlds!.OfType<RummyWorld>().SelectMany(world => world.Pages.Select(page => new object?[]
    {
        world.GetName(),
        page.Title,
        page.NumOfMatches,
        string.Join(" to ", new[] { page.Matches.Min(match => match.Buy_in), page.Matches.Max(match => match.Buy_in) }.Distinct().Select(buyIn => FormatUtils.FormatBuyIn(buyIn))),
        page.Matches.Min(match => match.Min_level),
    })));

    private void ShowMissions() => Table.Show(["Challenge", "Done", "State", "Reward"], Store.DailyMissionChallenges.Select(challenge => new object?[]
    {
        $"{challenge.Order}{(challenge.IsSuper ? ", super" : "")}",
        $"{challenge.Progress} of {challenge.TotalProgress}",
        challenge.Status,
        GoodsInWords.Of(challenge.GoodsList!),
    }));

    private void ShowContests() => Table.Show(["Contest", "State", "Pool", "Place", "Changes in"], Store.ContestsLists.AllContests.Select(contest => new object?[]
    {
        contest.Id,
        contest.Status,
        FormatUtils.FormatBalance(contest.Pool_prize),
        contest.Rank == 0 ? "" : $"{contest.Rank} of {contest.Total_players}",
        contest.Status == Contest.ContestStatus.Completed ? "" : TimeUntil(contest.Time_to_switch_status),
    }));

    private void ShowBonuses() => Table.Show(["Bonus", "Brings", "Comes in"], Store.Bonuses!.Select(bonus => new object?[]
    {
        bonus.Type,
        GoodsInWords.Of(bonus.IMSGoodsListValue),
        bonus.IsEntitled ? "Now" : bonus is TimedBonus timed ? TimeUntil(timed.NextBonusTime) : "",
    }));

    private void ShowShop() => Table.Show(["Package", "Price", "Brings", "More", "Mark"], Store.GetCashier()!.Cashier_packages.Select(package => new object?[]
    {
        package.Id,
        "$" + package.Price,
        GoodsInWords.Of(package.GoodsList!),
        package.Bonus == 0 ? "" : $"+{package.Bonus}%",
        package.Best_value ? "Best value" : package.Most_popular ? "Most popular" : "",
    }));

    private void ShowProgress()
    {
        var quest = Store.GetQuestsList()!.Quests[0];
        var album = CardGamesCollectiblesController.Instance!.albumModel!;
        var piggy = Store.GetPiggy()!;
        Table.Show(["Feature", "Part", "Reached", "Brings"],
        [
            .. quest.Stages.Select(stage => new object?[]
            {
                quest.QuestName,
                $"Stage {stage.CurrentStageNum}",
                stage == quest.CurrentStageData ? $"{stage.CurrentQuestPoints} of {stage.TargetQuestPoints}" : stage.CurrentStageNum <= quest.CurrStageIndex ? "Done" : "",
                GoodsInWords.Of(stage.ImsGoodsList!),
            }),
            .. album.sets.Select(set => new object?[]
            {
                album.albumName,
                set.setName,
                $"{set.setCards.Count(card => card.counter > 0)} of {set.setCards.Count}",
                GoodsInWords.Of(set.prizes),
            }),
            ["Piggy bank", piggy.PiggyState, $"{FormatUtils.FormatBalance(piggy.CoinsBalance)} of {FormatUtils.FormatBalance(piggy.Cap)}", GoodsInWords.Of(piggy.GoodsRanges[0].Goods)],
        ]);
    }

    private void ShowMessages() => Table.Show(["Message", "Place", "Template", "A click does", "Ends in"], IMSController.Instance!.Zones.Select(zone => new object?[]
    {
        zone.Id,
        zone.Location,
        zone.TemplateId,
        zone.Action.Id,
        zone.ViewLimit is { } limit ? TimeUntil(DateUtils.UnixTimestampToDate((int)limit.Expires)) : "",
    }));

    private string TimeUntil(DateTime time) => DateUtils.TimespanToDate(time - Host.Time.Now.LocalDateTime);
}
