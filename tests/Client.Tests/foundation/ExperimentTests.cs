using System.Text.Json.Nodes;
using common;

namespace Client.Tests;

public sealed class ExperimentTests
{
    [Fact]
    public void EachVariantHasItsAction()
    {
        using var run = new GameRun();
        var experiments = ExperimentsManager.Instance;
        experiments.LoadExperiments(JsonNode.Parse("""[{"id":"16","vVe":2},{"id":16,"vVe":"3"},{"id":"20","vVe":0}]""")!.AsArray());
        experiments.LoadExperiments(JsonNode.Parse("""[{"id":"35","vVe":4}]""")!.AsArray());
        Assert.Equal((1, 3, 0, 4), (experiments.GetValue("1"), experiments.GetValue("16"), experiments.GetValue("20"), experiments.GetValue("35")));
        var told = new List<string>();
        foreach (var id in new[] { "1", "16", "20", "35" })
            experiments.With(id, () => told.Add("first"), () => told.Add("second"), () => told.Add("third"));
        Assert.Equal(["first", "third", "first", "first"], told);
        experiments.RunIf("1", 2, () => told.Add("wrong"));
        experiments.OverrideValue("1", 2);
        experiments.RunIf("1", 2, () => told.Add("right"));
        Assert.Equal("right", told[^1]);
    }
}
