using System.Numerics;
using cardGames.models;
using common;
using common.collectibles;
using common.ims.views;
using Engine;
using rummy.controllers;
using rummy.views;
using sideGames;
using static common.BaseAsyncSceneLoader;

namespace Gallery;

/// <summary>
/// Plays as somebody does who wants to see everything: he presses what the screen offers, and first what he has pressed least. Now and then he
/// uses a key, such as Escape to go back. At a table a robot makes his moves. He notes what is wrong, and goes on.
/// </summary>
public sealed class Wanderer(TestWorld world, string device, string brand, Random random) : WatchedPlayer(world, device, brand)
{
    /// <summary>In seconds of game time, on average.</summary>
    private const double Pause = .8;

    /// <summary>The same at a table, where he mostly watches the robot: he opens the menu, chats, looks at his missions and the like.</summary>
    private const double PauseAtTable = 20;

    /// <summary>Seconds of game time on one screen after which he looks for the way out, and after which he gives up.</summary>
    private const double Curiosity = 60;
    private const double Patience = 300;

    private const double LongestMatch = 1800;

    /// <summary>Seconds of game time. What closes by itself sooner was never read.</summary>
    private const double ShortestLook = 2;

    private const int ScrollsAmongPresses = 10;
    private const int KeysAmongPresses = 12;

    /// <summary>A note that closes at a press beside it may leave some buttons free, but none that leads on.</summary>
    private const int PressesPerPressBeside = 40;

    /// <summary>After some presses he stands still until the figures of the open screen are right.</summary>
    private const int PressesPerLook = 6;

    /// <summary>What would end the player is left to whoever runs the robot.</summary>
    private static readonly string[] avoided = ["DeleteAccount"];

    /// <summary>Parts of the names of the buttons by which a player leaves a screen.</summary>
    private static readonly string[] waysOut = ["Close", "Back", "Continue", "Lobby", "OK", "Yes", "No", "Collect"];

    /// <summary>What he writes into a field: codes that the server knows, names, and nonsense.</summary>
    private static readonly string[] words = ["WELCOME", "FRIEND", "Ann", "test-1", "ann@example.com", "12", "?"];

    /// <summary>Mostly he wants to go back.</summary>
    private static readonly KeyCode[] keys = [KeyCode.Escape, KeyCode.Escape, KeyCode.Escape, KeyCode.Enter, KeyCode.Tab, KeyCode.Space];

    /// <summary>They close when what they wait for or ask about has come.</summary>
    private static readonly Type[] passing = [typeof(LoadingAssetPopup), typeof(SearchingForPlayerPopup), typeof(QuestionPopup)];

    private readonly Dictionary<string, int> presses = [];
    private readonly HashSet<string> seen = [];
    private TableRobot? robot;
    private object? place;
    private double placeSince;
    private PopupBase? popup;
    private double popupSince;
    private double pressedAt;
    private double? backSince;
    private bool mustCompare = true;
    private bool isLooking;
    private string? reported;
    private bool isStuck;

    /// <summary>Null for a player whose connection and machine are perfect.</summary>
    public Mishaps? Mishaps { get; init; }

    /// <summary>The matches that have come to an end screen.</summary>
    public int Matches { get; private set; }

    /// <summary>How often client and server were found to agree on what the player owns.</summary>
    public int Agreements { get; private set; }

    /// <summary>How often each button was pressed, by its place on the screen.</summary>
    public IReadOnlyDictionary<string, int> Presses => presses;

    /// <summary>The buttons that were on the screen, but that he could never press.</summary>
    public IEnumerable<string> NeverPressed => seen.Where(name => !presses.ContainsKey(name)).Order();

    /// <summary>True while nothing lies over the lobby, and the player has been found to own what it shows.</summary>
    public bool IsInLobby => !mustCompare && Game.Do(() => IsLobbyFree);

    /// <summary>True while he waits for the last answers after his return to the lobby.</summary>
    public bool IsComparing => backSince != null;

