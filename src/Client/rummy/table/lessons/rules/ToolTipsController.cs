using Engine;
using rummy.views;

namespace rummy.controllers;

/// <summary>A rule whose tooltip waits to be shown.</summary>
/// <param name="priority">It doesn't change the order: a tooltip is shown when its rule is executed.</param>
public sealed record StackElement(FTUERule rule, int priority, Func<NewTooltipView> build)
{
    /// <summary>Null until the rule is executed.</summary>
    public NewTooltipView? view { get; set; }
}

/// <summary>The queue of the first-time rules' tooltips.</summary>
public sealed class ToolTipsController
{
    private const float LiveTime = 5;
    private const float PopTime = .5f;

    private readonly Node parent;
    private readonly List<StackElement> elements = [];
    private readonly Dictionary<FTUERule, Func<NewTooltipView>> tooltipViews;

    public ToolTipsController(Node parent)
    {
        this.parent = parent;
        tooltipViews = new()
        {
            [FTUERule.KNOCK] = () => FromTemplate("FTUE_Table_Stage10", waitLimit: 2, endtime: .35f),
            [FTUERule.UNDERCUT_OPONENT] = Undercut,
            [FTUERule.UNDERCUT_CLIENT] = Undercut,
            [FTUERule.RUN_ACE] = () => FromTemplate("FTUE_Table_Stage13", waitLimit: 3.1f, endtime: .41f),
            [FTUERule.TRAGET_PT] = () => Build(parent, width: 550, TooltipsBuilder.Position.TopLeft, "You need a total of <color=#fcdf82>50pt<color=white> to win", fontSize: 42),
        };

        NewTooltipView Undercut() => FromTemplate("FTUE_Table_Stage14", waitLimit: 2.1f, endtime: .35f);
    }

    /// <summary>Raised with the rule whose tooltip has been shown.</summary>
    public event Action<FTUERule>? UpdateRuleInfo;

    /// <summary>The oldest comes first.</summary>
    public IReadOnlyList<StackElement> stack => elements;

    /// <summary>False once the table on which it shows its tooltips has gone.</summary>
    public bool HasParent => parent.IsAlive();

    public static void TestTooltip(Node parent) => Build(parent, width: 350, TooltipsBuilder.Position.Top, "Some Test Text", fontSize: 35).Show();

    /// <summary>A rule that has no tooltip is dropped.</summary>
    public void AddIntoStack(FTUERule rule, int priority)
    {
        if (tooltipViews.TryGetValue(rule, out var build))
            elements.Add(new(rule, priority, build));
    }

    /// <summary>Shows the tooltip of the rule's oldest element, unless that is on its way already.</summary>
    public void Execute(FTUERule rule)
    {
        if (elements.Find(queued => queued.rule == rule) is not { view: null } element)
            return;
        element.view = element.build();
        element.view.NextStepExecute += () =>
        {
            UpdateRuleInfo?.Invoke(rule);
            elements.Remove(element);
        };
        element.view.ExecutableShow();
    }

    private static NewTooltipView Build(Node parent, float width, TooltipsBuilder.Position position, string caption, float fontSize) => new TooltipsBuilder(parent)
        .GenerateCustomTooltip()
        .SetSize(width, 200)
        .SetPosition(position)
        .SetText(caption, fontSize)
        .SetShowAnimation(PopTime, Ease.Bounce.Out)
        .SetHideAnimation(PopTime, Ease.Bounce.Out)
        .SetLimitTime(LiveTime)
        .View;

    private NewTooltipView FromTemplate(string name, float waitLimit, float endtime) =>
        TooltipsBuilder.GeneratePrefabTooltip(parent, parent.Host.Templates.Find(name)).SetWaitAndEndTimes(waitLimit, endtime).SetLimitTime(LiveTime).View;
}
