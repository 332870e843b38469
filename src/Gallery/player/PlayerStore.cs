/*
 * Shows the data of a logged-in player on nine tabbed pages that share one DataTable. OnCreated
 * makes the game, OnStarted ties the tabs to ShowPage, and LogIn fills the store, the profile and
 * the current page. Pages read the store anew whenever they are shown, while the coins above them
 * follow the user's balance event. ShowMatch puts parsed match data into the same table and leaves
 * no tab chosen. LogIn has to come before anything that reads the user or the store.
 */
using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.models.contests;
using cardGames.quests.models;
using common.models;
using common.utils;
using Engine;
using rummy.models;

namespace Gallery.player;

/// <summary>Shows what the game knows of its player, in tables; the amounts follow the player's events.</summary>
[Element]
public sealed class PlayerStore : Component
{
    /// <summary>
    /// PlayerStoreScene names this amount in the words of its "Win" step, so change both together.
    /// </summary>
    private const int Stake = 500;
    private const double Counting = .6;

    private FilledStore game = null!;
    /// <summary>
    /// The balance that the last count ran towards, and the start of the next one. It begins at
    /// zero, so the first login counts up from there.
    /// </summary>
    private long shownCoins;

    public ToggleGroup Tabs { get; set; } = null!;

    public DataTable Table { get; set; } = null!;

    public Text Coins { get; set; } = null!;

    public Text Gems { get; set; } = null!;

    public Node Profile { get; set; } = null!;

    private RummyModelManager Store => game.Store;

    /// <summary>
    /// Looked up on each use and not kept, because a login replaces the user.
    /// </summary>
    private RummyUser User => (RummyUser)Store.GetUser()!;

    /// <summary>
    /// Leaves the text alone: the balance event that LogIn subscribes to brings the new amount to
    /// CountCoins.
    /// </summary>
    public void Win() => User.Add_Coins(Stake);

    public void Lose() => User.Add_Coins(-Stake);

    public void LogIn(string device)
    {
        game.LogIn(device);
        // Each login brings a new user.
        User.OnBalanceChange += CountCoins;
        // Called directly as well, since the handler is added after the login has already set the
        // balance.
        CountCoins();
        Gems.Content = FormatUtils.FormatBalance(User.GetDiamonds());
        Profile.Find("Name")!.Get<Text>()!.Content = User.Nickname ?? "Guest";
        Profile.Find("Level")!.GetBelow<Text>()!.Content = $"{User.GetLevel()}";
        // The cast keeps the fraction: 30 of 120 points give 0.25, shown as "25%", where whole
        // numbers would give 0.
        var reached = (float)User.GetXPInLevel() / User.GetLevelTotalXP();
        Profile.GetBelow<ProgressBar>()!.Amount = reached;
        Profile.Find("Percent")!.Get<Text>()!.Content = $"{reached:0%}";
        // ShowMatch leaves -1 here, which becomes the first tab; any other choice stays. The page
        // is then drawn directly, so the new player's lines appear even if the chosen tab doesn't
        // change.
        Tabs.Chosen = Math.Max(0, Tabs.Chosen);
        ShowPage(Tabs.Chosen);
    }

    /// <summary>
    /// Needs a login that brought at least one ongoing contest. The scene writes this id into its
    /// match data.
    /// </summary>
    public int LiveContestId => Store.ContestsLists.OngoingContests[0].Id;

    /// <summary>Reads what comes with the start and with the end of a match.</summary>
    public void ShowMatch(string start, JsonNode? end)
    {
        List<object?[]> lines = [];
        // The lines are collected inside Play, where code of the game may run, and are complete
        // when it returns.
        game.Play(() =>
        {
            var contest = game.Parser.HandleContests(start)!;
            lines.Add(["Start", "Paid by voucher", game.Parser.GetVoucherID(start)]);
            lines.AddRange(contest.Contest_players_mini_leaderboard_rank.Select(player =>
                new object?[] { "Start", $"Place {player.Rank} in contest {contest.Id}", $"{player.AvatarData.NickName}, {player.Points:#,0} points" }));
            var result = game.Parser.ParseEndGameExtraData(end);
            lines.Add(["End", "Won", GoodsInWords.Of(result.ImsgoodsList)]);
            lines.Add(["End", "Experience", $"+{result.XpPayout}"]);
            // If the answer brings no new balance, the user's present coins are shown.
            lines.Add(["End", "New balance", FormatUtils.FormatBalance(result.NewCoinsBalance?.Coins ?? User.GetCoins())]);
            lines.AddRange(result.MissionUpdate!.ChallengeEndGameDataList.Select(change =>
                new object?[] { "End", $"Challenge {change.ChallengeOrder}", $"{change.ChallengeProgress} done" }));
        });
        // Comes before the table is filled, so a page change that it sets off can't replace the
        // match's lines. ShowPage has no case for -1.
        Tabs.Chosen = -1;
        Table.Show(["When in the match", "What", "Value"], lines);
    }

