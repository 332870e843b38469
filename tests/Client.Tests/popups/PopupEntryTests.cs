using System.Reflection;
using System.Text.Json.Nodes;
using cardGames;
using cardGames.models;
using cardGames.quests.models;
using cardGames.views;
using common;
using common.ims;
using common.ims.model;
using common.models;
using common.views;
using Engine;
using Gallery.topicals;
using LocalServer;

namespace Client.Tests;

/// <summary>The entry points of the popup manager, the list of their bundles, and the boxes that flights aim at.</summary>
public sealed class PopupEntryTests : IDisposable
{
    // They put nothing on the stack at once or need more than a bundle, such as a match, and have tests of their own or show nothing at all.
    private static readonly string[] besideTheStack =
    [
        "ShowQuestionOverPopups", "ShowQuestionWithGoodsOverPopups", "ShowWaitingIndication", "ShowErrorMessagePopup", "ShowIMSOpenTableInVariantRoom",
        "ShowImsInterstitialPopup", "ShowIMSTemplatePopup", "ShowIDFAAuthorizationPopup",
        "ShowEditorPurchasePopup", "ShowCollectiblesPopup", "ShowCollectiblesLobbyFTUE", "ShowNewCardDeckClaimPopup", "ShowQuestStageRewardPopup",
        "ShowGameRules", "ShowTableUnlockedOverlay",
    ];

    private static readonly string[] withoutCallback = ["ShowActiveBoostersPopup", "ShowActiveBoostersInfoPopup", "ShowAlbumsArchivePopup", "ShowAlbumsComingSoonPopup"];

    private readonly TestWorld world = new();
    private readonly TestGame game;

    public PopupEntryTests()
    {
        game = world.Join(SamplePlayer.Device, configure: platform => platform with { IsTester = true });
        game.LogIn();
    }

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static IMSInteractionZone Zone => new() { Id = "1", Source = "Messages/forced-update.bundle" };

    public void Dispose() => world.Dispose();

    [Fact]
    public void EveryEntryOpensAndClosesAndRunsItsCallbackOnce()
    {
        game.BeginEvent();
        IMSController.Instance.AddBannerByLocation(new() { Id = "1", Location = "M1" });
        var daily = new Mission { MissionType = Mission.MissionTypes.Standard, GetChallenges = { ModelManager.Instance.DailyMissionChallenges[0] } };
        ModelManager.Instance.SetMission([daily]);
        var entries = Popups.GetType().GetMethods()
            .Where(entry => entry.Name.StartsWith("Show") && !entry.IsAbstract && !besideTheStack.Contains(entry.Name)).ToList();
        Assert.True(entries.Count > 60, $"Only {entries.Count} entries were found.");
        var faults = new HashSet<string>();

        Assert.Empty(game.Host.FindLeaks(() => entries.ForEach(Visit)));
        Assert.Empty(faults);

        void Visit(MethodInfo entry)
        {
            var closings = 0;
            Popups.UserSeenRateUsPopup = false;
            var arguments = entry.GetParameters().Select(parameter => Sample(parameter, () => closings++)).ToArray();
            entry.Invoke(Popups, arguments);
            world.Step();
            if (Popups.ActivePopupCount != 1)
                faults.Add($"{entry.Name} has listed {Popups.ActivePopupCount} popups");
            Popups.RemoveAllPopups();
            world.RunUntil(() => Popups.m_popups.Node.Children.Count == 0, what: "the popup of " + entry.Name);
            var expected = arguments.OfType<PopupClosedDelegate>().Any() && !withoutCallback.Contains(entry.Name) ? 1 : 0;
            if (closings != expected)
                faults.Add($"{entry.Name} has run its callback {closings} times");
        }
    }

    [Fact]
    public void TheBackKeyClosesWhatLiesOverAPopupBeforeThePopup()
    {
        game.LoadWardrobe();
        (Action Open, string Button, Func<PopupBase, Component?> Layer)[] cases =
        [
            (() => Popups.ShowDailyMissionsPopup(AddMode.ShowAndKeep, null), "Explain", popup => popup.Node.GetBelow<GoodsTooltipView>(onlyActive: true)),
            (() => Popups.ShowMavatarCreationPopup(AddMode.ShowAndKeep, close_delegate: null), "Rename", popup => popup.Node.GetBelow<NameEditToolTipView>(onlyActive: true)),
        ];
        foreach (var (open, button, layer) in cases)
        {
            open();
            world.Run(1);
            var popup = Popups.GetOpenPopup!;
            game.Press(button);
            Assert.NotNull(layer(popup));
            game.Host.PressKey(KeyCode.Escape);
            world.Run(1);
            Assert.Equal((popup, null), (Popups.GetOpenPopup, layer(popup)));
            game.Host.PressKey(KeyCode.Escape);
            world.Run(1);
            Assert.False(Popups.IsPopupShown);
        }
    }

