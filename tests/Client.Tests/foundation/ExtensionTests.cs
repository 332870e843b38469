using common;
using common.utils;

namespace Client.Tests;

public sealed class ExtensionTests
{
    /// <summary>Equal to every other of its name.</summary>
    private sealed record Twig(char Name, params Twig[] Children)
    {
        public bool Equals(Twig? other) => Name == other?.Name;

        public override int GetHashCode() => Name;
    }

    [Fact]
    public void WalksMeetEveryNodeAlsoAmongEqualOnes()
    {
        var tree = new Twig('A', new Twig('B', new Twig('D')), new Twig('C', new Twig('C', new Twig('E'))), new Twig('B'));
        static string Names(IEnumerable<Twig> twigs) => string.Concat(twigs.Select(twig => twig.Name));
        Assert.Equal("ABCBDCE", Names(Trees.AsBFS(tree, twig => twig.Children)));
        Assert.Equal("ABDCCEB", Names(Trees.AsDFS(tree, twig => twig.Children)));
        Assert.Equal("BCBDCE", Names(Trees.Descendants(tree, twig => twig.Children)));
        Assert.Equal([1, 1, 1], Trees.AsBFS(1, endless => [endless]).Take(3));
    }

    [Fact]
    public void ListsAndTextsAtTheirEnds()
    {
        List<string> letters = ["a", "b", "c"];
        Assert.Equal(("a", "c"), (letters.Next("c", wrap: true), letters.Next("c", wrap: false)));
        Assert.Equal("current:x is not a part of list:a,b,c", Assert.Throws<ArgumentException>(() => letters.Next("x", true)).Message);
        Assert.Equal(("bcde", "ab"), ("abcdef".Slice(1, -1), "ab".Max(5)));
        List<Twig> known = [new('A'), new('B')];
        known.Merge([new('B', new Twig('D')), new('C')]);
        Assert.Equal([0, 1], known.Select(twig => twig.Children.Length));
    }

    [Theory]
    [InlineData(3, "3")]
    [InlineData(0, "")]
    public void AJoinFiresOnceAndOneOfNothingNever(int steps, string firesAt)
    {
        var (posts, fired) = (0, "");
        var join = new CountingSemaphore(steps, () => fired += posts);
        while (++posts < 6)
            join.Post();
        Assert.Equal(firesAt, fired);
    }
}