    private static ModularEndGameOverlay? EndScreen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    public override void Restart()
    {
        base.Restart();
        robot = null;
        place = null;
        popup = null;
        backSince = null;
        mustCompare = true;
        isLooking = false;
        isStuck = false;
    }

    /// <summary>Lets a step pass and does what the player does in it.</summary>
    public void Go()
    {
        World.Step(Step);
        NoteErrors();
        if (Game.Host.IsEnding || isStuck)
            Restart();
        else if (Mishaps?.Befall(this) == true)
            placeSince = Now;
        else
            Game.Do(Act);
    }

    /// <summary>Leaves the program open where he is, and comes back after this time. The machine stays awake, or sleeps in one of two ways.</summary>
    public void StayAway(TimeSpan time)
    {
        var way = random.Next(3);
        if (way == 0)
            World.Skip(time);
        else if (way == 1)
            World.Sleep(time);
        for (var end = World.Now + time; way == 2 && World.Now < end; World.Run(.1))
            World.Skip(TimeSpan.FromMinutes(4));
        Note($"{time.TotalHours:0} hours away");
        placeSince = Now;
        backSince = null;
        mustCompare = true;
    }

    protected override string DescribePlace() => $"{Scene} under {PopupManager.Instance.GetOpenPopup?.GetType().Name ?? "no popup"}, {GameController.Instance.currentTable?.State}, "
        + $"and the server has {(ModelManager.IsUserIDSet() ? Game.MatchOnServer()?.State : null)}";

    protected override bool Explains(string error) => Mishaps?.Explains(error) == true;

    private void Act()
    {
        NotePlace();
        NotePopup();
        // A login that has failed shows its popup before the lobby is free.
        if (!IsFree && PopupManager.Instance.IsPopupShown && random.NextDouble() < Step / Pause)
            PressSomething();
        if (!IsFree || Scene is not (ActiveScene.Lobby or ActiveScene.Game))
            return;
        if (!IsLobbyFree && !isLooking)
        {
            mustCompare = true;
            backSince = null;
        }
        if (Scene == ActiveScene.Game && EndScreen == null && !PopupManager.Instance.IsPopupShown)
            PlayOn();
        else if (isLooking || (mustCompare && IsLobbyFree))
            Compare();
        else if (random.NextDouble() < Step / Pause)
            PressSomething();
    }

    private void NotePlace()
    {
        var now = (Scene, PopupManager.Instance.GetOpenPopup, EndScreen, GameController.Instance.currentTable?.State);
        if (!Equals(now, place))
        {
            if (EndScreen != null && place is (_, _, null, _))
                Matches++;
            place = now;
            placeSince = Now;
        }
        var patience = Scene == ActiveScene.Game && EndScreen == null ? LongestMatch : Patience;
        if (Now - placeSince <= patience || (Scene == ActiveScene.Lobby && !PopupManager.Instance.IsPopupShown && IsFree))
            return;
        Report($"There is no way on: {this}. He can press {string.Join(", ", Choices().Select(choice => choice.Name))}. He has pressed {Latest}.");
        isStuck = true;
    }

    private void NotePopup()
    {
        var now = PopupManager.Instance.GetOpenPopup;
        if (now == popup)
            return;
        // One that is only covered comes back.
        if (popup != null && !popup.IsAlive() && pressedAt < popupSince && Now - popupSince < ShortestLook && !passing.Contains(popup.GetType()))
            Report($"{popup.GetType().Name} has closed by itself after {Now - popupSince:0.0} s. He has pressed {Latest}.");
        popup = now;
        popupSince = Now;
    }

