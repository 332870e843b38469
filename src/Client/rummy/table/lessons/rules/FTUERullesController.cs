using System.Text.Json;
using cardGames;
using cardGames.models;
using common;
using static rummy.rules.RummyHandToolsGin;

namespace rummy.controllers;

public enum FTUERule { NONE = 0, KNOCK = 1, TRAGET_PT = 2, RUN_ACE = 3, QKA = 4, BEST_SORT = 5, UNDERCUT_CLIENT = 6, UNDERCUT_OPONENT = 7 }

/// <summary>With <see cref="Auto_executable"/> a rule's tooltip is shown at once.</summary>
public enum Execution { NONE = 0, Auto_executable = 1 }

/// <summary>How often a rule has been explained. The server stores these records, so the fields keep their spelling.</summary>
public sealed class RulesModel
{
    public FTUERule rule;
    public int how_many_show;
    public int how_manyShowed;
    public int priority;
    public bool is_dynamic;
    public bool values;
    public bool alreay_seen;
    public float time = 5;
}

/// <summary>Queues the tooltip of a Gin rule when the rule matters, until it has been shown often enough.</summary>
public sealed class FTUERullesController
{
    public const string sawe_key = "FTUE";

    private const int FewestGames = 2;
    private const int MostDeadwood = 10;

    private static readonly Dictionary<FTUERule, Func<List<object>, bool>> condidtions = new()
    {
        [FTUERule.KNOCK] = facts => facts is [int and >= 1 and <= MostDeadwood, ..],
        [FTUERule.TRAGET_PT] = facts => facts is [int score, int target, ..] && score > 0 && score < target,
        [FTUERule.RUN_ACE] = facts => facts is [GinHandState hand, ..] && hand.Melds.Exists(StartsWithLowAce),
        [FTUERule.BEST_SORT] = facts => facts is [true, ..],
        [FTUERule.UNDERCUT_CLIENT] = facts => LeadAfterUndercut(facts) > 0,
        [FTUERule.UNDERCUT_OPONENT] = facts => LeadAfterUndercut(facts) < 0,
    };

    private readonly List<RulesModel> models;
    private int games;

    public FTUERullesController()
    {
        if (ReadStored() is { Count: > 0 } stored)
        {
            models = stored;
            return;
        }
        models = FirstTimeBuild();
        Save();
    }

    /// <summary>Raised when a tooltip queue is needed. The listener must hand one over before it returns.</summary>
    public event Action? SetTooltipControllerAction;

    public int Games { set => games = value; }

    /// <summary>Null before the first rule is due, and when its table has been left.</summary>
    public ToolTipsController? TooltipController { get => field is { HasParent: true } ? field : null; private set; }

    public void SetTooltipController(ToolTipsController controller)
    {
        TooltipController?.UpdateRuleInfo -= UpdateRuleInfo;
        TooltipController = controller;
        controller.UpdateRuleInfo += UpdateRuleInfo;
    }

    /// <param name="arguments">A <see cref="FTUERule"/>, optionally an <see cref="Execution"/>, and the facts that the rule's condition needs.</param>
    public void RegistrateRule(List<object> arguments)
    {
        var rule = arguments.OfType<FTUERule>().LastOrDefault();
        var facts = arguments.FindAll(argument => argument is not (FTUERule or Execution));
        if (!is_ruleValid(rule) || !condidtions.TryGetValue(rule, out var holds) || !holds(facts) || games < FewestGames)
            return;
        LoggerController.Write("Call FTUE Flow " + rule);
        NeedTooltips()?.AddIntoStack(rule, GetRule(rule)!.priority);
        if (arguments.OfType<Execution>().LastOrDefault() == Execution.Auto_executable)
            ExecuteRule(rule);
    }

    public bool is_ruleValid(FTUERule rule) =>
        rule != FTUERule.NONE && GetRule(rule) is { alreay_seen: false } record && record.how_manyShowed < record.how_many_show;

    /// <returns>Null if the stored list lacks the rule.</returns>
    public RulesModel? GetRule(FTUERule rule) => models.FindLast(record => record.rule == rule);

    public void ExecuteRule(FTUERule rule) => NeedTooltips()?.Execute(rule);

    /// <summary>Called when the rule's tooltip has been shown.</summary>
    public void UpdateRuleInfo(FTUERule rule)
    {
        if (models.Find(record => record.rule == rule) is { } shown)
        {
            shown.how_manyShowed++;
            shown.alreay_seen = shown.how_manyShowed == shown.how_many_show;
        }
        Save();
    }

    private static List<RulesModel> FirstTimeBuild() =>
    [
        new() { rule = FTUERule.KNOCK, how_many_show = 1, priority = 1 },
        new() { rule = FTUERule.TRAGET_PT, how_many_show = 1, priority = 2, values = true },
        new() { rule = FTUERule.RUN_ACE, how_many_show = 1, priority = 3 },
        new() { rule = FTUERule.QKA, how_many_show = 3, priority = 3 },
        new() { rule = FTUERule.BEST_SORT, how_many_show = 3, priority = 4 },
        new() { rule = FTUERule.UNDERCUT_CLIENT, how_many_show = 1, priority = 5 },
        new() { rule = FTUERule.UNDERCUT_OPONENT, how_many_show = 1, priority = 5 },
    ];

    private static List<RulesModel>? ReadStored()
    {
        try
        {
            return ServerPlayerStateController.Instance.GetListData<RulesModel?>(sawe_key)?.OfType<RulesModel>().ToList();
        }
        catch (JsonException e)
        {
            LoggerController.Warning($"The stored first-time rules can't be read, so they start anew: {e.Message}");
            return null;
        }
    }

    private static bool StartsWithLowAce(CardsList meld) => meld.ToString() is ['A', _, '2', _, '3', ..];

    /// <summary>The player's points minus the opponent's; 0 if the round had no undercut.</summary>
    private static int LeadAfterUndercut(List<object> facts) => facts switch
    {
        [true, int own, int other, ..] => own - other,
        [true, int own, ..] => own,
        _ => 0,
    };

    private ToolTipsController? NeedTooltips()
    {
        if (TooltipController == null)
            SetTooltipControllerAction?.Invoke();
        return TooltipController;
    }

    private void Save() => ServerPlayerStateController.Instance.SaveListData(sawe_key, models);
}
