using common;
using Engine;

namespace rummy.controllers;

public enum FTUERule { NONE = 0, KNOCK = 1, TRAGET_PT = 2, RUN_ACE = 3, QKA = 4, BEST_SORT = 5, UNDERCUT_CLIENT = 6, UNDERCUT_OPONENT = 7 }

/// <summary>With <see cref="Auto_executable"/> a rule's tooltip is shown at once.</summary>
public enum Execution { NONE = 0, Auto_executable = 1 }

/// <summary>Explains a rule when it matters for the first time.</summary>
public class FTUERulesController : Component
{
    /// <param name="arguments">A <see cref="FTUERule"/>, optionally an <see cref="Execution"/>, and the facts that the rule's condition needs.</param>
    public void RegistrateRule(List<object> arguments) => NotBuilt.Yet();
}

public sealed class GinFTUERulesController : FTUERulesController
{
    public static GinFTUERulesController? Instance => Singles.Find<GinFTUERulesController>();

    /// <summary>How many cards of the hand are marked as parts of melds.</summary>
    public int cardsInMeld { get; set; }

    public void SecondRound() => NotBuilt.Yet();

    public void MaxRounds() => NotBuilt.Yet();

    protected override void OnCreated() => Singles.Newest(this);
}
