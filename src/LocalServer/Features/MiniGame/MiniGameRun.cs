namespace LocalServer;

public enum DishKind { Prize, Bomb, Skip, EveryDish }

/// <summary>What lies under one dome.</summary>
/// <param name="Stages">How many a skip leaps over.</param>
public sealed record Dish(DishKind Kind, Reward Prize, int Stages = 0)
{
    public static Dish Bomb { get; } = new(DishKind.Bomb, new());

    public static Dish Of(Reward prize) => new(DishKind.Prize, prize);
}

/// <summary>The dishes of one stage, drawn before the player chooses. Whichever dome he lifts, <paramref name="Chosen"/> is under it.</summary>
public sealed record Course(Dish Chosen, IReadOnlyList<Dish> Others);

public enum RunState { Playing, OnBomb, Completed }

/// <summary>A player's way through the stages, from his payment until he collects or gives up.</summary>
public sealed class MiniGameRun
{
    /// <summary>What revives cost in gems, the first one first.</summary>
    public static readonly int[] ReviveCosts = [0, 10, 20];

    public RunState State;

    /// <summary>Counted from 1.</summary>
    public int Stage = 1;

    public int Revives;

    /// <summary>The stake that suited the player when he paid, so that the prizes don't change on the way.</summary>
    public int BuyIn;

    /// <summary>What is under the domes now.</summary>
    public Course? Course;

    /// <summary>What was under the last dome.</summary>
    public DishKind Lifted;

    public Reward Won = new();

    public int[] CostsLeft => ReviveCosts[Revives..];

    public bool MayCollect => State == RunState.Completed || (State == RunState.Playing && !Won.IsEmpty);

    /// <summary>Lifts a dome.</summary>
    /// <returns>True if the run has come to another stage, whose dishes are to be drawn.</returns>
    public bool Lift(MiniGamePlan plan)
    {
        var (chosen, others) = (Course!.Chosen, Course.Others);
        Lifted = chosen.Kind;
        if (chosen.Kind == DishKind.Bomb)
        {
            State = RunState.OnBomb;
            return false;
        }
        Won += chosen.Prize;
        if (chosen.Kind == DishKind.EveryDish)
            Won = others.Aggregate(Won, (sum, dish) => sum + dish.Prize);
        if (Stage == plan.Stages)
        {
            State = RunState.Completed;
            return false;
        }
        Stage = Math.Min(plan.Stages, Stage + 1 + chosen.Stages);
        return true;
    }
}