    protected override void OnCreated()
    {
        // The game must have joined the world before the FilledStore is made, as that reads the
        // game's instances while it is constructed. The world ends with this component.
        var world = new TestWorld();
        game = new(world.Join());
        AtEnd(world.Dispose);
    }

    protected override void OnStarted() => Tabs.Changed += ShowPage;

    private void CountCoins()
    {
        // Starts from the last target, not from the number on the screen. With 2,500 coins, a win
        // counts from 2,500 to 3,000, and a loss right after it from 3,000 back to 2,500.
        var before = shownCoins;
        shownCoins = User.GetCoins();
        this.Animate(before, shownCoins, Counting, coins => Coins.Content = FormatUtils.FormatBalance((long)coins), Ease.Out);
    }

    /// <summary>
    /// The cases follow the order of the tabs, so a tab that is moved needs its number changed
    /// here. Other numbers leave the table as it is.
    /// </summary>
    private void ShowPage(int page)
    {
        switch (page)
        {
            case 0: ShowPlayer(); break;
            case 1: ShowLobby(); break;
            case 2: ShowMissions(); break;
            case 3: ShowContests(); break;
            case 4: ShowPaytable(); break;
            case 5: ShowBonuses(); break;
            case 6: ShowShop(); break;
            case 7: ShowProgress(); break;
            case 8: ShowMessages(); break;
        }
    }

    /// <summary>
    /// Vouchers are grouped by value: three of 500 read "3 × 500".
    /// </summary>
    private void ShowPlayer() => Table.Show(["What", "Value"],
    [
        ["Id", User.GetID()],
        ["Level", $"{User.GetLevel()}, {User.GetXPInLevel():#,0} of {User.GetLevelTotalXP():#,0} points to the next"],
        ["Account", User.Account_Status],
        ["Games played", $"{User.GetGamesPlayed().GinGamesPlayed} Gin, {User.GetGamesPlayed().ContractGamesPlayed} Rummy, {User.GetGamesPlayed().TessoraGamesPlayed} with tiles"],
        ["Vouchers", string.Join(", ", Store.Vouchers.Select(group => $"{group.Count} × {group.VouchersValue:#,0}"))],
    ]);

    /// <summary>
    /// Makes a line per page of the Rummy worlds, with the world's name repeated on each; worlds of
    /// other types are left out.
    /// </summary>
    private void ShowLobby()
    {
        var pages = Store.Worlds!.OfType<RummyWorld>().SelectMany(world => world.Pages.Select(page => (World: world.GetName(), Page: page)));
        Table.Show(["Room", "Page", "Tables", "Buy-in", "From level"], pages.Select(each => new object?[]
        {
            each.World,
            each.Page.Title,
            each.Page.NumOfMatches,
            BuyInsOf(each.Page),
            each.Page.Matches.Min(match => match.Min_level),
        }));
    }

    /// <summary>
    /// Equal ends merge into one amount: buy-ins of 100 to 500 give both ends, but a page with
    /// nothing but 100 gives "100". The page must have a match, as Min and Max of no numbers throw.
    /// </summary>
    private static string BuyInsOf(Page page)
    {
        int[] ends = [page.Matches.Min(match => match.Buy_in), page.Matches.Max(match => match.Buy_in)];
        return string.Join(" to ", ends.Distinct().Select(buyIn => FormatUtils.FormatBalance(buyIn)));
    }

    private void ShowMissions() => Table.Show(["Challenge", "Done", "State", "Reward"], Store.DailyMissionChallenges.Select(challenge => new object?[]
    {
        $"{challenge.Order}{(challenge.IsSuper ? ", super" : "")}",
        $"{challenge.Progress} of {challenge.TotalProgress:#,0}",
        challenge.Status,
        GoodsInWords.Of(challenge.GoodsList!),
    }));

    /// <summary>
    /// Rank 0 leaves the place empty, and a completed contest has no next change to count down to.
    /// The prize is looked up by contest id among those still to be claimed.
    /// </summary>
    private void ShowContests() => Table.Show(["Contest", "State", "Pool", "Place", "Changes in", "To claim"], Store.ContestsLists.AllContests.Select(contest => new object?[]
    {
        contest.Id,
        contest.Status,
        FormatUtils.FormatBalance(contest.Pool_prize),
        contest.Rank == 0 ? "" : $"{contest.Rank} of {contest.Total_players}",
        contest.Status == Contest.ContestStatus.Completed ? "" : TimeUntil(contest.Time_to_switch_status),
        game.Prizes.Find(prize => prize.Contest_id == contest.Id) is { } prize ? $"{prize.Contest_coins_prize:#,0} coins" : "",
    }));

