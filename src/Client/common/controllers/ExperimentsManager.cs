using System.Text.Json.Nodes;
using common.utils;
using Engine;

namespace common;

/// <summary>The player's variant of one experiment.</summary>
public sealed record Experiment(string Id, int Value)
{
    public override string ToString() => $"[Experiment: id={Id}, value={Value}]";
}

/// <summary>Knows in which variant of each running experiment the player is. Variant 1 is the game without the experiment.</summary>
public sealed class ExperimentsManager : Component
{
    private const int Control = 1;

    private readonly Dictionary<string, Experiment> experiments = [];

    public static ExperimentsManager Instance => Singles.Get<ExperimentsManager>();

    protected override void OnCreated() => Singles.First(this);

    public static List<Experiment> ParseExperiments(JsonArray json) => [.. json.Objects().Select(entry => new Experiment(entry.Text("id"), entry.Int("vVe")))];

    public void LoadExperiments(JsonArray experimentsJson) => LoadExperiments(ParseExperiments(experimentsJson));

    /// <summary>Adds what a login answer says to what is known; the last of one id counts.</summary>
    public void LoadExperiments(List<Experiment> loaded)
    {
        foreach (var experiment in loaded)
        {
            experiments[experiment.Id] = experiment;
            LoggerController.Write("Experiment loaded: " + experiment);
        }
    }

    public int GetValue(string expId) => experiments.TryGetValue(expId, out var experiment) ? experiment.Value : Control;

    public void RunIf(string expId, int expectedVal, Action action)
    {
        if (GetValue(expId) == expectedVal)
            action();
    }

    /// <summary>Runs the action of the player's variant; for a variant without one, the first.</summary>
    public void With(string expId, Action action1, params Action[] actions)
    {
        var other = GetValue(expId) - 2;
        (other >= 0 && other < actions.Length ? actions[other] : action1)();
    }

    public void OverrideValue(string expId, int val) => experiments[expId] = new(expId, val);
}