    /// <summary>The answers to what he did last may still be on their way, so he stands still until both sides agree.</summary>
    private void Compare()
    {
        backSince ??= Now;
        // Behind a popup the balances may wait for a prize that is being shown.
        var difference = (IsLobbyFree ? Game.DifferenceInBalances() : null) ?? Game.DifferenceInFigures();
        if (difference != null && Now - backSince < LongestAnswer)
            return;
        if (difference == null)
            Agreements++;
        else if (difference != reported)
            Report($"After {Latest} {difference}.");
        reported = difference;
        mustCompare = !IsLobbyFree;
        isLooking = false;
        backSince = null;
    }

    private void PlayOn()
    {
        if (!GameController.Instance.IsInTutorial && robot is { IsMoving: false } && random.NextDouble() < Step / PauseAtTable)
            PressSomething();
        if (BaseTableAnimationView.Instance != null)
            robot = TableRobot.ForTable(robot);
    }

    private void PressSomething()
    {
        pressedAt = Now;
        isLooking = Scene == ActiveScene.Lobby && random.Next(PressesPerLook) == 0;
        var choices = Choices();
        if (Now - placeSince > Curiosity && choices.Where(choice => waysOut.Any(choice.Node.Name.Contains)).ToList() is { Count: > 0 } ways)
            choices = ways;
        else if (random.Next(ScrollsAmongPresses) == 0 && Scroll())
            return;
        if (random.Next(KeysAmongPresses) == 0)
        {
            var key = keys[random.Next(keys.Length)];
            Note($"{key}");
            Game.Host.PressKey(key);
            return;
        }
        if (choices.Count == 0 || random.Next(PressesPerPressBeside) == 0 || (Now - placeSince > Curiosity && random.Next(3) == 0))
        {
            // Some screens go on after a press anywhere, or beside what they show.
            Note("anywhere");
            Game.Host.Click(new Vector2(random.NextSingle(), random.NextSingle()) * Game.Host.Root.Size);
            return;
        }
        var fewest = choices.Min(choice => presses.GetValueOrDefault(choice.Name));
        var fresh = choices.Where(choice => presses.GetValueOrDefault(choice.Name) <= fewest + 1).ToList();
        var (name, node) = fresh[random.Next(fresh.Count)];
        presses[name] = presses.GetValueOrDefault(name) + 1;
        Note(name);
        Game.Host.Click(node);
        if (node.Get<TextField>() != null)
            Game.Host.Type(words[random.Next(words.Length)]);
    }

    /// <summary>Drags a list to see the rest of it.</summary>
    private bool Scroll()
    {
        var lists = Game.Host.Root.AllBelow<ScrollView>()
            .Where(list => list is { IsRunning: true, SeenPart: var part } && part != Vector2.One && Game.Host.CanClick(list.Node)).ToList();
        if (lists.Count == 0)
            return false;
        var list = lists[random.Next(lists.Count)].Node;
        Note($"a drag of {list.Name}");
        Game.Host.Drag(list, list.Middle + (new Vector2(random.NextSingle(), random.NextSingle()) - new Vector2(.5f)) * list.Size);
        return true;
    }

    private List<(string Name, Node Node)> Choices()
    {
        var screen = PopupManager.Instance.GetOpenPopup?.GetType().Name ?? (EndScreen != null ? "EndScreen" : $"{Scene}");
        var controls = Game.Host.Root.AllBelow<Control>().Where(control => control is Button or TextField && control.CanBeUsed && !avoided.Contains(control.Node.Name));
        // These take presses too, but are no buttons.
        var others = Game.Host.Root.AllBelow<Component>(onlyActive: true).Where(part => part is CollectiblesCardItemView or SpinButtonScript or IMSRotatingBannerView);
        var all = controls.Concat(others).Select(part => (Name: $"{screen}/{part.Node.Name}", part.Node)).ToList();
        var reachable = all.FindAll(choice => Game.Host.CanClick(choice.Node));
        // A button that a popup covers belongs to the screen below.
        var popup = PopupManager.Instance.GetOpenPopup;
        seen.UnionWith(all.Where(choice => popup == null || choice.Node.IsWithin(popup.Node)).Select(choice => choice.Name));
        return reachable;
    }
}
