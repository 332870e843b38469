using Engine;

namespace cardGames.views;

/// <summary>Lets chance choose between the two idle clips of its node.</summary>
[Element]
public sealed class DailyMissionIdleSwtich : Component
{
    /// <summary>The clip before the idle ones calls it.</summary>
    public void OnStateEnter() => Node.Get<Animator>()!.SetNumber("IdleSwitch", Host.Random.Next(2));
}