    /// <summary>
    /// Lists the pay lines of the first ongoing contest, whose paytable must be loaded by now. A
    /// line for one rank shows that number, a wider one shows "4 to 10".
    /// </summary>
    private void ShowPaytable() => Table.Show(["Players", "Places", "Share of each"], Store.ContestsLists.OngoingContests[0].Contest_Paytable!.PayColumns
        .SelectMany(column => column.PayLines.Select(line => new object?[]
        {
            $"{column.MinPlayers} to {column.MaxPlayers:#,0}",
            line.MinRank == line.MaxRank ? line.MinRank : $"{line.MinRank} to {line.MaxRank}",
            $"{line.PrizePercentage}%",
        })));

    /// <summary>
    /// Being entitled wins over the countdown; a bonus that is neither entitled nor timed leaves
    /// the field empty.
    /// </summary>
    private void ShowBonuses() => Table.Show(["Bonus", "Brings", "Comes in"], Store.Bonuses!.Select(bonus => new object?[]
    {
        bonus.Type,
        GoodsInWords.Of(bonus.IMSGoodsListValue),
        bonus.IsEntitled ? "Now" : bonus is TimedBonus timed ? TimeUntil(timed.NextBonusTime) : "",
    }));

    /// <summary>
    /// A package marked as both shows "Best value", because that is tested first.
    /// </summary>
    private void ShowShop() => Table.Show(["Package", "Price", "Brings", "More", "Mark"], Store.GetCashier()!.Cashier_packages.Select(package => new object?[]
    {
        package.Id,
        "$" + package.Price,
        GoodsInWords.Of(package.GoodsList!),
        package.Bonus == 0 ? "" : $"+{package.Bonus}%",
        package.Best_value ? "Best value" : package.Most_popular ? "Most popular" : "",
    }));

    /// <summary>
    /// Joins three features in one table: the stages of the first quest, the sets of the album and
    /// a single line for the piggy bank. A card counts once for its set, however many doubles there
    /// are. There must be at least one quest and one goods range.
    /// </summary>
    private void ShowProgress()
    {
        var quest = Store.GetQuestsList()!.Quests[0];
        var album = game.Album;
        var piggy = Store.GetPiggy()!;
        Table.Show(["Feature", "Part", "Reached", "Brings"],
        [
            .. quest.Stages.Select(stage => new object?[]
            {
                quest.QuestName,
                $"Stage {stage.CurrentStageNum}",
                ReachedIn(quest, stage),
                GoodsInWords.Of(stage.ImsGoodsList!),
            }),
            .. album.sets.Select(set => new object?[]
            {
                album.albumName,
                set.setName,
                $"{set.setCards.Count(card => card.counter > 0)} of {set.setCards.Count}",
                GoodsInWords.Of(set.prizes),
            }),
            [
                "Piggy bank",
                piggy.PiggyState,
                $"{FormatUtils.FormatBalance(piggy.CoinsBalance)} of {FormatUtils.FormatBalance(piggy.Cap)}",
                GoodsInWords.Of(piggy.GoodsRanges[0].Goods),
            ],
        ]);
    }

    private static string ReachedIn(Quest quest, QuestStage stage)
    {
        if (stage == quest.CurrentStageData)
            return $"{stage.CurrentQuestPoints} of {stage.TargetQuestPoints}";
        // Reached for stages other than the current one. With an index of 2, stages 1 and 2 are
        // "Done" and later ones stay empty.
        return stage.CurrentStageNum <= quest.CurrStageIndex ? "Done" : "";
    }

    private void ShowMessages() => Table.Show(["Message", "Template", "Brings", "Price", "Ends in"], game.Messages.Zones.Select(zone =>
    {
        // Uses the first content of the zone; a zone without content passes null to the parser.
        var offer = game.Parser.ParsePODynamicContent(zone.DynamicContent.Content.FirstOrDefault());
        return new object?[]
        {
            zone.Id,
            zone.TemplateId,
            GoodsInWords.Of(offer.Goods),
            $"${offer.Cost}, +{offer.PercentageMore}%",
            zone.ViewLimit is { } limit ? TimeUntil(DateTimeOffset.FromUnixTimeSeconds(limit.Expires).UtcDateTime) : "",
        };
    }));

    /// <summary>
    /// Measures from the game's clock, which is in UTC. Subtracting dates ignores their kind, so
    /// the time given must be in UTC too.
    /// </summary>
    private string TimeUntil(DateTime time) => DateUtils.TimespanToDate(time - game.Now);
}
