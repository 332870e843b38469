using cardGames;
using cardGames.views;
using Engine;
using LocalServer;

namespace Client.Tests;

public sealed class NameFilterTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public NameFilterTests()
    {
        world.Backend.Get<WordList>().Words = ["bad", "", "  ", "ab", "bc", "q.z", "w(e"];
        game = world.Join();
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void ListedWordsAreFoundAsPatternsAndMaskedAsText()
    {
        var engine = new CensorshipEngine(MAvatarController.Instance);
        string Filter(string? name) => $"{(engine.FindBadWord(is_replase: true, name, out var text) ? "clean" : "listed")} {text}";
        Assert.Equal("clean BadBoy", Filter("BadBoy"));
        world.Run(.2);
        string?[] names = ["Good  one", "BadBoy bad", "xABCx", "Quz", "Q.z", "aW(Ee", null];
        string[] filtered = ["clean Good  one", "listed ###Boy ###", "listed x##Cx", "listed Quz", "listed ###", "listed a###e", "listed "];
        Assert.Equal(filtered, names.Select(Filter));
        Assert.Equal("###Boy", SampleAvatars.Read("BadBoy", "0|0|0|||||||").NickName);

        world.Faults.Add(Fault.Damage(Target.Content(WordList.File), times: 1));
        CensorshipEngine.DownloadWords(MAvatarController.Instance);
        world.Run(.2);
        common.MultiAppManager.AppModel!.WordListKey = new('0', 32);
        CensorshipEngine.DownloadWords(MAvatarController.Instance);
        world.Run(.2);
        Assert.Equal(filtered, names.Select(Filter));
    }

    [Theory]
    [InlineData("Al", "length")]
    [InlineData("Thirteen long", "length")]
    [InlineData("  Ann  ", "Ann True")]
    [InlineData("Twelve long!", "Twelve long! True")]
    [InlineData("soBAD", "listed")]
    public void TheEditorTakesOnlyGoodNames(string typed, string outcome)
    {
        var editor = game.Host.Templates.Find("NameEditToolTip").Open<NameEditToolTipView>(game.Host.Root);
        var seen = new List<string>();
        editor.Init("", (name, accepted) => seen.Add($"{name} {accepted}"));
        world.Run(.2);
        game.Press("Pen");
        // The last letter first: the others land in front of it only if the caret stays where it was put.
        game.Host.Type(typed[^1..]);
        game.Host.PressKey(KeyCode.Left);
        foreach (var letter in typed[..^1])
            game.Host.Type(letter.ToString());
        game.Host.Click(editor.m_acceptButton.Node);
        if (editor.m_errorText.IsActive)
            seen.Add("length");
        if (editor.censorshipAllert.IsActive)
            seen.Add("listed");
        Assert.Equal((outcome, !outcome.EndsWith("True")), (Assert.Single(seen), editor.Node.Active));
    }

    [Fact]
    public void TheEditorIsReadyToWriteInAndTakesEnter()
    {
        var editor = game.Host.Templates.Find("NameEditToolTip").Open<NameEditToolTipView>(game.Host.Root);
        var seen = new List<string>();
        editor.Init("Ann", (name, accepted) => seen.Add($"{name} {accepted}"));
        world.Run(.2);
        foreach (var typed in new[] { "soBAD", "dy" })
        {
            // The old name is selected, here by the opening and then by the pen.
            game.Host.Type(typed);
            game.Host.PressKey(KeyCode.Enter);
            Assert.Empty(seen);
            // A button rests after a click.
            world.Run(2);
            if (typed == "soBAD")
                game.Press("Pen");
        }
        game.Host.Type(" Ann");
        game.Host.PressKey(KeyCode.Enter);
        Assert.Equal("dy Ann True", Assert.Single(seen));
    }
}