    [Fact]
    public void SomeEntriesChooseTheirModeThemselves()
    {
        (Action Open, string Outcome)[] cases =
        [
            (() => Popups.ShowMissionsCollectPopup(Mission.MissionTypes.PlayOnly, 1, 0, 1, null, AddMode.ShowAndKeep, null), "MessagePopup of 2"),
            (() => Popups.ShowDailyMissionsCollectPopup(Mission.MissionTypes.Standard, 1, 0, 1, null, AddMode.DontShowIfPopupShown, null), "AdHocMissionClaimPopup of 2"),
            (() => Popups.ShowPurchaseFailedPopup(null, false, null), "PurchaseFailedPopup of 2"),
            (() => Popups.ShowInviteBonusPopup(null), "MessagePopup of 2"),
            (() => Popups.ShowNewVersionPopup(new(2, true), 1, null), "NewVersionPopup of 1"),
            (Popups.ShowCheatPopup, "MessagePopup of 1"),
        ];
        foreach (var (open, outcome) in cases)
        {
            Popups.RemovePopups();
            Popups.ShowMessagePopup("Before", AddMode.ShowAndRemove);
            open();
            world.Run(.5);
            Assert.Equal(outcome, $"{Popups.GetOpenPopup!.GetType().Name} of {Popups.ActivePopupCount}");
        }
    }

    [Fact]
    public void AnEntryWhoseFeatureHasNothingToShowSaysSoOrStaysAway()
    {
        var store = ModelManager.Instance;
        store.SetDailyMissions([]);
        store.SetMission([]);
        Assert.Null(Popups.ShowIMSChallengePopup(AddMode.ShowAndRemove, Zone, null));

        var lowest = MissionController.Instance.Min_daily_mission_level;
        foreach (var (level, text) in new[] { (lowest - 1, $"as soon as you reach Level {lowest}!"), (lowest, "New missions coming soon!") })
        {
            Popups.RemovePopups();
            store.GetUser()!.SetLevel(level, 10, 0, updateView: false);
            Popups.ShowDailyMissionsPopup(AddMode.ShowAndKeep, null);
            Assert.EndsWith(text, Assert.IsType<MessagePopup>(Popups.GetOpenPopup).Message);
        }
    }

    [Fact]
    public void TheOpenTableViewOfTheVariantRoomLiesBesideTheStack()
    {
        var room = Popups.ShowMessagePopup("The room", AddMode.ShowAndRemove);
        var place = new Node(room.Node, "OT_Placeholder");
        Assert.Same(place, Popups.ShowIMSOpenTableInVariantRoom(Zone).Node.Parent);
        Assert.Equal(1, Popups.ActivePopupCount);
    }

    [Fact]
    public void TheCoinBoxIsLiftedOverPopupsAndForgottenWithItsScene()
    {
        var box = game.Host.Templates.Open("Button", game.Host.Root.Children[0]);
        box.Size = new(200);
        box.Position = new(-700, -400);
        new Node(box, "CoinsText").Add<Text>().Node.Add<BalanceCoinTextbox>();
        var icon = new Node(box, "CoinsIconDummy");
        Popups.SetCoinBox(box);
        Popups.ShowMessagePopup("Over the box", AddMode.ShowAndRemove);
        foreach (var onTop in new[] { true, false })
        {
            Popups.SetCoinBoxOnTop(onTop);
            world.Run(1);
            Assert.Equal(onTop, game.Host.CanClick(box));
        }
        Assert.Same(icon, Popups.Lobby_flight_target);

        Popups.m_lobby_Gems = box;
        Popups.SetGemOnTop(true);
        Assert.False(box.Get<Button>()!.Reacts);
        box.DestroyNow();
        Assert.Equal((null, null, null), (Popups.Lobby_coins_box, Popups.Lobby_flight_target, Popups.Lobby_coins_balance));
    }

    [Fact]
    public void OnlyNewerBundlesReplaceThePackagedOnesAndABadVersionStopsNothing()
    {
        static JsonArray List(string entries) =>
            [.. entries.Split(' ').Select(entry => entry.Split(':')).Select(entry => new JsonObject { ["id"] = entry[0], ["version"] = entry[1] })];
        var list = new PopupBundleList();
        list.AddPackaged(List("a:2 b:2 c:2 d:2"));
        list.MergeRemote(List("a:10 b:2 c:new e:1 a:3 e:4"));
        Assert.Equal("b2 local, c2 local, d2 local, a10, e4", string.Join(", ", list.Entries.Select(entry => entry.Id + entry.Version + (entry.IsLocal ? " local" : ""))));
    }

    [Fact]
    public void TheBundleListIsAskedForUntilItComes()
    {
        game.Dispose();
        world.Server.Hosted.Put("Popups/V4/popups_bundles_list.json", """[{"id":"album_07","version":1},{"id":"album_7","version":3,"imageVersion":"5"}]""");
        world.Faults.Add(Fault.Missing(Target.Content("Popups/*"), times: 2));
        var next = world.Join();
        world.RunUntil(() => next.Do(() => Popups.GetBundleData(7) is { Version: "3", ImageVersion: "5" }), gameSeconds: 10);
        Assert.Equal(2, next.Host.TakeErrors().Count);
    }

    private static object? Sample(ParameterInfo parameter, PopupClosedDelegate closed)
    {
        object[] samples = [closed, "icon-coin", true, 2, 2L, 9f, Zone, new IMSGoodsList(), new Quest { Stages = [new()] }, new VersionData(2, false), Bonus.BonusTypes.Invite];
        return samples.FirstOrDefault(parameter.ParameterType.IsInstanceOfType);
    }
}
